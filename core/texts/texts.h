#pragma once

#include "platform/data/base/collections.h"

#include <cstdarg>
#include <cstdint>
#include <string_view>

// White space is blank, tab, line feed, vertical tab, form feed and carriage return, here as in CString.

// --- Trimming; each changes the text and returns its new length
int TrimString(CString &text);
int TrimRightString(CString &text);
int TrimNewlines(CString &text); // line feeds at both ends
int StripNewline(CString &text); // one line end at the end
void TrimStringArray(CStringArray &texts);
void RemoveEmptyStrings(CStringArray &texts);

// --- Joining; an empty part adds nothing, not even its separator
void AppendWithSeparator(CString &text, std::string_view part, std::string_view separator);
void AppendWithComma(CString &text, std::string_view part); // ", "
void AppendWithSpace(CString &text, std::string_view part);
CString JoinWithSpaces(std::string_view first, std::string_view second, std::string_view third = {});
// Items first to last, empty ones too; below 0, the last is the end.
CString JoinStringArray(const CStringArray &texts, std::string_view separator, int first = 0, int last = -1);

// --- Splitting
enum : int { kKeepEmptyItems = 1, kTrimItems = 2 };
// Splits at each separator character outside brackets, appends the items and returns their number. With a maximum, the
// last item keeps the rest of the text. Nothing is trimmed when a blank separates.
int SplitText(std::string_view text, CStringArray &items, std::string_view separators, int flags = 0, int maximum = -1,
              char openBracket = 0, char closeBracket = 0);
// Replaces the array by the lines of a text. A line ends at CR LF, LF or CR.
int SplitLines(std::string_view text, CStringArray &lines);
// The same, with lines above a length wrapped at blanks; a word that is longer keeps its own line.
int WrapTextLines(std::string_view text, CStringArray &lines, int lineLength);
// "Red,Green,Blue": empty beyond the end; -1 when absent. Case is ignored. Where prefixes are allowed, the first item
// that begins with the text will do when none equals it.
CString GetCommaListItem(std::string_view list, int position);
int FindCommaListItem(std::string_view list, std::string_view item, bool allowPrefix = false);

// --- Replacing
CString ReplaceAll(std::string_view text, std::string_view find, std::string_view replacement);
CString ReplaceChar(std::string_view text, char find, std::string_view replacement);
void RemoveChar(CString &text, char character);
void RemoveCharsInPlace(CString &text, std::string_view characters);
int FindFirstNotOf(std::string_view text, std::string_view characters); // -1 when there is none
CString ToCrLf(std::string_view text);
CString ToLf(std::string_view text);

// --- Capitals, names and sentences
bool IsLowerCaseChar(char character);
bool IsWordDelimiter(char character);
// "O'neill-Smith Of The Hill's": only A to Z change.
CString CapitaliseName(std::string_view text);
enum : int { kCaseUnchanged, kCaseUpper, kCaseLower, kCaseSentence, kCaseTitle, kCaseToggle };
CString ConvertTextCase(std::string_view text, int mode); // empty for an unknown mode
CString GetTextCaseModeName(int mode);                    // "make UPPER CASE"
// Letters A to Z and digits only, as capitals.
CString NormaliseLetters(std::string_view text);
inline constexpr std::string_view kSalutations = // without full stops
    "Mr,Mrs,Ms,Miss,Lady,Mr & Mrs,Dr & Mrs,Mr & Dr,Messrs,Misses,Mr and Mrs,Sir,Dr,Prof,Rev,Professor,Reverend,Captain,"
    "Lord,Herr,Hr,Frau,Familie,Fam,Herr & Frau,Herr und Frau,Herr Dr,Frau Dr,Dr med,Dr med vet,Prof Dr,Herr Prof Dr,"
    "Frau Prof Dr,Monsieur,Madame,Mme,Mlle,M et Mme,Famille,Dhr,Mevr,Mw,Mevrouw,De heer,Dhr en Mevr";
// "Mr & Mrs John Smith"; FALSE when there is no surname, as in "Mr".
BOOL SplitPersonName(std::string_view name, CString &surname, CString &title, CString &forenames);
// "Smith, Dr John" or "van Dyk, Jan"; FALSE for "John Smith, Ayr".
BOOL SplitSurnameFirst(std::string_view name, CString &surname, CString &title, CString &forenames);
// Begins with a capital and ends with ".", "?" or "!"; an added full stop is followed by a blank.
void FinishSentence(CString &text);

// --- Formatting
CString FormatTextV(const char *format, va_list arguments) __attribute__((format(printf, 1, 0)));
CString FormatResourceV(UINT id, va_list arguments); // the format is a text of the string table
CString FormatByteSize(std::uint64_t size);          // "292Kb"
enum : int { kNowWeekday = 1, kNowMonth = 2, kNowDay = 4, kNowTime = 8, kNowYear = 16, kNowCentury = 32 };
CString FormatNowText(int parts); // "Jan 05 2004, 17:30", always English
