/*
 * Declares, as constant data, fields that more than one kind of record has. A declaration gives
 * the group of the field, its number, its flags and a text whose five parts are separated by line
 * feeds; yes-or-no fields also point to the words to choose from. The fourth part is a single word
 * without ~terms~ in each row, unlike the parts before it. Being inline, the arrays exist once
 * however many sources include them.
 */
#pragma once

#include "db/schema/field_declaration.h"

// Fields that both kinds declare, each group at a place of its own.

inline constexpr DWORD kListedField = kSortField | kMatchField | kColumnField;
// Despite its name it also serves, through the two sets below, dates, times, yes-or-no fields,
// amounts and counts. A flag added to kListedField reaches the three sets built on it.
inline constexpr DWORD kListedTextField = kListedField | kLinkedSortField;
// Shared by the user fields of both arrays; the yes-or-no fields add kInitiallyFalse to it.
inline constexpr DWORD kOwnUserField = kListedTextField | kUserField;
// Differs from kOwnUserField in the last flag alone, which marks the field as the program's and
// not the user's.
inline constexpr DWORD kStampField = kListedTextField | kProgramField;

// The five user texts are split over two arrays: 1 to 3 are here, 4 and 5 open the next one. Their
// numbers run on from UserText1, so the offset is one less than the number in the label: "User
// Field 3" is UserText1 + 2.
inline constexpr CFieldDeclaration kUserTexts1To3[] = {
    {FieldGroup::Text, field::UserText1, kOwnUserField, "User Field 1\nUser Field 1\nUser1\nUser1\n10"},
    {FieldGroup::Text, field::UserText1 + 1, kOwnUserField, "User Field 2\nUser Field 2\nUser2\nUser2\n10"},
    {FieldGroup::Text, field::UserText1 + 2, kOwnUserField, "User Field 3\nUser Field 3\nUser3\nUser3\n10"},
};

