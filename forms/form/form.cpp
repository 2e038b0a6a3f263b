/*
 * Keeps the boxes and the page decoration of a form, copies and compares them, and turns them into
 * list text and back. Boxes refer to one another by number, not by index, so m_nextBoxNumber is
 * kept above the numbers that were read or given out. A number is looked up in a map while one is
 * built, and by a search through the boxes otherwise. Setting defaults, copying and reading text
 * drop the layout, so Layout has to run again before a page can be drawn.
 */
#include "forms/form/form.h"

#include "core/terms/terms.h"
#include "forms/box/box_factory.h"
#include "forms/kinds/static_text_box.h"
#include "forms/storage/stored_items.h"
#include "platform/data/base/checked_cast.h"
#include "platform/data/base/scopes.h"

#include <algorithm>

const CRuntimeClass CForm::kClass{"CForm", &CFormBase::kClass, CRuntimeClass::kNeverStored, &CreateObjectOf<CForm>};

void CForm::SetDefaults() {
    m_pageDecoration.SetDefaults();
    m_pageDecoration.m_printerPaperName = "Default-Portrait";
    m_coverSheetMark = 0;
    m_watermarkPath.Empty();
    m_boxes.clear();
    m_nextBoxNumber = 1;
    ClearLayout();
}

void CForm::CopyFrom(const CForm &other) {
    m_pageDecoration.CopyFrom(other.m_pageDecoration);
    m_coverSheetMark = other.m_coverSheetMark;
    m_watermarkPath = other.m_watermarkPath;
    // The clones are gathered in a list of their own, so m_boxes keeps its old boxes until every
    // copy has been made.
    std::vector<std::unique_ptr<CBox>> boxes;
    for (const auto &box : other.m_boxes)
        boxes.emplace_back(box->Clone());
    m_boxes = std::move(boxes);
    m_nextBoxNumber = other.m_nextBoxNumber;
    ClearLayout();
}

BOOL CForm::IsEqual(const CPersistentObject &other) const {
    const CForm *form = DynamicDownCast<CForm>(&other);
    // CopyFrom leaves the item id alone, so a form filled by it can still differ from its source
    // here. Boxes are compared in drawing order: the same boxes in another order make another
    // form.
    return form && form->m_itemId == m_itemId && m_pageDecoration.IsEqual(form->m_pageDecoration) &&
           form->m_watermarkPath == m_watermarkPath &&
           std::ranges::equal(m_boxes, form->m_boxes, [](const auto &a, const auto &b) { return a->IsEqual(*b); });
}

// --- The text

CString CForm::GetText() const {
    CItemWriter items('b');
    items.Text(CFormBase::GetText());
    items.Object(m_pageDecoration);
    items.TriState(m_coverSheetMark);
    items.Number(GetBoxCount());
    for (const auto &box : m_boxes)
        items.Text(box->GetTypeLetter() + box->ToText());
    return items.GetText();
}

BOOL CForm::SetText(const CString &text) {
    // Removes the old boxes and gives the mark its value of 0, which stays when an "a" text is
    // read.
    SetDefaults();
    // The numbers count the items before the boxes, with the letter: "a" has its letter, the
    // base's text, the decoration and the count, which makes 4; the mark makes it 5 for "b".
    CItemReader items(text, {{'a', 4, true}, {'b', 5, true}});
    items.Read([this](const CString &item) { return CFormBase::SetText(item); });
    items.Object(m_pageDecoration);
    if (items.Since('b'))
        items.TriState(m_coverSheetMark);
    int count = 0;
    items.Number(count);
    // The count has to match the items that are left, so a list that was cut short or has items to
    // spare is refused before any box is made.
    items.Require(count == items.CountLeft());
    while (items.IsGood() && items.CountLeft() > 0)
        items.Read([this](const CString &item) { return ReadBox(item); });
    if (!items.IsGood())
        return FALSE;
    // Can be checked only when all boxes have been read, since a box may refer to one that comes
    // later in the list.
    if (HasAllReferencedBoxes())
        return TRUE;
    Reset();
    return FALSE;
}

bool CForm::ReadBox(const CString &item) {
    // The first character chooses the class and the rest is the box's own text, so an item of a
    // single letter is refused.
    std::unique_ptr<CBox> created = item.GetLength() > 1 ? CreateBox(item[0]) : nullptr;
    if (!created)
        return false;
    CBox &box = *m_boxes.emplace_back(std::move(created));
    if (!box.FromText(item.Mid(1)))
        return false;
    // After boxes with the numbers 2 and 7 the next new box gets 8. A number given twice would
    // leave it open which box a reference means.
    m_nextBoxNumber = std::max(m_nextBoxNumber, box.GetSettings().m_number + 1);
    return true;
}

bool CForm::HasAllReferencedBoxes() {
    BuildBoxIndex();
    const CAtScopeEnd drop([this] { DropBoxIndex(); });
    const auto isSound = [this](const CBoxMeasure &measure) {
        // The reference number counts only in the mode kOfBox; in any other it is not looked up.
        return measure.m_mode != CBoxMeasure::kOfBox || FindBoxByNumber(measure.m_referenceNumber);
    };
    const auto isAnchored = [&](const CBoxPosition &position) {
        return isSound(position.m_offset) && (!position.IsAtBox() || FindBoxByNumber(position.m_referenceNumber));
    };
    return std::ranges::all_of(m_boxes, [&](const auto &box) {
        const CBoxSettings &rules = box->GetSettings();
        return isAnchored(rules.m_horizontalPosition) && isAnchored(rules.m_verticalPosition) &&
               isSound(rules.m_width) && isSound(rules.m_height);
    });
}

// --- Boxes

int CForm::AddBox(std::unique_ptr<CBox> box) {
    box->GetSettings().m_number = m_nextBoxNumber;
    m_boxes.push_back(std::move(box));
    return m_nextBoxNumber++;
}

CBox *CForm::GetBoxOrNull(int index, int *told) const {
    if (told)
        *told = index;
    return index < 0 ? nullptr : &GetBox(index);
}

CBox *CForm::FindBox(const CString &name, int *index) const {
    const auto found = std::ranges::find(m_boxes, name, &CBox::GetName);
    return GetBoxOrNull(found == m_boxes.end() ? -1 : int(found - m_boxes.begin()), index);
}

CBox *CForm::FindBoxByNumber(int number, int *index) const { return GetBoxOrNull(IndexOfBoxNumber(number), index); }

int CForm::IndexOfBoxNumber(int number) const {
    // An empty map means that none is built. The map holds indexes, so boxes must not be added,
    // removed or moved while it is in use.
    if (!m_boxIndexByNumber.empty()) {
        const auto found = m_boxIndexByNumber.find(number);
        return found == m_boxIndexByNumber.end() ? -1 : found->second;
    }
    for (int i = 0; i < GetBoxCount(); ++i)
        if (GetBox(i).GetSettings().m_number == number)
            return i;
    return -1;
}

void CForm::BuildBoxIndex() {
    DropBoxIndex();
    for (int i = 0; i < GetBoxCount(); ++i)
        m_boxIndexByNumber[GetBox(i).GetSettings().m_number] = i;
}

CStaticTextBox &CForm::GetTextBox() const { return checked_cast<CStaticTextBox &>(*FindBox("Text")); }

void CForm::SetTextBoxText(const CString &text) { GetTextBox().GetContents().m_text = ExpandTerms(text); }

CStaticTextBox &CForm::MarkTextBox() {
    CStaticTextBox &box = GetTextBox();
    box.GetContents().m_reduceBlankLines = TRUE;
    return box;
}
