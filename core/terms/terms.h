#pragma once

#include "platform/data/base/collections.h"

#include <initializer_list>
#include <string_view>
#include <vector>

// The program's texts name animals, relations and labels by placeholders, "~Animal~", so that a breeder may call them
// what he likes. A placeholder is a name or "@", the next argument, between delimiters; "~Gen1Names,4~" is line 4 of
// its value. A name that is no term stands for itself. Anything else between delimiters is ordinary text.

using CTermMap = CMap<CString, CString>;

struct CTermSources {
    const CTermMap *first = nullptr; // looked up in front of the program's terms
    const CTermMap *second = nullptr;
    char open = '~', close = '~';
    std::initializer_list<std::string_view> arguments = {};
};
CString ExpandTerms(std::string_view text, const CTermSources &sources = {});
// For a printf format: "%" in what a term brings in is doubled.
CString ExpandFormatTerms(std::string_view format);

// With variants, "DateOfBirth", "Date of Birth" also defines dateOfBirth and dateofbirth, "date of birth", and
// Dateofbirth, "Date of birth".
void SetTerm(std::string_view name, std::string_view value, bool withVariants);
// Null when there is no such term.
const std::string *FindTerm(std::string_view name);

// --- Start-up, in this order
void SetProductTerms(); // names of the program; texts loaded by id are expanded from now on
// "Color" in place of "Colour". A preference, read before all others and fixed for the run.
inline BOOL g_bAmericanEnglish;
void SetSpellingTerms();
void RegisterStandardTerms(const CString &applicationFolder); // and the user's own words

// --- Words that the user may change; a database brings its own
void CollectChangedTerms(CTermMap &terms);
// What the map lacks has its standard word; names that are not the user's to change are ignored.
void ApplyDatabaseTerms(const CTermMap &terms);
struct CUserTerm {
    CString name, standard, word;
    friend bool operator==(const CUserTerm &, const CUserTerm &) = default;
};
std::vector<CUserTerm> ListUserTerms();
BOOL StoreUserTerms(); // the present words, for every database without its own
void RestoreUserTerms();

// Generation 0 are the parents. Kind 0 is either sex, 1 male, 2 female.
enum : int {
    kRelationKindMask = 0xF,
    kRelationSeveral = 0x10,
    kRelationHeading = 0x20, // "GG-Grandparent"; otherwise "the great-great-grandparent"
    kRelationUpperCase = 0x40,
    kRelationLowerCase = 0x80,
};
CString RelationshipName(int generation, int flags);
