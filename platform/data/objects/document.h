#pragma once

#include "platform/data/objects/command.h"
#include "platform/data/resources/ids.h"

#include <functional>

class CDocument;
class CException;

// What a document knows of the windows that show it.
class CDocumentView {
public:
    virtual void OnUpdate(CDocumentView *sender, LPARAM hint, CObject *object) = 0;

protected:
    ~CDocumentView() = default;
    friend class CDocument;
    CDocument *m_pDocument = nullptr;
};

// What a document asks and tells the application around it.
struct CDocumentHost {
    // IDYES, IDNO or IDCANCEL
    std::function<int(CDocument &document)> askSaveChanges = [](auto &&...) { return IDCANCEL; };
    std::function<BOOL(CString &path, UINT titleId, bool open)> promptFileName = [](auto &&...) { return FALSE; };
    std::function<void(const CString &text)> reportError = [](auto &&...) {};
    std::function<void()> titleChanged = [] {};
    std::function<void(const CString &path)> addToRecentFiles = [](auto &&...) {};
};
extern CDocumentHost g_documentHost;

class CDocument : public CCmdTarget {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    ~CDocument() override;

    const CString &GetTitle() const { return m_strTitle; }
    virtual void SetTitle(const CString &title);
    const CString &GetPathName() const { return m_strPathName; }
    virtual void SetPathName(const CString &path, BOOL addToRecent = TRUE);
    virtual BOOL IsModified() { return m_bModified; }
    virtual void SetModifiedFlag(BOOL modified = TRUE) { m_bModified = modified; }

    void AddView(CDocumentView *view);
    void RemoveView(CDocumentView *view);
    const std::vector<CDocumentView *> &GetViews() const { return m_views; }
    void UpdateAllViews(CDocumentView *sender, LPARAM hint = 0, CObject *object = nullptr);

    virtual void DeleteContents() {}
    virtual BOOL OnNewDocument();
    // Opens, serialises, catches anything and reports it; FALSE leaves an empty document.
    virtual BOOL OnOpenDocument(const CString &path);
    // Replaces the file only when all has been written.
    virtual BOOL OnSaveDocument(const CString &path);
    // Empties the document; its owner deletes it.
    virtual void OnCloseDocument();
    virtual void ReportSaveLoadException(const CString &path, const CException *exception, BOOL saving,
                                         UINT defaultTextId);
    // FALSE = the user cancelled, or saving failed.
    virtual BOOL SaveModified();
    // Without a path, asks for one. With replace, the document takes the path over.
    virtual BOOL DoSave(const CString &path, BOOL replace = TRUE);
    virtual BOOL DoFileSave();
    virtual void OnIdle() {}

protected:
    CString m_strTitle, m_strPathName;
    BOOL m_bModified = FALSE;
    std::vector<CDocumentView *> m_views;
};
