#pragma once

#include "forms/storage/form_values.h"
#include "platform/data/base/collections.h"

#include <climits>
#include <initializer_list>
#include <string_view>

// Everything in a form is stored as a list text (persist/list_text.h) whose first item is a version letter. Writer and
// reader have the same functions, so that one template can name the items for both:
//
//     template <class Items, class Thing> void ExchangeItems(Items &items, Thing &thing) {
//         items.Text(thing.m_name);
//         if (items.Since('b'))
//             items.Length(thing.m_width);
//     }

// Names and reads the words for a number, such as NwtName and ParseNwt.
struct CItemCode {
    CString (*name)(int value);
    BOOL (*parse)(std::string_view text, int &value);
};

class CItemWriter {
public:
    explicit CItemWriter(char version) : m_items{CString(version)} {}
    CString GetText() const;

    bool Since(char /*version*/) const { return true; }
    void Text(const CString &text) { m_items.Add(text); }
    void Unused() { Text({}); }
    void Number(int value, int least = INT_MIN, int most = INT_MAX);
    void Unsigned(UINT value);
    void TriState(int state);
    void Code(int value, const CItemCode &code) { Text(code.name(value)); }
    void Colour(COLORREF colour);
    void Length(const CDecimal &inches) { Text(inches.FormatMeasurement()); }
    void Percentage(const CDecimal &value) { Text(value.FormatPercent()); }
    template <class T> void Object(const T &object) { Text(object.ToText()); }

private:
    CStringArray m_items;
};

// From the first item that can't be read on, the variables are left alone.
class CItemReader {
public:
    struct CVersion {
        char letter;
        int count;           // of items, with the letter
        bool orMore = false; // whoever reads them checks how many are left
    };
    CItemReader(const CString &text, std::initializer_list<CVersion> versions);
    bool IsGood() const { return m_isGood; }
    bool Require(bool condition) { return m_isGood = m_isGood && condition; }
    int CountLeft() const { return m_items.GetSize() - m_next; }
    const CString *Next(); // null after a failure

    bool Since(char version) const { return m_version >= version; }
    void Text(CString &text);
    void Unused() { Next(); }
    void Number(int &value, int least = INT_MIN, int most = INT_MAX);
    void Unsigned(UINT &value);
    void TriState(int &state);
    void Code(int &value, const CItemCode &code);
    void Colour(COLORREF &colour);
    void Length(CDecimal &inches);
    void Percentage(CDecimal &value);
    template <class T> void Object(T &object) {
        Read([&](const CString &item) { return object.FromText(item); });
    }
    template <class Parse> void Read(Parse parse) {
        if (const CString *item = Next())
            Require(parse(*item));
    }

private:
    CStringArray m_items;
    int m_next = 1;
    char m_version = 0;
    bool m_isGood = false;
};
