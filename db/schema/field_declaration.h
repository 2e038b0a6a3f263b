#pragma once

#include "db/schema/choice_words.h"
#include "db/schema/field_catalogue.h"
#include "fields/base/field_register.h"

// How the values of a field are packed; the order in which the groups stand in a packed record.
enum class FieldGroup : BYTE { Boolean, Text, Date, TimeOfDay, Currency, Reference, Integer, None };
inline constexpr int kFieldGroups = int(FieldGroup::None);

// That of a class of values.
template <class Value> inline constexpr FieldGroup kGroupOf = FieldGroup::None;
template <> inline constexpr FieldGroup kGroupOf<class CBooleanFieldValue> = FieldGroup::Boolean;
template <> inline constexpr FieldGroup kGroupOf<class CTextFieldValue> = FieldGroup::Text;
template <> inline constexpr FieldGroup kGroupOf<class CDateFieldValue> = FieldGroup::Date;
template <> inline constexpr FieldGroup kGroupOf<class CTimeOfDayFieldValue> = FieldGroup::TimeOfDay;
template <> inline constexpr FieldGroup kGroupOf<class CCurrencyFieldValue> = FieldGroup::Currency;
template <> inline constexpr FieldGroup kGroupOf<class CReferenceFieldValue> = FieldGroup::Reference;
template <> inline constexpr FieldGroup kGroupOf<class CIntFieldValue> = FieldGroup::Integer;

enum FieldFlags : DWORD { // and those of fields/base/field_register.h
    kHiddenField = 0x1,   // has no code and is offered nowhere; its changes make no history
    kSortField = 0x2,
    kMatchField = 0x4,
    kColumnField = 0x8,
    kRequiredField = 0x10, // a record whose required link loses its target goes with it
    kUniqueField = 0x20,   // no two records agree in all of these
    kPseudoField = 0x40,   // computed, never stored
    kUserField = 0x80,     // the user may rename it
    kLinkedSortField = 0x100,
    kExposedField = 0x400, // its code is offered to records that link here
    kInitiallyFalse = 0x20000,
    kInitiallyTrue = 0x40000,
    kClearableField = 0x100000, // a two-state field that may stay without a value
    kCountField = 0x200000,     // counts back-references
    kProgramField = 0x400000,   // kept by the program: cannot be replaced
    kUnindexedTextField = 0x800000,
};

// The roles that links play. They stand in back-references.
enum LinkRole : int { kNoRole, kFatherRole, kMotherRole, kOwnerRole, kBreederRole, kLinkRoles = 7 };

// A link field's share in its declaration.
struct CLinkDeclaration {
    int targetRegister;
    int role;
    const char *term;                 // "~father~"
    int requiredSex;                  // of the linked record: 0 any, 1 male, 2 female
    UINT command;                     // shows the linked kind
    const char *indexName = "d-uniq"; // finds the linked record by name
};

// One field of a record kind. A kind declares its fields in one table, whose order is part of the file format.
struct CFieldDeclaration {
    FieldGroup group; // None: not stored
    int fieldId;
    DWORD flags;
    const char *text; // five lines: label, list label, short label, code, width in lists; terms are expanded when read
    const CLinkDeclaration *link = nullptr;
    const CChoiceTexts *choices = nullptr;
    int images[3] = {-1, -1, -1};         // of the states FALSE, TRUE and no value; -1: the text is drawn
    const CString *defaultText = nullptr; // of a new record; read when the field is added
    const char *pictureCaption = nullptr; // a text field that names a picture file
};
