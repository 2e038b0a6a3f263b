#pragma once

#include "platform/data/base/geometry.h"
#include "platform/data/base/string.h"

#include <vector>

// What a printer is told about a document: bytes, or none. A database from another system brings bytes of its own,
// which are kept but not understood. Ours:
//
//   53 44 50 53 | BYTE 1 | BYTE 1 portrait, 2 landscape | WORD width | WORD height
//
// Paper is measured upright, in tenths of a millimetre.
class CDeviceSettings {
public:
    CDeviceSettings() = default;
    CDeviceSettings(CSize paper, bool landscape);

    // "2:0a0b": how many bytes, and the bytes. None is the empty text, and what any faulty one gives.
    static CDeviceSettings FromText(std::string_view text);
    CString ToText() const;

    bool IsEmpty() const { return m_bytes.empty(); }
    bool IsUnderstood() const;
    CSize GetPaperSize() const; // empty when they are not understood
    bool IsLandscape() const;
    void SetLandscape(bool landscape); // leaves foreign bytes alone

    friend bool operator==(const CDeviceSettings &, const CDeviceSettings &) = default;

private:
    std::vector<BYTE> m_bytes;
};
