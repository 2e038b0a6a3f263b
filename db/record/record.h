#pragma once

#include "core/terms/terms.h"
#include "db/record/back_refs.h"
#include "db/schema/record_schema.h"
#include "fields/base/field_value.h"
#include "fields/plain/date.h"
#include "fields/plain/money.h"
#include "fields/plain/time_of_day.h"

class CEntryMatchData;
class CFieldValuePtr;
class CRecordMenu;
class CRegTransientState;
class CRegister;
class CRegisterIndex;
class CRegistersDocument;
class CXmlRecord;
class CXmlWriter;

// A field's number in XML exchange files.
struct CExchangeField {
    int GetValueFieldId() const { return linkedFieldId ? linkedFieldId : fieldId; }

    int number, fieldId;
    int linkedFieldId = 0; // of the linked record
    bool startsGroup = false, endsGroup = false;
};

// One record in memory. Its register makes it, from packed data or anew, and may free it again: what keeps a record
// longer than a moment holds a CRecordRef. Each kind of record is a class.
//
// A record that is open for edit is a copy, which stands in the place of the stored one. The first change of a field
// keeps its value before the edit; what was so before the whole transaction is kept until that has been committed.
class CRecord : public CPersistentObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    ~CRecord() override;
    CRecord *Clone() const override = 0;

    CRegister &GetRegister() const { return *m_register; }
    const CRecordSchema &GetSchema() const;
    int GetRecordNo() const { return m_recordNo; }
    CString GetTitle() const;

    // --- Values (record_values.cpp). Only fields that the kind stores. A value is made when it is first asked for.
    CFieldValue &GetFieldValue(int fieldId);
    const CFieldValue *FindFieldValue(int fieldId, ValueVersion version = CurrentValue) const; // null: never made
    CFieldValue &GetFieldValueForEdit(int fieldId); // to be changed by the caller
    BOOL IsFieldEmpty(int fieldId, ValueVersion version = CurrentValue) const;

    static constexpr int kUnknown = 2; // neither TRUE nor FALSE
    CString GetText(int fieldId, const CString &initial = {}, ValueVersion version = CurrentValue) const;
    int GetFlag(int fieldId, int initial = kUnknown, ValueVersion version = CurrentValue) const;
    int GetReference(int fieldId, ValueVersion version = CurrentValue) const; // or kNoRecord
    CDate GetDate(int fieldId, const CDate &initial = {}, ValueVersion version = CurrentValue) const;
    CTimeOfDay GetTimeOfDay(int fieldId, const CTimeOfDay &initial = {}, ValueVersion version = CurrentValue) const;
    CCurrency GetCurrency(int fieldId, ValueVersion version = CurrentValue) const;
    int GetInt(int fieldId, int initial, ValueVersion version = CurrentValue) const;

    // An empty text, kUnknown, kNoRecord, a date without year ... clear the field.
    void SetText(int fieldId, const CString &text);
    void SetFlag(int fieldId, int value);
    void SetReference(int fieldId, int recordNo);
    void SetDate(int fieldId, const CDate &date);
    void SetTimeOfDay(int fieldId, const CTimeOfDay &time);
    void SetCurrency(int fieldId, const CCurrency &currency);
    void SetInt(int fieldId, int value);
    void ClearField(int fieldId);
    void StampCreated();
    void StampUpdated();

    // --- Checks: the message for the user, empty when all is well
    CString CheckRequiredFields(CFieldIdArray *missing = nullptr) const;
    CString CheckUniqueFields(int *otherRecord = nullptr); // the other is kNoRecord when there is none

    // --- Links (record_links.cpp). The records that a link leads to know of it from the commit on.
    enum LinkAction { AddLinks, RemoveLinks };
    void UpdateLinkBackRefs(LinkAction action);               // in all records that this one links to
    BOOL ReplaceLink(int role, int oldRecord, int newRecord); // FALSE when the link leads elsewhere
    void UnlinkReferrers(int replacement); // or kNoRecord: then records that need the link are deleted
    void MarkReferrersTouched();
    // By register * 64 + role. Questions list the kinds in the order of the map.
    CMap<int, int> CountReferrersByKind() const;
    // Lets the user add a record whose link leads here; TRUE when he did.
    BOOL AddLinkedRecord(int registerNo, int linkField, int windowFlags, int valueFlags, CWnd *parent = nullptr);

    // --- Searches for relatives (GetAssociatedSearch)
    BOOL HasAssociatedRecords(int kind); // anybody but the record itself?
    void ShowAssociatedRecords(int kind);

    // --- Menus (record_menus.cpp)
    enum MenuFlags { WithTitle = 1, WithGoTo = 2, WithCommonItems = 4, WithKindItems = 0x10, WithRelatedMenus = 0x20 };
    void BuildMenu(CRecordMenu &menu);
    void AddRecordMenuItems(CRecordMenu &menu, int flags);
    void AddCommonMenuItems(CRecordMenu &menu);

    // --- What a kind adds. "On the prototype" means: asked of CRegister::GetPrototype, for any record.
    virtual void SetValuesFrom(const CFieldValueArray &values, int flags); // of a new record
    virtual CFieldIdArray ListDefaultedFields(int flags) const;            // that a new record fills by itself
    virtual void InitNewRecord();                                          // fills them
    virtual void OnCopied() {}                                             // a new record that is based on another
    virtual void OnRepair() {}
    virtual void BeforeStore(int /*mode*/) {}
    virtual void BeforeCommitEdit(int /*mode*/) {}
    // On the prototype: a text of the record that no field holds, such as "TitledName"; "!" and the name when the kind
    // does not know it. kNoRecord stands for the values of the prototype itself.
    virtual void UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray &options,
                                   int flags);
    // On the prototype: takes a step that is no link field off a path such as "FatherName". FALSE when there is none.
    virtual BOOL ResolveLinkPath(CRegister *& /*reg*/, int & /*recordNo*/, std::string_view & /*path*/) const {
        return FALSE;
    }
    virtual LinkRoles GetLinkRolesForField(int /*fieldId*/) const { return 0; } // that a count field counts
    // Conditions for the records whose link leads to a record called like this one; FALSE when it has no name.
    virtual BOOL AddLinkMatch(CEntryMatchData & /*filter*/, int /*linkField*/) const { return FALSE; }
    // A search for relatives: where, for whom and how it is called. FALSE when there is none of that number.
    virtual BOOL GetAssociatedSearch(int kind, CEntryMatchData &filter, CRegisterIndex *&index, CString *title);
    virtual void AddKindMenuItems(CRecordMenu & /*menu*/) {}
    virtual void AddRelatedRecordMenus(CRecordMenu & /*menu*/) {}

    // XML exchange files: the fields that have a number there, and what the kind writes and reads besides them.
    virtual std::vector<CExchangeField> DefaultFieldLists(BOOL withUserFields) const;
    void GetFieldXmlType(CString &out, int fieldId, CString &attributes);
    void GetFieldXmlValue(CString &out, int fieldId, CString &attributes);
    virtual BOOL WriteXmlFieldDecls(CXmlWriter & /*writer*/) const { return TRUE; }
    virtual BOOL WriteXmlFieldValues(CXmlWriter & /*writer*/) const { return TRUE; }
    virtual void ReadXmlFieldValues(CXmlRecord & /*record*/) const {} // on the prototype
    // What wizards put into the text box of a form, by their styles.
    virtual CString GetDefaultDetailsText(BOOL /*blank*/, int /*page*/) const { return {}; }
    virtual CString GetDefaultText3(int /*style*/) const { return {}; } // a list of related records
    // On the prototype, for its register.
    virtual std::unique_ptr<CRegTransientState> CreateTransientState();
    virtual void CreateDefaultIndexes() = 0;
    virtual void AddSampleRecords(const CTermMap & /*terms*/) {}
    virtual void OnRegisterReset() {}                        // after new, open and import
    virtual void OnPrototypeMenu(CRecordMenu & /*menu*/) {}  // also when no record is selected
    virtual BOOL OnIdle(int /*idleCount*/) { return FALSE; } // TRUE asks for more

    // --- For the engine
    // Such a record stays in memory, whatever is trimmed.
    bool IsHeld() const { return m_isNew || m_isEditing || m_hasCommittedValues; }

    int m_recordNo = -1;
    CBackRefs m_backRefs;
    bool m_isNew = false;              // has its number, but is not stored yet
    bool m_isEditing = false;          // the copy that is open for edit
    bool m_hasCommittedValues = false; // changed in the open transaction, or being changed for the first time in it

    // --- Not used by this program
    virtual void AddRelatedRecordMenusFirst(CRecordMenu & /*menu*/) {}
    virtual void AddKindCommands(CRecordMenu & /*menu*/) {}
    virtual CString GetDefaultText1(int /*style*/) const { return {}; }
    virtual CString GetDefaultText2(int /*style*/) const { return {}; }
    // On the prototype: the running keys of its indexes (run_keys.h). A negative kind has none.
    using RunKey = std::span<const BYTE>;
    virtual int GetRunKeyKind() const { return -1; }
    virtual int GetRunKeySize() const { return 0; }
    virtual void RunKeyFirst(int /*kind*/, std::span<BYTE> /*key*/, int /*recordNo*/) const {}
    virtual void RunKeyNext(int /*kind*/, std::span<BYTE> /*key*/, RunKey /*previous*/, int /*recordNo*/) const {}
    virtual int RunKeyCompare(int /*kind*/, RunKey /*a*/, RunKey /*b*/) const { return 0; }

protected:
    explicit CRecord(CRegister &reg);
    CRecord(const CRecord &) = default; // values are cloned

    // Of a record, or of this one for kNoRecord.
    void LoadValue(CFieldValuePtr &out, int recordNo, int fieldId);
    struct CLinkedRecordItem {
        int linkField, secondLinkField = 0; // 0 and 0: a separator
    };
    void AddLinkedRecordsMenu(CRecordMenu &menu, std::span<const CLinkedRecordItem> items);
    static void AddCommands(CRecordMenu &menu, std::initializer_list<UINT> commands); // 0: a separator

private:
    friend class CRegisterTransaction; // moves kept values on
    void KeepValue(int fieldId);

    CRegister *m_register;
    CFieldValueArray m_values;          // by place in the schema's list of stored fields; null until asked for
    CFieldValueArray m_changes;         // of changed fields, as they were before the edit
    CFieldValueArray m_committedValues; // of changed fields, as they were before the transaction
};
