#pragma once

#include "fields/plain/date.h"
#include "platform/data/base/collections.h"

// What "<$PrintDate>" prints; empty but for the time of a print run.
inline CDate CurrentPrintingDate;

// The value of "<$Name,options>": Date, PrintDate, Time, CurrencySymbol, Logo, LogoText, LogoPath or UserName, in
// any case. Empty for any other name. The purpose is that of CRegister::ExpandRecordTemplate.
CString ResolveGlobalFieldCode(const CString &name, const CStringArray &options, int purpose);

CString MakeFieldCode(const CString &name); // "<Name>"
