#pragma once

#include "platform/data/base/string.h"

#include <memory>

// The exchange format, in ISO-8859-15. Its fields have numbers of their own ("fid"); CRecord::DefaultFieldLists ties
// them to ours. Readers go by the data alone.
//
//   <opsg version='2' source='quillmoor' sourcever='2.07a' animal='dog' description='...'>
//     <definition>
//       <table name='Dogs' tid='1'> <field name='Name' fid='500' type='string'/> ... </table> ...
//     </definition>
//     <data>
//       <t tid='1'> <record> <f fid='500'>Rex</f> <g> <f fid='633'>Lee</f> ... </g> ... </record> ... </t> ...
//     </data>
//   </opsg>

class CFieldValue;

inline constexpr int kOpsxVersion = 2;
inline constexpr char kOpsxSource[] = "quillmoor"; // only its negative fids mean what ours do
enum : int { kAnimalTable = 1, kContactTable = 2 };

enum class OpsxType { Unknown, String, Date, Bool, Currency, Int };

OpsxType ParseOpsxType(std::string_view word);
OpsxType DefaultOpsxType(int fid); // of a value that names none

// Fills a value that is not given with a text of that type; a text field takes any. FALSE when it does not fit.
BOOL DecodeTypedValue(const CString &text, OpsxType type, const CString &currencyFormat, CFieldValue &value);
