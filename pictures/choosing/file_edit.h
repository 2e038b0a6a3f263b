#pragma once

#include "platform/data/base/collections.h"
#include "platform/window/dialogs/system_dialogs.h"
#include "ui/framework/windows/field_button.h"

// How a file is asked for.
struct CFileRequest {
    BOOL open = TRUE;
    CString title = {};
    CString defaultFileName = {}; // while the edit box is empty
    CString initialFolder = {};   // without any name
    CString okText = {};
    UINT flags = OFN_PATHMUSTEXIST | OFN_FILEMUSTEXIST;
};

// The button behind an edit box with the name of a file. With the one kind kPictureFiles it shows thumbnails.
//
//     DDX_FileEditCreate(exchange, kEditId, m_button, "", kPictureFiles, {.title = "Default Logo Picture"});
class CFileEdit : public CFieldButton {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }

    BOOL Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, int kind, const CFileRequest &request);
    BOOL Create(CHintToolTipCtrl *hints, const CString &hint, HWND window, const CUIntArray &kinds,
                const CFileRequest &request);

    // Both may change later.
    CFileRequest m_request;
    CUIntArray m_kinds;

protected:
    BOOL OnClicked() override;

private:
    using CFieldButton::Create;
    bool AskForPicture(CString &name);
    bool AskForFile(CString &name);

    bool m_showsThumbnails = false;
};

void DDX_FileEditCreate(CDataExchange *exchange, int editId, CFileEdit &button, const CString &hint, int kind,
                        const CFileRequest &request = {});
void DDX_FileEditCreate(CDataExchange *exchange, int editId, CFileEdit &button, const CString &hint,
                        const CUIntArray &kinds, const CFileRequest &request = {});
