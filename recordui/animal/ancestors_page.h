#pragma once

#include "recordui/animal/ancestor_tree.h"
#include "recordui/links/parent_link.h"
#include "recordui/window/record_page.h"

#include <array>

class CAnimalAncestorsPage;

// One cell of the page: a parent of the dog that the cell before it shows.
class CAncestorLink : public CParentLink {
public:
    // Without a child cell it is a parent of the page's dog.
    void Wire(CAnimalAncestorsPage &page, const CAncestorLink *child) {
        m_page = &page;
        m_child = child;
    }

    int GetChildRecord() const;
    void RefreshFromTree(); // after its child cell
    void SetRecord(int recordNo) override;
    void UpdateEnable() override { EnableControls(GetChildRecord() != kNoRecord); }

protected:
    CString GetCaption() const override;
    CString FindObjection(int recordNo) override;

private:
    CAncestorTree::EParent GetParentKind() const {
        return GetFlags() & kFather ? CAncestorTree::kFather : CAncestorTree::kMother;
    }

    CAnimalAncestorsPage *m_page = nullptr;
    const CAncestorLink *m_child = nullptr;
};

// Four generations on one page. Father and mother go into the dog's own record, the others into those of its ancestors.
class CAnimalAncestorsPage : public CRecordPage {
public:
    static constexpr int kGenerations = 4, kCells = 30;
    explicit CAnimalAncestorsPage(CRecordSheet &window);

    // Cells are counted by generation, each from the top: 0 is the father, 2 his father, 29 the last mother.
    static int GetControlId(int cell);
    CAncestorLink &GetCell(int cell) { return m_cells[cell]; }
    CAncestorTree &GetTree() { return m_tree; }
    void SetParent(int child, CAncestorTree::EParent which, int parent); // all cells follow
    void ApplyAncestors() const;                                         // after OK

    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange *exchange) override;

private:
    void SetUpCell(int cell);
    void PlaceCellsInGrid();
    void RefreshCells();

    std::array<CAncestorLink, kCells> m_cells;
    CAncestorTree m_tree;
    bool m_isLoading = false;
};
