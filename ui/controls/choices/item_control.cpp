/*
 * Gives list boxes and combo boxes a common way to draw items with pictures and to drive the
 * buttons that act on them. Selection changes refresh the buttons, and a double click runs the
 * action set for it. MeasureItem and DrawItem both follow m_pictureItems, so that flag must not
 * change during the life of the window.
 */
#include "ui/controls/choices/item_control.h"

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "ui/framework/drawing/item_face.h"
#include "ui/framework/drawing/shared_drawing.h"

// One message map serves both kinds of control, so their notification codes must agree.
static_assert(LBN_SELCHANGE == CBN_SELCHANGE && LBN_DBLCLK == CBN_DBLCLK);

template <class Base>
const CMessageMap TItemControl<Base>::messageMap{&Base::messageMap,
                                                 {
                                                     on::ReflectCommand<&TItemControl::OnSelChange>(LBN_SELCHANGE),
                                                     on::ReflectCommand<&TItemControl::OnDoubleClick>(LBN_DBLCLK),
                                                 }};

template <class Base> void TItemControl<Base>::PreSubclassWindow() {
    if (!m_pictureItems)
        return;
    this->ModifyStyle(0, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    this->SetFont(&GetDefaultGuiFont()); // the items are measured anew
}

template <class Base> void TItemControl<Base>::PostNcDestroy() {
    // The object must come from new when this flag is set, and nothing may touch it after the
    // deletion.
    if (m_autoDelete)
        delete this;
}

template <class Base> BOOL TItemControl<Base>::OnSelChange() {
    m_actions.UpdateButtons();
    return FALSE;
}

// TRUE tells that an action was run; without one the notice counts as not handled.
template <class Base> BOOL TItemControl<Base>::OnDoubleClick() {
    if (!m_actions.m_doubleClickAction)
        return FALSE;
    m_actions.ApplyAction(m_actions.m_doubleClickAction);
    return TRUE;
}

template <class Base> BOOL TItemControl<Base>::MeasureItem(MEASUREITEMSTRUCT *item) {
    // An item must have room for its picture: a text height of 13 with pictures 16 high gives 16,
    // while a taller font keeps its own height.
    item->itemHeight = std::max(item->itemHeight, SharedImageList().GetImageSize().cy);
    return m_pictureItems;
}

template <class Base> BOOL TItemControl<Base>::DrawItem(DRAWITEMSTRUCT *item) {
    if (!m_pictureItems)
        return Base::DrawItem(item);
    // Disabled wins over selected, so a disabled control shows no highlight.
    const bool disabled = item->itemState & ODS_DISABLED, selected = !disabled && item->itemState & ODS_SELECTED;
    const int background = disabled ? COLOR_BTNFACE : selected ? COLOR_HIGHLIGHT : COLOR_WINDOW;
    const int text = disabled ? COLOR_GRAYTEXT : selected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT;
    const CListItem shown = Items().GetItem(item->itemID);
    CItemFace face;
    face.m_captionAlignment = kLeft;
    face.m_imageMargin = {4, 0};
    face.SetImage(shown.picture);
    face.Draw(item->dc, item->rcItem, {}, CItemFace::noPrefix | (disabled ? UINT(CItemFace::disabled) : 0u), shown.text,
              GetSysColor(text), GetSysColor(background));
    // Drawn last, because the face paints the background, and the focus rectangle inverts what
    // lies beneath it.
    if (item->itemState & ODS_FOCUS)
        item->dc->DrawFocusRect(item->rcItem);
    return TRUE;
}

// The bodies of the template are in this source, so each base in use needs its instantiation here.
template class TItemControl<CListBox>;
template class TItemControl<CComboBox>;