// Dates, flags, amounts and counts have five fields apiece, at offsets 0 to 4 from the first of
// their group, so those numbers must stay free of other fields. The flags refer to
// g_choiceWords.noYes by address; a constexpr array needs the address to be constant, not the
// words themselves.
inline constexpr CFieldDeclaration kOtherUserFields[] = {
    {FieldGroup::Text, field::UserText1 + 3, kOwnUserField, "User Field 4\nUser Field 4\nUser4\nUser4\n10"},
    {FieldGroup::Text, field::UserText1 + 4, kOwnUserField, "User Field 5\nUser Field 5\nUser5\nUser5\n10"},

    {FieldGroup::Date, field::UserDate1, kOwnUserField, "User Date 1\nUser Date 1\nUser Date 1\nUserDate1\n10"},
    {FieldGroup::Date, field::UserDate1 + 1, kOwnUserField, "User Date 2\nUser Date 2\nUser Date 2\nUserDate2\n10"},
    {FieldGroup::Date, field::UserDate1 + 2, kOwnUserField, "User Date 3\nUser Date 3\nUser Date 3\nUserDate3\n10"},
    {FieldGroup::Date, field::UserDate1 + 3, kOwnUserField, "User Date 4\nUser Date 4\nUser Date 4\nUserDate4\n10"},
    {FieldGroup::Date, field::UserDate1 + 4, kOwnUserField, "User Date 5\nUser Date 5\nUser Date 5\nUserDate5\n10"},

    {FieldGroup::Boolean, field::UserFlag1, kOwnUserField | kInitiallyFalse,
     "User Flag 1\nUser Flag 1\nUser Flag 1\nUserFlag1\n4", nullptr, &g_choiceWords.noYes},
    {FieldGroup::Boolean, field::UserFlag1 + 1, kOwnUserField | kInitiallyFalse,
     "User Flag 2\nUser Flag 2\nUser Flag 2\nUserFlag2\n4", nullptr, &g_choiceWords.noYes},
    {FieldGroup::Boolean, field::UserFlag1 + 2, kOwnUserField | kInitiallyFalse,
     "User Flag 3\nUser Flag 3\nUser Flag 3\nUserFlag3\n4", nullptr, &g_choiceWords.noYes},
    {FieldGroup::Boolean, field::UserFlag1 + 3, kOwnUserField | kInitiallyFalse,
     "User Flag 4\nUser Flag 4\nUser Flag 4\nUserFlag4\n4", nullptr, &g_choiceWords.noYes},
    {FieldGroup::Boolean, field::UserFlag1 + 4, kOwnUserField | kInitiallyFalse,
     "User Flag 5\nUser Flag 5\nUser Flag 5\nUserFlag5\n4", nullptr, &g_choiceWords.noYes},

    {FieldGroup::Currency, field::UserCurrency1, kOwnUserField,
     "User Currency 1\nUser Currency 1\nUser Currency 1\nUserCurrency1\n8"},
    {FieldGroup::Currency, field::UserCurrency1 + 1, kOwnUserField,
     "User Currency 2\nUser Currency 2\nUser Currency 2\nUserCurrency2\n8"},
    {FieldGroup::Currency, field::UserCurrency1 + 2, kOwnUserField,
     "User Currency 3\nUser Currency 3\nUser Currency 3\nUserCurrency3\n8"},
    {FieldGroup::Currency, field::UserCurrency1 + 3, kOwnUserField,
     "User Currency 4\nUser Currency 4\nUser Currency 4\nUserCurrency4\n8"},
    {FieldGroup::Currency, field::UserCurrency1 + 4, kOwnUserField,
     "User Currency 5\nUser Currency 5\nUser Currency 5\nUserCurrency5\n8"},

    {FieldGroup::Integer, field::UserCount1, kOwnUserField, "User Count 1\nUser Count 1\nUser Count 1\nUserCount1\n8"},
    {FieldGroup::Integer, field::UserCount1 + 1, kOwnUserField,
     "User Count 2\nUser Count 2\nUser Count 2\nUserCount2\n8"},
    {FieldGroup::Integer, field::UserCount1 + 2, kOwnUserField,
     "User Count 3\nUser Count 3\nUser Count 3\nUserCount3\n8"},
    {FieldGroup::Integer, field::UserCount1 + 3, kOwnUserField,
     "User Count 4\nUser Count 4\nUser Count 4\nUserCount4\n8"},
    {FieldGroup::Integer, field::UserCount1 + 4, kOwnUserField,
     "User Count 5\nUser Count 5\nUser Count 5\nUserCount5\n8"},
};

// Creation and update have a date field and a time field each. Their labels are put together from
// terms, and the third part is shorter because it leaves out ~Record~. History uses none of the
// sets above, so it lacks the sort, match and column flags that the other rows have.
inline constexpr CFieldDeclaration kCommonFields[] = {
    {FieldGroup::Text, field::Source, kListedTextField, "~Source~\n~Source~\n~Source~\nSource\n20"},
    {FieldGroup::Date, field::DateCreated, kStampField,
     "~Date~ ~Record~ ~Created~\n~Date~ ~Record~ ~Created~\n~Date~ ~Created~\nDateCreated\n10"},
    {FieldGroup::TimeOfDay, field::TimeCreated, kStampField,
     "~Time~ ~Record~ ~Created~\n~Time~ ~Record~ ~Created~\n~Time~ ~Created~\nTimeCreated\n8"},
    {FieldGroup::Date, field::DateUpdated, kStampField,
     "~Date~ ~Record~ ~Updated~\n~Date~ ~Record~ ~Updated~\n~Date~ ~Updated~\nDateUpdated\n10"},
    {FieldGroup::TimeOfDay, field::TimeUpdated, kStampField,
     "~Time~ ~Record~ ~Updated~\n~Time~ ~Record~ ~Updated~\n~Time~ ~Updated~\nTimeUpdated\n8"},
    {FieldGroup::Text, field::History, kProgramField | kUnindexedTextField | kMultilineField,
     "~History~\n~History~\n~History~\nHistory\n0"},
};
