/*
 * Adds to the general record what is special to a dog: a sex chosen at creation, texts computed on
 * request, and menu entries for relatives. A text is asked for by name in UserAttributeText, which
 * picks the computation and passes names it does not know to CRecord. The computations load fields
 * by record number, so they also serve dogs other than the one held in the object. GetSexLetter,
 * in contrast, reads the object's own fields.
 */
#include "records/animal_record.h"

#include "core/program/commands.h"
#include "core/texts/compare.h"
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/record/menu_pictures.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"
#include "fields/boolean/boolean_field_value.h"
#include "records/animal_transient_state.h"
#include "records/default_indexes.h"

const CRuntimeClass CAnimalRecord::kClass{"CAnimalRecord", &CRecord::kClass};

std::unique_ptr<CRegTransientState> CAnimalRecord::CreateTransientState() {
    return std::make_unique<CAnimalTransientState>(GetRegister());
}
void CAnimalRecord::CreateDefaultIndexes() { CreateAnimalIndexes(GetRegister()); }

// New records.

void CAnimalRecord::SetValuesFrom(const CFieldValueArray &values, int flags) {
    // The base goes first, so a sex given in the flags overrides one that came with the values.
    // IsMale is 1, so the field becomes 1 for a male and 0 for a female; with both bits set, male
    // wins.
    CRecord::SetValuesFrom(values, flags);
    if (flags & (IsMale | IsFemale))
        SetFlag(field::Sex, flags & IsMale);
}

// Names the sex under the same condition as SetValuesFrom sets it, so the two have to be changed
// together. Contains keeps the field from being listed twice.
CFieldIdArray CAnimalRecord::ListDefaultedFields(int flags) const {
    CFieldIdArray fields = CRecord::ListDefaultedFields(flags);
    if (flags & (IsMale | IsFemale) && !fields.Contains(field::Sex))
        fields.Add(field::Sex);
    return fields;
}

// Computed texts.

LinkRoles CAnimalRecord::GetLinkRolesForField(int fieldId) const {
    return fieldId == field::OffspringCount ? RoleSet({kFatherRole, kMotherRole}) : 0;
}

CString CAnimalRecord::GetSexLetter() const {
    const int sex = GetFlag(field::Sex);
    // Unknown has to be tested first, as the second test tells zero from non-zero and nothing
    // more.
    return sex == kUnknown ? "?" : ExpandTerms(sex ? "~MaleLetter~" : "~FemaleLetter~");
}

// The name decides: without one the text is empty, even if there is a title.
void CAnimalRecord::GetTitledName(CString &out, int recordNo) {
    CFieldValuePtr name, title;
    LoadValue(name, recordNo, field::Name);
    if (!name.HasValue())
        return out.Empty();
    LoadValue(title, recordNo, field::Title);
    out = title.HasValue() ? JoinWithSpaces(title->GetText(), name->GetText()) : name->GetText();
}

// Options are other words for male, neutered male, female and neutered female.
CString CAnimalRecord::GetSexAndStatus(int recordNo, const CStringArray &options) {
    static constexpr const char *kLetters[] = {"M", "MN", "F", "FN"};
    CFieldValuePtr sex, status;
    LoadValue(sex, recordNo, field::Sex);
    LoadValue(status, recordNo, field::Status);
    if (!sex.HasValue())
        return {};
    const bool isMale = static_cast<const CBooleanFieldValue &>(*sex).IsTrue();
    // An empty status counts as not neutered; a false one means neutered.
    const bool isNeuter = status.HasValue() && !static_cast<const CBooleanFieldValue &>(*status).IsTrue();
    // Gives 0 for male, 1 for neutered male, 2 for female and 3 for neutered female, the order of
    // kLetters and of the options. A neutered female gives 2 + 1 = 3; with two options that is
    // past their end, so the text is "FN".
    const int number = (isMale ? 0 : 2) + isNeuter;
    return number < options.GetSize() ? options[number] : CString(kLetters[number]);
}

void CAnimalRecord::UserAttributeText(CString &out, int recordNo, const CString &name, const CStringArray &options,
                                      int flags) {
    if (name == "TitledName")
        return GetTitledName(out, recordNo);
    if (name == "AncestorBkHTMLOn" || name == "AncestorBkHTMLOff" || name == "AncestorBkEscape")
        return out.Empty();
    if (EqualNoCase(name, "InbreedingCoefficient")) {
        out = recordNo != kNoRecord ? InbreedingFieldText(GetRegister(), recordNo, options) : CString();
    } else if (EqualNoCase(name, "GenderAsAncestor")) {
        CFieldValuePtr sex;
        LoadValue(sex, recordNo, field::Sex);
        out = !sex.HasValue()
                  ? CString()
                  : ExpandTerms(static_cast<const CBooleanFieldValue &>(*sex).IsTrue() ? "~Father~" : "~Mother~");
    } else if (EqualNoCase(name, "OffspringCount")) {
        out = recordNo != kNoRecord ? GetRegister().FormatBackRefCount(recordNo, field::OffspringCount) : CString();
    } else if (EqualNoCase(name, "SexAndStatus")) {
        out = GetSexAndStatus(recordNo, options);
    } else {
        CRecord::UserAttributeText(out, recordNo, name, options, flags);
    }
}

// Menus.

void CAnimalRecord::AddKindMenuItems(CRecordMenu &menu) {
    menu.SeparateItems();
    menu.AddCommand(command::AddLitter);
}

void CAnimalRecord::AddRelatedRecordMenus(CRecordMenu &menu) {
    menu.SeparateItems();
    AddRelativesMenu(menu);
}

void CAnimalRecord::AddRelatedRecordMenusFirst(CRecordMenu &menu) {
    AddRelativesMenu(menu);
    menu.AddSeparator();
}

void CAnimalRecord::AddRelativesMenu(CRecordMenu &menu) {
    AddCommands(menu.AddSubMenu("Search For Associated Records", kSearchPicture),
                {command::SearchDescendants, 0, command::SearchFatherSideSiblings, command::SearchMotherSideSiblings,
                 command::SearchFullSiblings, command::SearchLittermates});
    // An item with two fields follows two links, for instance to the father and then to the
    // father's breeder.
    static constexpr CLinkedRecordItem kItems[] = {
        {field::Breeder},
        {field::Owner},
        {0},
        {field::Father},
        {field::Father, field::Breeder},
        {field::Father, field::Owner},
        {0},
        {field::Mother},
        {field::Mother, field::Breeder},
        {field::Mother, field::Owner},
    };
    AddLinkedRecordsMenu(menu.AddSubMenu("Linked Records", kLinksPicture), kItems);
}
