#pragma once

#include "platform/data/base/string.h"
#include "platform/data/base/types.h"

#include <memory>

class CConfigItem;
class CConfigItemListBase;
class CObject;
class COrganiseDlg;
class CRegister;
class CWnd;

// Rows of the program's tables of editors and organisers. Their context is the register.
BOOL EditImportLayout(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                      LPARAM option);
BOOL EditExportLayout(CConfigItem &item, CWnd *parent, const CString &caption, BOOL isNew, CObject *context,
                      LPARAM option);
std::unique_ptr<COrganiseDlg> CreateLayoutOrganiser(const CConfigItemListBase &list, CObject *context);

// Both begin at the layout that was used last.
void OrganiseImportLayouts(CRegister &reg);
void OrganiseExportLayouts(CRegister &reg);
