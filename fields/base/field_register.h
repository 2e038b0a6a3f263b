#pragma once

#include "platform/data/base/collections.h"

#include <cstdint>
#include <memory>

class CFieldValue;
class CFieldValuePtr;
class CTokenStore;

// All that a value may ask of the engine, which implements it. A record is seen only through its number and its values.

enum ValueVersion { CurrentValue, ValueBeforeEdit, CommittedValue };

// What a field number means to a kind of record. Only stored fields are sorted by and searched in.
enum class FieldKind {
    Stored,
    Count,  // of the links that lead to a record
    Pseudo, // stands for several stored fields in imports and exports; no record has a value of it
    Unknown,
};

// Flags of a field that its values ask for. The kinds declare them beside their own (db/schema/field_declaration.h).
constexpr std::uint32_t kMultilineField = 0x10000, kPartialDateField = 0x80000;

// The fields of one kind of record.
class CFieldSchema {
public:
    virtual std::unique_ptr<CFieldValue> CreateFieldValue(int fieldId) const = 0; // null: no such field
    virtual std::uint32_t FieldFlags(int fieldId) const = 0;
    virtual FieldKind GetFieldKind(int fieldId) const = 0; // of any number
    virtual const CStringArray &ChoiceTexts(int fieldId) const = 0;
    virtual const CStringArray &ImportPatterns(int fieldId) const = 0;
    virtual int MainField() const = 0; // by which links to such a record sort and search by default

protected:
    ~CFieldSchema() = default;
};

// The records of one kind in one database.
class CFieldRegister {
public:
    virtual const CFieldSchema &Schema() const = 0;
    virtual CFieldRegister *LinkedRegister(int fieldId) const = 0; // null: not a link field
    virtual void GetFieldLabel(CString &out, int fieldId) const = 0;
    virtual void GetRecordTitle(CString &out, int recordNo) = 0;
    virtual void LoadFieldValue(CFieldValuePtr &out, int recordNo, int fieldId, ValueVersion version) = 0;
    virtual CTokenStore *TokenStore(int fieldId) = 0; // null: plain text form

protected:
    ~CFieldRegister() = default;
};
