/*
 * Adapts a record link to fathers and mothers. Its flags decide which index is offered, and its
 * options make a new parent's sex fixed. If a placement has been set, Layout first moves the
 * controls into that rectangle and then leaves the frame to the base class.
 */
#include "recordui/links/parent_link.h"

#include "records/animal_record.h"
#include "records/index_names.h"
#include "records/record_window_flags.h"

const char *CParentLink::GetIndexName(int flags) {
    // The father's flag is tested first; with neither flag the list is not limited to one sex by
    // its index.
    return flags & kFather ? "d-a-male-byname" : flags & kMother ? "d-a-female-byname" : kUniqueIndex;
}

CRecordLink::COptions CParentLink::MakeOptions(bool isFather) {
    return {.flags = kSuggestNew | (isFather ? kFather : kMother),
            .newRecordFlags = isFather ? CAnimalRecord::IsMale : CAnimalRecord::IsFemale,
            .windowFlags = kSexFixed | (isFather ? kShownAsFather : kShownAsMother)};
}

void CParentLink::Init(CRegister &reg, COptions options) {
    // An index named by the caller stays. The default has to be filled in before the base class
    // looks the index up.
    if (!options.mainIndex)
        options.mainIndex = GetIndexName(options.flags);
    CRecordLink::Init(reg, options);
}

CSize CParentLink::GetButtonSize() const {
    // Before the buttons are attached there is nothing to measure, so a fixed size stands in.
    return m_clear.m_hWnd ? GetLastControl().GetWindowRect().Size() : CSize(10, 10);
}

void CParentLink::Layout() {
    if (m_placement) {
        CRect name = m_placement->rect;
        const CSize size = GetButtonSize();
        CPoint corner(name.right, name.bottom - size.cy);
        // Goes from right to left, and a button without a window takes no room. With a right edge
        // of 200 and buttons 16 wide, they start at 184, 168 and 152, and the name ends at 152 or,
        // with buttonsBelow, above them.
        for (CWnd *button : {&m_new, &m_details, &m_clear})
            if (button->m_hWnd) {
                corner.x -= size.cx;
                button->MoveWindow(CRect(corner, size));
            }
        if (m_placement->buttonsBelow)
            name.bottom = corner.y;
        else
            name.right = corner.x;
        m_nameBox.MoveWindow(name);
    }
    // Comes last, for it measures the frame from where the controls now stand.
    CRecordLink::Layout();
}
