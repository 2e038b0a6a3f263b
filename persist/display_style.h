#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/objects/object.h"

#include <array>
#include <cstdint>

// Which of up to 256 numbered options are on.
using CDisplayOptionBits = std::array<std::uint64_t, 4>;

constexpr int kAlignBottomLeft = 8; // compass positions, 0 = centre

// What is shown of something that the program draws, such as a box of details.
//
//   list text: "a" | four words of bits, hexadecimal, lowest first | list text of choices | alignment ("sw")
class CDisplayStyle {
public:
    bool IsOn(int option) const { return m_words[option / 64] >> option % 64 & 1; }
    void SetOption(int option, bool on = true);
    void Reset(); // the alignment stays

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read
    // Older forms: a decimal number; one hexadecimal word; four of them.
    BOOL SetFromInt(const CString &text);
    BOOL SetFromPair(const CString &text);
    BOOL SetFromPairs(const CString &text0, const CString &text1, const CString &text2, const CString &text3);

    friend bool operator==(const CDisplayStyle &, const CDisplayStyle &) = default;

    CDisplayOptionBits m_words{};
    CStringArray m_choices;             // texts of CStyleChoice, in the user's order
    int m_alignment = kAlignBottomLeft; // of new choices
};

// The settings of one option.
//
//   list text: "a" | number | label | alignment | two three-state letters ("f", "t", "i")
struct CStyleChoice {
    int number = -1;
    CString name; // the user's own label
    int alignment = kAlignBottomLeft;
    int useCustomLabel = 0;
    int showLabelWhenEmpty = 0;

    CString ToText() const;
    BOOL FromText(const CString &text); // FALSE leaves what could be read
    friend bool operator==(const CStyleChoice &, const CStyleChoice &) = default;
};

enum DisplayOptionFlags : int {
    kStartsPage = 1, // always set on the first option
    kStartsGroup = 2,
    kRestricted = 8,
    kFirstOfExclusive = 0x40,
    kLastOfExclusive = 0x80,
};

struct CDisplayOption {
    CString label = {}; // terms are expanded when it is shown; in the others, when the option is added
    CString pageTitle = {}, groupTitle = {};
    CDisplayOptionBits mask{}; // normally one bit
    int flags = 0;
    std::array<CString, 6> texts =
        {}; // the first one marks an option with settings of its own; the others are the owner's
    CString hint = {};
};

// The options that a style is chosen from.
class CDisplayStyleOptions : public CObject {
public:
    void AddOption(CDisplayOption option);
    void Clear() { m_options.clear(); }
    int GetSize() const { return int(m_options.size()); }
    const CDisplayOption &operator[](int index) const { return m_options[index]; }

    int GetOptionNumber(int index) const; // the lowest bit of its mask
    BOOL IsOptionEnabled(int index, BOOL allowRestricted) const;
    BOOL IsPageStart(int index, CString &pageTitle) const;
    BOOL IsGroupStart(int index, CString &groupTitle) const;
    void GetPages(CUIntArray &sizes, CStringArray &titles) const;

    CString Describe(const CDisplayStyle &style) const; // "Name, Born"
    // The settings of an option, or fresh ones with the alignment that the choice has.
    void FindChoice(int index, const CStringArray &choices, CStyleChoice &choice) const;

private:
    std::vector<CDisplayOption> m_options;
};
