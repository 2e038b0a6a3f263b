#pragma once

#include "platform/window/core/wnd.h"

// For each edge of a control, what it does when its dialog changes size: it keeps its distance to the dialog's right or
// lower edge, moves in proportion, or keeps its distance to the same edge of another control. Without a flag it stays.
enum EAnchorFlags : UINT {
    kLeftMoves = 0x001,
    kRightMoves = 0x002,
    kTopMoves = 0x004,
    kBottomMoves = 0x008,
    kLeftScales = 0x010,
    kRightScales = 0x020,
    kTopScales = 0x040,
    kBottomScales = 0x080,
    kLeftFollows = 0x100,
    kRightFollows = 0x200,
    kTopFollows = 0x400,
    kBottomFollows = 0x800,
};

struct CAnchorReferences { // the controls to follow
    int left = 0, top = 0, right = 0, bottom = 0;
};

// The controls of a dialog or page that move or grow with it.
class CControlAnchors {
public:
    explicit CControlAnchors(CWnd *owner) : m_owner(owner) {}

    void RecordInitialSize();
    CSize GetInitialSize() const { return m_initialSize; } // of the owner, as its source has it
    // At its present place; FALSE without such a control. One that follows another comes after it.
    BOOL AddAnchor(int id, UINT flags, const CAnchorReferences &references = {});
    void Layout();

private:
    struct CControlAnchor {
        int id;
        UINT flags;
        CRect rect;
        CAnchorReferences references;
        CRect offsets; // from the edges of the references
    };
    CRect Place(const CControlAnchor &anchor, CSize size) const;

    CWnd *m_owner;
    CSize m_initialSize;
    std::vector<CControlAnchor> m_anchors;
    bool m_inLayout = false;
};
