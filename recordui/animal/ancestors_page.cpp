/*
 * Shows four generations of ancestors as 30 cells, all views of one CAncestorTree. A choice in a
 * cell goes through SetParent into the tree, which reads the ancestors of the new parent, and
 * RefreshCells then brings all cells up to date. Nothing is written meanwhile: on saving,
 * DoDataExchange puts the two parents into the open record, and ApplyAncestors writes the choices
 * for the other dogs.
 */
#include "recordui/animal/ancestors_page.h"

#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "core/texts/texts.h"
#include "db/register.h"
#include "db/registers_document.h"
#include "db/text/text_style_list.h"
#include "platform/data/base/scopes.h"
#include "platform/window/dialogs/data_exchange.h"
#include "records/record_window_flags.h"
#include "recordui/window/text_bindings.h"

#include <bit>
#include <utility>

namespace {

constexpr int kMissingAncestorEdit = 41140;
constexpr int kFatherCell = 0, kMotherCell = 1;

// By cell number, a generation after the other: parents are cells 0 and 1, then come 2 to 5, 6 to
// 13 and 14 to 29. Even cells are fathers, odd ones mothers.
constexpr int kControlIds[CAnimalAncestorsPage::kCells] = {41141, 41125,                                           //
                                                           41149, 41142, 41133, 41126,                             //
                                                           41153, 41150, 41146, 41143, 41137, 41134, 41130, 41127, //
                                                           41155, 41154, 41152, 41151, 41148, 41147, 41145, 41144,
                                                           41139, 41138, 41136, 41135, 41132, 41131, 41129, 41128};

constexpr const char *kStyleNames[] = {"Ancestor Entry - Parents", "Ancestor Entry - G-Parents",
                                       "Ancestor Entry - GG-P", "Ancestor Entry - GGG-P"};

constexpr const char *kHintPrefix =
    "This is where you set the ancestors for the ~animal~. You will see the first four generations of ancestors "
    "displayed here in a pedigree-like display. Ancestors can be entered by clicking over each ancestor or by clicking "
    "on the buttons at the right hand side of the ancestor names.\r\n\r\nYou can also select ancestors without having "
    "to click the mouse. Simply move the input 'focus' to the required ancestor (use the TAB key), then just start "
    "typing the ancestor's name. If the ancestor has never been added before, click the * button at the right hand "
    "side of the ancestor's box.";
constexpr const char *kHintSuffix =
    "NOTES:\r\n(1) You must always start by selecting the ~father~ and ~mother~, and then working backwards to the "
    "more distant ancestors. When you select an ancestor, ~AppName~ will automatically fill in the other ancestors as "
    "much as it can.\r\n(2) You cannot select an ancestor until its immediate descendant has been set - e.g. you "
    "cannot set the ~father~-side grandparents until you have set the ~father~. This is most obvious when adding a new "
    "~animal~ - all the ancestor boxes apart from the ~father~ and ~mother~ will be ~greyed~ out.";

// Adding 2 makes each generation begin at a power of two. Cell 7 gives 9, which has 4 bits, so its
// generation is 2.
int GetGeneration(int cell) { return int(std::bit_width(unsigned(cell + 2))) - 2; }
// Generation 2 begins at 8 after that addition, so cell 7 is in row 1, counted from 0.
int GetRow(int cell) { return cell + 2 - (2 << GetGeneration(cell)); }
// Cells 6 and 7 both give 2, the dog whose father and mother they are.
int GetChildCell(int cell) { return cell / 2 - 1; } // -1: the dog itself

} // namespace

// --- A cell

int CAncestorLink::GetChildRecord() const { return m_child ? m_child->GetRecord() : m_page->GetTree().GetRoot(); }

void CAncestorLink::SetRecord(int recordNo) {
    CParentLink::SetRecord(recordNo);
    // Asks GetRecord again instead of passing the argument on, so the tree gets what the cell
    // really holds after the base class has set it.
    m_page->SetParent(GetChildRecord(), GetParentKind(), GetRecord());
}

