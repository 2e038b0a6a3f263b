#pragma once

#include "db/record/record.h"

// A dog, linked to its father and mother and to the contacts that bred and own it.
class CAnimalRecord : public CRecord {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    explicit CAnimalRecord(CRegister &reg) : CRecord(reg) {}
    CAnimalRecord *Clone() const override { return new CAnimalRecord(*this); }

    // --- New records
    enum ValueFlags { IsMale = 1, IsFemale = 2 };
    void SetValuesFrom(const CFieldValueArray &values, int flags) override;
    CFieldIdArray ListDefaultedFields(int flags) const override;
    void AddSampleRecords(const CTermMap &terms) override;

    // --- Computed texts: "TitledName", "InbreedingCoefficient", "GenderAsAncestor", "OffspringCount", "SexAndStatus"
    void UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray &options,
                           int flags) override;
    LinkRoles GetLinkRolesForField(int fieldId) const override;
    CString GetSexLetter() const;                                       // "?" when it is not known
    CString GetDefaultDetailsText(BOOL blank, int page) const override; // details_template.cpp

    // --- Relatives (animal_relatives.cpp)
    enum Relation { Descendants, FatherSideSiblings, MotherSideSiblings, FullSiblings, LitterSiblings };
    BOOL AddLinkMatch(CEntryMatchData &filter, int linkField) const override;
    BOOL GetAssociatedSearch(int kind, CEntryMatchData &filter, CRegisterIndex *&index, CString *title) override;

    // --- Menus
    void AddKindMenuItems(CRecordMenu &menu) override;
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
    void GetTitledName(CString &out, int recordNo);
    CString GetSexAndStatus(int recordNo, const CStringArray &options);
    void AddRelativesMenu(CRecordMenu &menu);
};

// The dogs of one litter, as an index that the caller owns and builds from the source. Null when a parent is missing
// or the date is not complete.
std::unique_ptr<CRegisterIndex> CreateLittermatesIndex(CRegister &animals, int father, int mother, const CDate &born,
                                                       CRegisterIndex *&source);
