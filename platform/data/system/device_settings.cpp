/*
 * Builds and reads the ten bytes of our own settings, and carries bytes of either kind to and from
 * text. The getters and SetLandscape ask IsUnderstood first, so foreign bytes are not taken apart
 * and WordAt stays within its range. FromText checks only the form of the text, not what the bytes
 * mean.
 */
#include "platform/data/system/device_settings.h"

#include <algorithm>
#include <charconv>

namespace {

constexpr BYTE kHead[] = {0x53, 0x44, 0x50, 0x53, 1};
constexpr std::size_t kOrientationAt = 5, kWidthAt = 6, kHeightAt = 8, kSize = 10;
constexpr BYTE kPortrait = 1, kLandscape = 2;

// from_chars is content with the start of "12x"; comparing the end refuses it.
template <class Number> bool ParseWhole(std::string_view text, Number &value, int base) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, base);
    return error == std::errc() && end == text.data() + text.size();
}

int WordAt(const std::vector<BYTE> &bytes, std::size_t at) { return bytes[at] | bytes[at + 1] << 8; }

} // namespace

CDeviceSettings::CDeviceSettings(CSize paper, bool landscape) : m_bytes(std::begin(kHead), std::end(kHead)) {
    m_bytes.push_back(landscape ? kLandscape : kPortrait);
    for (int length : {paper.cx, paper.cy}) {
        // The low byte goes first, as WordAt expects: 2100 is 0x0834 and becomes 34 08. A length
        // must fit into 16 bits.
        m_bytes.push_back(BYTE(length));
        m_bytes.push_back(BYTE(length >> 8));
    }
}

CDeviceSettings CDeviceSettings::FromText(std::string_view text) {
    const std::size_t colon = text.find(':');
    std::size_t count = 0;
    if (colon == text.npos || !ParseWhole(text.substr(0, colon), count, 10))
        return {};
    const std::string_view digits = text.substr(colon + 1);
    // An odd digit has to be refused by itself, since 5 / 2 would pass for 2 bytes. As the count
    // must match the digits, a huge one reserves no memory.
    if (digits.size() % 2 != 0 || digits.size() / 2 != count)
        return {};

    CDeviceSettings settings;
    settings.m_bytes.resize(count);
    for (std::size_t i = 0; i < count; ++i)
        if (!ParseWhole(digits.substr(2 * i, 2), settings.m_bytes[i], 16))
            return {};
    return settings;
}

CString CDeviceSettings::ToText() const {
    static constexpr char kDigits[] = "0123456789abcdef";
    CString text;
    if (!IsEmpty())
        text.Format("%zu:", m_bytes.size());
    for (BYTE byte : m_bytes) {
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

bool CDeviceSettings::IsUnderstood() const {
    // The size is compared first, because std::equal and WordAt read without looking at the end.
    return m_bytes.size() == kSize && std::equal(std::begin(kHead), std::end(kHead), m_bytes.begin()) &&
           WordAt(m_bytes, kWidthAt) > 0 && WordAt(m_bytes, kHeightAt) > 0;
}

CSize CDeviceSettings::GetPaperSize() const {
    return IsUnderstood() ? CSize(WordAt(m_bytes, kWidthAt), WordAt(m_bytes, kHeightAt)) : CSize();
}

bool CDeviceSettings::IsLandscape() const { return IsUnderstood() && m_bytes[kOrientationAt] == kLandscape; }

void CDeviceSettings::SetLandscape(bool landscape) {
    if (IsUnderstood())
        m_bytes[kOrientationAt] = landscape ? kLandscape : kPortrait;
}
