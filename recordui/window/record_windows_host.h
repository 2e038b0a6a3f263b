#pragma once

#include "db/engine_host.h"

// What the engine asks about records, answered with windows.
class CRecordWindowsHost : public CEngineHost {
public:
    std::unique_ptr<CRecordWindow> CreateRecordWindow(CRecord &record, const CRecordWindowOptions &options) override;
    int PickRecord(CRegisterIndex &index, const CPickOptions &options) override;
    BOOL ChooseRecords(CRegisterIndex &index, int currentRecord, int scope, CWnd *parent,
                       std::vector<int> &recordNos) override;
    BOOL OnRecordCommand(CRecord &record, UINT id, int code, void *extra, CCmdHandlerInfo *info) override;
};
