/*
 * Adds the handling of record links to whatever dialog or page class it is given as its base.
 * After AddLink, a link has its frame drawn on each paint and its controls enabled or disabled
 * with the others. Only pointers are held, so a link must stay alive as long as its owner may
 * paint or update.
 */
#pragma once

#include "platform/window/core/message_map.h"
#include "platform/window/drawing/dc.h"
#include "recordui/links/record_link.h"
#include "ui/framework/dialogs/my_dialog.h"

// A dialog or page with record links: draws their frames and keeps their controls enabled as they should be.
template <class Base> class TRecordLinkOwner : public Base {
public:
    using Base::Base;

    const CMessageMap &GetMessageMap() const override { return GetLinkMessageMap(); }
    static const CMessageMap &GetLinkMessageMap() {
        // Chained to the map of the base, which must therefore have a static messageMap that can
        // be reached from here.
        static const CMessageMap map{&Base::messageMap, {on::Paint<&TRecordLinkOwner::OnPaint>()}};
        return map;
    }

    void AddLink(CRecordLink &link) { m_links.push_back(&link); }

    void UpdateControlStates() override {
        // The base goes first, so the links have the last word on their own controls.
        Base::UpdateControlStates();
        for (CRecordLink *link : m_links)
            link->UpdateEnable();
    }

private:
    void OnPaint() {
        CPaintDC dc(this);
        for (const CRecordLink *link : m_links)
            link->DrawFrame(dc);
    }

    std::vector<CRecordLink *> m_links;
};

using CRecordLinkDlg = TRecordLinkOwner<CMyDialog>;
