#pragma once

#include "ui/controls/edits/my_edit.h"

#include <optional>

class CDataExchange;
class CPictureWnd;

// An edit for the name of a picture, which a preview follows.
class CPictureFileEdit : public CMyEdit {
public:
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CPictureWnd *m_pictureWnd = nullptr; // not owned
    double m_lightenFactor = 0;
    COLORREF m_monochromeColour = kAutomaticColour;
    BOOL m_maskFlag = FALSE;
    // Loads when the name or one of the above has changed, and by itself after each change of the text.
    void Refresh(BOOL force);

private:
    struct CShown {
        CString name;
        double lightenFactor;
        COLORREF colour;
        bool mask;
    };
    bool IsShown(const CString &name) const;
    BOOL OnChange();

    std::optional<CShown> m_shown;
};

// DDX_Path, with its checks, along the search path of pictures. A name that was not touched stays as it is stored,
// with "\" if it has any.
void DDX_PicturePath(CDataExchange *exchange, int id, CString &path, UINT checks, const CString &description = {});
