/*
 * Keeps the list of titles, such as "Mr", that can be chosen for a contact. The name of an item is
 * the title itself, so the text stored with it is no more than a version mark.
 */
#include "records/contact_title_list.h"

#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "persist/list_text.h"

static constexpr int kBuckets = 103;
static constexpr char kVersion[] = "a";

const CRuntimeClass CContactTitle::kClass{"CContactTitle", &CConfigItem::kClass, CRuntimeClass::kNeverStored,
                                          &CreateObjectOf<CContactTitle>};

BOOL CContactTitle::IsEqual(const CPersistentObject &other) const {
    // The cast is unchecked: the other object must be a CContactTitle as well.
    return static_cast<const CContactTitle &>(other).m_itemId == m_itemId;
}

CString CContactTitle::GetText() const { return EncodeStringList({kVersion}); }

// Accepts a list of exactly one item, the version. Extra items or another version give FALSE.
BOOL CContactTitle::SetText(const CString &text) {
    CStringArray items;
    return DecodeStringList(text, items) && items == CStringArray{kVersion};
}

CContactTitleList::CContactTitleList() : CConfigItemKind(kBuckets, CContactTitle::kClass) {
    m_kindName = ExpandTerms("Contact ~ContactTitle~");
    m_pluralKindName = ExpandTerms("Contact ~ContactTitles~");
    m_hint = ExpandTerms("This list of standard ~contacttitles~ may be ~customised~ by selecting Contact "
                         "~ContactTitles~... from the Configure menu.");
}

void CContactTitleList::AddDefaultItems(CObject *) {
    // A list with even one item is left alone, so the user's own choice is not mixed with the
    // defaults.
    if (!m_texts.IsEmpty())
        return;
    CStringArray titles;
    SplitText("Mr,Mr.,Mrs,Mrs.,Ms,Ms.,Miss,Lady,Mr & Mrs,Mr. & Mrs.,Mr and Mrs,Mr. and Mrs.,Sir,Dr,Dr.,Prof.,Rev.,"
              "Professor,Reverend,Captain,Lord",
              titles, ",");
    for (const CString &title : titles)
        SetItem(title, CContactTitle().GetText(), -1);
}
