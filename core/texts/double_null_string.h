#pragma once

#include <string_view>
#include <vector>

// A path as a list of one: its closing 0, then the 0 that closes the list.
class CDoubleNullString {
public:
    CDoubleNullString() = default;
    explicit CDoubleNullString(std::string_view path) { Set(path); }

    CDoubleNullString &Set(std::string_view path) {
        std::vector<char> bytes(path.begin(), path.end());
        bytes.resize(path.empty() ? 0 : path.size() + 2);
        m_bytes = std::move(bytes);
        return *this;
    }
    void Free() { Set({}); }

    int GetSize() const { return int(m_bytes.size()); }
    const char *GetBuffer() const { return m_bytes.empty() ? nullptr : m_bytes.data(); }

private:
    std::vector<char> m_bytes;
};
