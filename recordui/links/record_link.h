#pragma once

#include "db/record_numbers.h"
#include "db/storage/entry_no_array.h"
#include "recordui/links/link_controls.h"

class CRecord;
class CRegister;
class CRegisterIndex;

// Posted to the dialog when a link has changed outside its exchange: the id of the name box, the record.
constexpr UINT WM_RECORDLINKCHANGED = WM_USER + 16;

struct CRecordLinkSource {
    CRegisterIndex *main = nullptr;      // all that may be linked
    CRegisterIndex *alternate = nullptr; // fewer, offered unless Shift is held
};

// Shows and chooses the record that a field links to. In a dialog source it is four owner-drawn buttons in a row: name,
// clear, details, new. Init comes first, then the exchange, then Layout. The last two need an open transaction.
class CRecordLink {
public:
    enum EFlags : int {
        kSuggestNew = 2, // when there is nothing to choose
        kFather = 4,
        kMother = 8,
        kWithoutDetails = 0x10,
        kWithoutNew = 0x20,
        kFirstColumnOnly = 0x40,
    };
    struct COptions {
        int flags = kSuggestNew;
        int newRecordFlags = 0; // for a dog: 1 male, 2 female
        int windowFlags = 0;    // of the windows that Details and New open
        CString noneText = {};
        const char *mainIndex = nullptr, *alternateIndex = nullptr;
    };

    CRecordLink();
    virtual ~CRecordLink();
    CRecordLink(const CRecordLink &) = delete;
    CRecordLink &operator=(const CRecordLink &) = delete;

    virtual void Init(CRegister &reg, COptions options);
    void Exchange(CDataExchange *exchange, int nameBoxId, int &recordNo, const CString &label); // for its hints
    virtual void Layout();
    virtual void UpdateEnable() { EnableControls(m_isEnabled); }

    int GetRecord() const { return m_recordNo; }
    virtual void SetRecord(int recordNo); // a number that is not in use counts as none

    // --- What the user does
    void Choose(int recordNo);
    void Clear();
    void ShowDetails();
    void AddNew();

    // --- Its frame, and curves from there to those of other links
    enum EConnector { kFromRight, kFromTopOrBottom };
    void Connect(const CRecordLink &other, EConnector kind) { m_connectors.push_back({&other, kind}); }
    void DrawFrame(CDC &dc) const;

    CRegister &GetRegister() const { return *m_register; }
    const CRecordLinkSource &GetSource() const { return m_source; }
    int GetFlags() const { return m_options.flags; }
    const CWnd &GetLastControl() const;

    CRecordLinkNameBox m_nameBox{*this};
    CEntryNoArray m_excluded; // listed, but not to be chosen
    bool m_isEnabled = true;
    bool m_isChangedByUser = false;
    bool m_popupOverBox = false;        // not below it
    CString m_hintPrefix, m_hintSuffix; // paragraphs: before the hint of the name box, behind all

protected:
    virtual CString GetCaption() const { return {}; }              // added to that of the windows it opens
    virtual CString FindObjection(int /*recordNo*/) { return {}; } // why the user can't choose that one
    void EnableControls(bool enable);

    CRecordLinkEdit m_clear, m_details, m_new;

private:
    void AttachControls(CDataExchange *exchange, int nameBoxId);
    void SetHints(CHintToolTipCtrl &hints, const CString &label);
    bool RunWindow(CRecord &record, BOOL isNew, CString caption) const; // is the record to be kept?
    void TakeFocus();

    struct CConnector {
        const CRecordLink *link;
        EConnector kind;
    };

    CRegister *m_register = nullptr;
    COptions m_options;
    CRecordLinkSource m_source;
    int m_recordNo = kNoRecord;
    CString m_noneText;
    bool m_isExchanging = false;
    CRect m_frame;
    std::vector<CConnector> m_connectors;
};

using CContactLink = CRecordLink;

// Every link to that record shows its title anew.
void RefreshRecordLinks(const CRegister &reg, int recordNo);
