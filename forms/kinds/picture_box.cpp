/*
 * Stores a picture box as list text and builds the text that shows its label and picture. Box and
 * data each have a version letter and a template that both writes and reads their items. Items
 * that came with a later version are skipped when an older list is read.
 */
#include "forms/kinds/picture_box.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/text/global_codes.h"
#include "forms/storage/stored_items.h"
#include "text/details/details_options.h"
#include "ui/framework/drawing/item_face.h"

const CRuntimeClass CPictureBox::kClass{"CPictureBox", &CContentBox::kClass};

namespace {

BOOL ParseDetailsKind(std::string_view text, int &kind) { return DetailsKindFromLetter(CString(text), kind); }

template <class Items, class Data> void ExchangeData(Items &items, Data &data) {
    // The kind is not kept: kNoDetails is written, and what is read is dropped, but the item must
    // keep its place.
    int kind = kNoDetails;
    items.Code(kind, {DetailsKindToLetter, ParseDetailsKind});
    if (items.Since('b'))
        items.Number(data.m_pictureNumber, 1, 4);
    if (items.Since('c'))
        items.Text(data.m_label);
}

template <class Items, class Box> void ExchangeBox(Items &items, Box &box) {
    items.Object(box.GetSettings());
    items.Object(box.m_data);
    if (items.Since('b'))
        items.Text(box.m_namePrefix);
}

} // namespace

CString CPictureBoxData::ToText() const {
    CItemWriter items('c');
    ExchangeData(items, *this);
    return items.GetText();
}

BOOL CPictureBoxData::FromText(const CString &text) {
    *this = {};
    // The counts include the version letter: "c" has the letter, kind, number and label, 4 in all.
    CItemReader items(text, {{'a', 2}, {'b', 3}, {'c', 4}});
    ExchangeData(items, *this);
    return items.IsGood();
}

CTextAreas CPictureBoxData::BuildAreas(const CString &namePrefix) const {
    CTextAreas areas;
    CString &text = areas[kCentre].text;
    // The prefix goes behind every "<" of the label: with the prefix "X", "<Name>" becomes
    // "<XName>".
    if (!m_label.IsEmpty())
        text = "{fPicture Label}" + ReplaceAll(m_label, "<", "<" + namePrefix) + "\r\n";
    text += ExpandTerms("[e*** Picture Not Given For This ~Animal~ ***,{p%},[u[m" +
                        MakeFieldCode(namePrefix + "PictureFileName") + "]]]");
    return areas;
}

BOOL CPictureBox::IsEqual(const CPersistentObject &other) const {
    const auto *box = AsEqualKind<CPictureBox>(other);
    return box && box->m_data == m_data && box->m_namePrefix == m_namePrefix;
}

void CPictureBox::SetDefaults() {
    CContentBox::SetDefaults();
    ResetContent();
}

void CPictureBox::ResetContent() {
    m_data = {};
    m_namePrefix.Empty();
    m_settings.SetName("Picture");
}

CString CPictureBox::ToText() const {
    CItemWriter items('b');
    ExchangeBox(items, *this);
    return items.GetText();
}

BOOL CPictureBox::FromText(const CString &text) {
    // A list of version "a" has no prefix, so the old one would otherwise remain.
    m_namePrefix.Empty();
    CItemReader items(text, {{'a', 3}, {'b', 4}});
    ExchangeBox(items, *this);
    return items.IsGood();
}