// Nobody is offered as an ancestor of himself.
void CAncestorLink::RefreshFromTree() {
    const CAncestorTree &tree = m_page->GetTree();
    const int child = GetChildRecord();
    // Calls the base class directly. The cell's own SetRecord would report to the page, which
    // would refresh all cells again from within this refresh.
    CParentLink::SetRecord(tree.GetParent(child, GetParentKind()));
    tree.CollectDescendants(child, m_excluded);
    // The descendants don't normally include the dog itself, which must be excluded as well.
    if (child != kNoRecord && m_excluded.Find(child) < 0)
        m_excluded.Add(child);
}

CString CAncestorLink::GetCaption() const {
    CString caption = ExpandTerms(GetFlags() & kFather ? "~Father~" : "~Mother~");
    AppendWithSeparator(caption, GetRegister().GetRecordTitle(GetChildRecord()), " of ");
    return caption;
}

// He may be a descendant that the page doesn't show.
CString CAncestorLink::FindObjection(int recordNo) {
    CAncestorTree &tree = m_page->GetTree();
    const int child = GetChildRecord();
    // Also looks in the register beyond the dogs that the tree has, so a descent over many
    // generations is found.
    if (!tree.DescendsFrom(recordNo, child))
        return {};
    // Tried on a copy, so the tree keeps its hidden choices if the objection stands after all.
    CAncestorTree without = tree; // perhaps it rests on a choice that has been replaced since
    without.ForgetHiddenWaysTo(child, CAnimalAncestorsPage::kGenerations);
    if (!without.DescendsFrom(recordNo, child)) {
        // The choices in the way belong to dogs that are no longer shown, so they are dropped for
        // good and the new ancestor is allowed.
        tree = std::move(without);
        return {};
    }
    const CString ancestor = GetRegister().GetRecordTitle(recordNo), dog = GetRegister().GetRecordTitle(child);
    return ancestor + " descends from " + dog + ".\n\nIf that is wrong, first remove " + dog +
           " from the ancestors of " + ancestor + ".";
}

// --- The page

CAnimalAncestorsPage::CAnimalAncestorsPage(CRecordSheet &window) : CRecordPage(window, 813) {
    Bind<CTextBinding>(kMissingAncestorEdit, field::MissingAncestor);
}

int CAnimalAncestorsPage::GetControlId(int cell) { return kControlIds[cell]; }

void CAnimalAncestorsPage::SetUpCell(int cell) {
    CRegister &animals = GetRecord().GetRegister();
    CAncestorLink &link = m_cells[cell];
    // The child has a lower number than the cell, so it has been set up before, as long as the
    // cells are done in order.
    CAncestorLink *const child = GetChildCell(cell) < 0 ? nullptr : &m_cells[GetChildCell(cell)];
    const int generation = GetGeneration(cell);

    CRecordLink::COptions options = CParentLink::MakeOptions(cell % 2 == 0);
    options.windowFlags |= kWithoutAncestors;
    options.noneText = "Click here to select " + RelationshipName(generation, options.newRecordFlags);
    link.Init(animals, options);
    link.Wire(*this, child);
    link.m_hintPrefix = kHintPrefix;
    link.m_hintSuffix = kHintSuffix;
    AddLink(link);

    // In the grid each generation has its own text style, with a plain font if the document lacks
    // it. In the other layout the cells are connected to their child instead, the last generation
    // from the right.
    if (!g_bOverlappingAncestorEntry) {
        CString style;
        if (!animals.GetDocument().GetTextStyles().m_texts.Lookup(kStyleNames[generation], style))
            style = "Arial,9";
        link.m_nameBox.SetNameStyle(style);
        link.m_popupOverBox = true;
    } else if (child) {
        child->Connect(link, generation < kGenerations - 1 ? CRecordLink::kFromTopOrBottom : CRecordLink::kFromRight);
    }
}

