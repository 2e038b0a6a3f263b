/*
 * Turns variables into a list text and back through pairs of functions. The makers of CTextItem
 * bind a variable by reference, so it has to outlive the item. ToText calls write in the order of
 * the items; FromText checks letter and count before it calls read in the same order.
 */
#include "persist/text_form.h"

#include "core/texts/numbers.h"
#include "persist/list_text.h"

#include <algorithm>

CTextItem CTextItem::Text(CString &text) {
    return {[&text] { return text; }, [&text](const CString &item) { return text = item, TRUE; }};
}

CTextItem CTextItem::Flag(int &flag) {
    return {[&flag] { return TriStateName(flag); }, [&flag](const CString &item) { return ParseTriState(item, flag); }};
}

CTextItem CTextItem::Number(int &number, int least, int most) {
    return {
        [&number] { return FormatIntText(number); },
        [=, &number](const CString &item) { return ParseIntText(item, number) && number >= least && number <= most; }};
}

// The letters must not be empty and are kept as a view, so their characters have to outlive the
// item. With "abc", a choice of 7 is written as c and -1 as a; an unknown letter leaves the choice
// as it is.
CTextItem CTextItem::Letter(int &choice, std::string_view letters) {
    return {[=, &choice] { return CString(letters[std::clamp(choice, 0, int(letters.size()) - 1)]); },
            [=, &choice](const CString &item) {
                const std::size_t found = item.GetLength() == 1 ? letters.find(item[0]) : letters.npos;
                if (found != letters.npos)
                    choice = int(found);
                return found != letters.npos;
            }};
}

CTextItem CTextItem::List(CStringArray &texts) {
    return {[&texts] { return EncodeStringList(texts); },
            [&texts](const CString &item) { return DecodeStringList(item, texts); }};
}

CString CTextForm::ToText() const {
    // The last version must count all items, or FromText refuses what is written here.
    CStringArray texts{versions.back().letter};
    for (const CTextItem &item : items)
        texts.Add(item.write());
    return EncodeStringList(texts);
}

BOOL CTextForm::FromText(std::string_view text) const {
    CStringArray texts;
    if (!DecodeStringList(text, texts) || texts.IsEmpty())
        return FALSE;
    const int count = texts.GetSize() - 1;
    // Both must fit the same version: with {"a", 1} and {"b", 2}, an "a" followed by two items is
    // refused.
    const auto fits = [&](const CVersion &version) { return texts[0] == version.letter && count == version.itemCount; };
    if (std::ranges::none_of(versions, fits))
        return FALSE;
    for (int i = 0; i < count; ++i)
        if (!items[i].read(texts[i + 1]))
            return FALSE;
    return TRUE;
}
