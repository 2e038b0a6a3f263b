#pragma once

#include "platform/window/drawing/tools.h"
#include "ui/controls/choices/my_combo_box.h"

#include <vector>

// The installed fonts with Latin letters, each name in its own face.
class CFontComboBox : public CMyComboBox {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    BOOL m_fixedPitchOnly = FALSE; // of the next Fill
    void Fill();

    int GetFontIndex(int item) const; // -1 for none
    const LOGFONT *GetSelectedLogFont() const;
    CString GetSelectedFaceName() const;
    // That name, else the first that begins so. A face that is not installed joins the list, so that it is not lost.
    void SelectFace(const CString &faceName);

    void PreSubclassWindow() override;
    BOOL DrawItem(DRAWITEMSTRUCT *item) override;

private:
    int AddFont(const LOGFONT &font);
    int OnCreate(CREATESTRUCT *create);

    std::vector<LOGFONT> m_fonts; // by the data of an item
};

void DDX_FontName(CDataExchange *exchange, int id, CFontComboBox &combo, CString &faceName, BOOL fixedPitchOnly);