// A column for each generation, which fills it from top to bottom.
void CAnimalAncestorsPage::PlaceCellsInGrid() {
    constexpr int kMargin = 3, kGap = 4, kLastRows = 16;
    constexpr int kPercents[] = {15, 15, 30};
    CRect area = GetClientRect(), edit = GetDlgItem(kMissingAncestorEdit)->GetWindowRect();
    ScreenToClient(&edit);
    area.top = edit.bottom;
    area.DeflateRect(kMargin, kMargin);

    // Keeps room for three buttons in the first columns, however narrow the page is.
    const int leastWidth = 3 * m_cells[0].GetButtonSize().cx + kGap;
    int lefts[kGenerations + 1] = {area.left};
    // The last column has no percentage and takes what is left. An area 1000 wide gives 150, 150
    // and 300, which leaves 400.
    for (int i = 0; i < kGenerations - 1; ++i)
        lefts[i + 1] = lefts[i] + std::max(area.Width() * kPercents[i] / 100, leastWidth);
    // Each cell ends a gap before the next column, so this imaginary column makes the last one end
    // exactly at the margin.
    lefts[kGenerations] = area.right + kGap;

    // The gap is added because 16 rows have just 15 gaps between them. A height of 396 gives (396
    // + 4) / 16 = 25, that is cells of 21 and gaps of 4.
    const int lastPitch = (area.Height() + kGap) / kLastRows;
    for (int cell = 0; cell < kCells; ++cell) {
        const int generation = GetGeneration(cell), later = kGenerations - 1 - generation;
        // The pitch doubles with each generation towards the dog. With 25 in the last one, parents
        // have 200: the father takes 0 to 196 and the mother 200 to 396.
        const int pitch = lastPitch << later, top = area.top + GetRow(cell) * pitch;
        m_cells[cell].SetPlacement({lefts[generation], top, lefts[generation + 1] - kGap, top + pitch - kGap},
                                   later > 0);
    }
}

BOOL CAnimalAncestorsPage::OnInitDialog() {
    const CRecord &dog = GetRecord();
    // The tree comes before the cells, since a cell without a child cell asks it for the root.
    m_tree.Reset(dog.GetRegister(), dog.GetRecordNo());
    m_tree.Fill(dog.GetRecordNo(), kGenerations);
    for (int cell = 0; cell < kCells; ++cell)
        SetUpCell(cell);
    const BOOL result = CRecordPage::OnInitDialog();
    if (!g_bOverlappingAncestorEntry)
        PlaceCellsInGrid();
    for (CAncestorLink &link : m_cells)
        link.Layout();
    // Comes after the setup of all cells, as each one needs its child cell and the tree.
    RefreshCells();
    return result;
}

void CAnimalAncestorsPage::DoDataExchange(CDataExchange *exchange) {
    CRecordPage::DoDataExchange(exchange);
    const CValueScope loading(m_isLoading, true); // the cells show the tree, which stays as it is
    for (int cell = 0; cell < kCells; ++cell) {
        // A local copy, so nothing that the exchange puts into it reaches the tree.
        int recordNo = m_cells[cell].GetRecord();
        m_cells[cell].Exchange(exchange, kControlIds[cell], recordNo, "ancestor");
    }
    // Just the parents belong to the record of this window. Choices for more distant ancestors
    // stay in the tree until ApplyAncestors.
    if (exchange->m_bSaveAndValidate) {
        GetRecord().SetReference(field::Father, m_cells[kFatherCell].GetRecord());
        GetRecord().SetReference(field::Mother, m_cells[kMotherCell].GetRecord());
    }
}

void CAnimalAncestorsPage::SetParent(int child, CAncestorTree::EParent which, int parent) {
    // Cells report here while they are being loaded too, and that must not count as a choice.
    // Without a child there is no dog to give a parent to.
    if (m_isLoading || child == kNoRecord)
        return;
    m_tree.SetParent(child, which, parent);
    m_tree.Fill(m_tree.GetRoot(), kGenerations); // the child may stand in several cells
    RefreshCells();
}

void CAnimalAncestorsPage::RefreshCells() {
    // Has to come first, for the cells take their excluded dogs from this map.
    m_tree.RebuildChildren(kGenerations);
    // The order matters: a cell asks its child cell for the dog, and that one has a lower number
    // and so is already up to date.
    for (CAncestorLink &link : m_cells) {
        link.RefreshFromTree();
        link.UpdateEnable();
    }
}

void CAnimalAncestorsPage::ApplyAncestors() const {
    // Begins with the parents because the root is open in this window, and Apply would stop there
    // at once. Three generations are enough: the dogs in the last column have no parents on the
    // page that could have been chosen.
    for (int cell : {kFatherCell, kMotherCell})
        m_tree.Apply(m_cells[cell].GetRecord(), kGenerations - 1);
    // Must follow both calls above, as it compares the choices with what the register holds after
    // them.
    m_tree.BreakLoops();
}
