#pragma once

#include "core/containers/string_maps.h"
#include "pictures/choosing/file_edit.h"
#include "pictures/preview/picture_file_edit.h"
#include "pictures/preview/picture_wnd.h"
#include "recordui/window/field_binding.h"
#include "ui/controls/choices/my_combo_box.h"
#include "ui/controls/edits/my_edit.h"

// Text fields. A text that equals the default, usually none, leaves the field without a value.
class CTextBinding : public CFieldBinding {
public:
    explicit CTextBinding(const CRow &row, const CString &defaultText = {})
        : CFieldBinding(row), m_defaultText(defaultText) {}

    void Exchange(CDataExchange *exchange) override;

protected:
    virtual void ExchangeControl(CDataExchange *exchange, CString &text);

private:
    const CString m_defaultText;
    CString m_shownText; // after the last exchange
};

class CMultiLineTextBinding : public CTextBinding {
public:
    enum EUse { kSelected, kNeverSelected, kOnlyShown };
    explicit CMultiLineTextBinding(const CRow &row, EUse use = kSelected) : CTextBinding(row), m_use(use) {}

    void Exchange(CDataExchange *exchange) override;
    void Label() override;

private:
    const EUse m_use;
    CMyEdit m_edit;
};

// Any text may be typed; some are offered.
class CComboBinding : public CTextBinding {
public:
    struct CItems {
        CStringArray texts;
        std::vector<int> pictures = {};
    };
    static CItems ListItems(const CNamedStringMap &names, const CStringIntMap *pictures);
    // They are asked for when the page is shown.
    CComboBinding(const CRow &row, std::function<CItems()> getItems)
        : CTextBinding(row), m_getItems(std::move(getItems)) {}

    void Refill(); // the text stays

    CMyComboBox m_combo;

protected:
    void ExchangeControl(CDataExchange *exchange, CString &text) override;

private:
    const std::function<CItems()> m_getItems;
};

// The name of a file, with a button to browse. Checks are those of DDX_Path.
class CFileBinding : public CFieldBinding {
public:
    CFileBinding(const CRow &row, int kind, const CFileRequest &request, UINT checks)
        : CFieldBinding(row), m_request(request), m_checks(checks), m_kind(kind) {}

    void Exchange(CDataExchange *exchange) override;

protected:
    virtual void ExchangePath(CDataExchange *exchange, CString &path);

    const CFileRequest m_request;
    const UINT m_checks;

private:
    const int m_kind;
    CFileEdit m_button;
    CString m_shownPath; // after the last exchange
};

// The same, with a preview inside another control.
class CPictureFileBinding : public CFileBinding {
public:
    CPictureFileBinding(const CRow &row, int previewId, const char *previewTitle);

    void Label() override;

protected:
    void ExchangePath(CDataExchange *exchange, CString &path) override;

private:
    const int m_previewId;
    const char *const m_previewTitle;
    CPictureWnd m_preview;
    CPictureFileEdit m_edit;
};
