#pragma once

#include "core/containers/token_store.h"
#include "fields/base/field_compare_data.h"
#include "fields/base/field_match_data.h"
#include "fields/base/field_value_ptr.h"

#include <map>
#include <random>

// Dogs, linked to dogs and to people, without an engine. Each type of field stands in the table of one of the two
// (fake_registers.cpp) together with a maker of random values: tests that walk the tables then cover it too.

enum FakeField {
    kNotes = 32,
    kName = 34,
    kPicture = 42,
    kOwner = 43,
    kFather = 45,
    kBirth = 47,
    kRegistered = 48,
    kSex = 50,
    kPrice = 51,
    kMealTime = 52,
    kPoints = 53,
    kOffspring = 54,
    kForenames = 64,
    kSurname = 65,
};

class CFakeRegister : public CFieldRegister, public CFieldSchema {
public:
    struct Field {
        int id;
        const char *label;
        std::unique_ptr<CFieldValue> (*makeRandom)(int fieldId, std::mt19937 &random);
        CFakeRegister *linked = nullptr;
        std::uint32_t flags = 0;
        CStringArray choiceTexts = {}, importPatterns = {};
    };
    CFakeRegister(int mainField, std::vector<Field> fields) : m_fields(std::move(fields)), m_mainField(mainField) {}

    // Adds a record with these values; its number.
    template <class... Values> int Add(const Values &...values) {
        m_records.emplace_back();
        (Set(GetCount() - 1, values), ...);
        return GetCount() - 1;
    }
    // Records of which one in eight lacks any one field.
    void AddRandom(int count, std::mt19937 &random);
    void Set(int recordNo, const CFieldValue &value) { m_records[recordNo][value.m_fieldId].reset(value.Clone()); }
    int GetCount() const { return int(m_records.size()); }
    const std::vector<Field> &GetFields() const { return m_fields; }
    // Every order that a field of this register can be sorted by.
    std::vector<std::unique_ptr<CFieldCompareData>> ListOrders();
    // For every order a condition that the value of a random record meets.
    std::vector<std::unique_ptr<CFieldMatchData>> ListConditions(std::mt19937 &random);

    const CFieldSchema &Schema() const override { return *this; }
    CFieldRegister *LinkedRegister(int fieldId) const override {
        return Find(fieldId) ? Find(fieldId)->linked : nullptr;
    }
    void GetFieldLabel(CString &out, int fieldId) const override { out = Find(fieldId)->label; }
    void GetRecordTitle(CString &out, int recordNo) override;
    void LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion version) override;
    CTokenStore *TokenStore(int fieldId) override;

    std::unique_ptr<CFieldValue> CreateFieldValue(int fieldId) const override;
    std::uint32_t FieldFlags(int fieldId) const override { return Find(fieldId)->flags; }
    FieldKind GetFieldKind(int fieldId) const override {
        return Find(fieldId) ? FieldKind::Stored : FieldKind::Unknown;
    }
    const CStringArray &ChoiceTexts(int fieldId) const override { return Find(fieldId)->choiceTexts; }
    const CStringArray &ImportPatterns(int fieldId) const override { return Find(fieldId)->importPatterns; }
    int MainField() const override { return m_mainField; }

    std::map<int, CTokenStore> m_tokenStores; // by field
    int m_valuesLoaded = 0;

private:
    const Field *Find(int fieldId) const;

    std::vector<Field> m_fields;
    int m_mainField;
    std::vector<std::map<int, std::unique_ptr<CFieldValue>>> m_records;
};

struct CFakeDatabase {
    CFakeDatabase();
    CFakeRegister people, dogs;
};
