#pragma once

#include "db/record_numbers.h"
#include "formview/record_menu/dynamic_command_map.h"

class CIconMenu;
class CRegister;
class CRegisterIndex;
class CWnd;

// The current record of a list, for a view that follows it.
class CRecordContext {
public:
    virtual ~CRecordContext() = default;

    void SetContext(CRegister *reg, CRegisterIndex *index, int recordNo);
    CRegister *GetRegister() const { return m_register; } // null until the first context; then it stays
    bool IsRecordValid() const;
    CString GetRecordTitle() const;

protected:
    virtual void OnContextSet() = 0;
    virtual void OnRecordChanged() = 0;
    virtual void AddContextMenuItems(CIconMenu & /*menu*/) {}

    // To the record that a menu item stands for, to the current one, or to its kind.
    BOOL RouteCommand(UINT id, int code, void *extra, CCmdHandlerInfo *info);

    CRegister *m_register = nullptr;
    CRegisterIndex *m_index = nullptr;
    int m_recordNo = kNoRecord;
    CDynamicCommandMap m_dynamicCommands;
};

// "FatherMother" leads from a dog to its father's mother. FALSE, and anything in the two, when it leads to no record.
BOOL ResolveRoute(CString route, CRegister *&reg, int &recordNo);
