#pragma once

#include "db/record/record.h"

// A person or an organisation. Has no links, but dogs link here as to their breeder and owner.
class CContactRecord : public CRecord {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CContactRecord(CRegister &reg) : CRecord(reg) {}
    CContactRecord *Clone() const override { return new CContactRecord(*this); }

    // --- New and changed records
    void SetValuesFrom(const CFieldValueArray &values, int flags) override;
    CFieldIdArray ListDefaultedFields(int flags) const override;
    void BeforeStore(int mode) override;
    void BeforeCommitEdit(int mode) override;
    void AddSampleRecords(const CTermMap &terms) override;

    // --- Computed texts: "FullName", "Attributes", "OwnedCount", and the lists of animals_list.h
    void UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray &options,
                           int flags) override;
    LinkRoles GetLinkRolesForField(int fieldId) const override;
    CString GetDefaultText3(int style) const override;

    // --- Searches
    enum Relation { OwnedAnimals, BredAnimals };
    BOOL AddLinkMatch(CEntryMatchData &filter, int linkField) const override;
    BOOL GetAssociatedSearch(int kind, CEntryMatchData &filter, CRegisterIndex *&index, CString *title) override;
    // For the one contact of that name, in "d-uniq". An empty part must be empty.
    static void BuildNameMatch(CEntryMatchData &filter, const CString &title, const CString &forenames,
                               const CString &surname);

    // --- Commands and menus
    BOOL SendMail(); // FALSE: there is no address
    BOOL VisitWebSite();
    void AddBredAnimal();
    void AddOwnedAnimal();
    void AddKindMenuItems(CRecordMenu &menu) override;
    void AddKindCommands(CRecordMenu &menu) override;
    void AddRelatedRecordMenus(CRecordMenu &menu) override;
    void AddRelatedRecordMenusFirst(CRecordMenu &menu) override;

    // --- XML exchange files
    std::vector<CExchangeField> DefaultFieldLists(BOOL withUserFields) const override;
    BOOL WriteXmlFieldDecls(CXmlWriter &writer) const override;
    BOOL WriteXmlFieldValues(CXmlWriter &writer) const override;
    void ReadXmlFieldValues(CXmlRecord &record) const override;

    std::unique_ptr<CRegTransientState> CreateTransientState() override;
    void CreateDefaultIndexes() override;

private:
    void ContactFullName(CString &out, int recordNo);
    void AddAnimalMenus(CRecordMenu &menu);
};
