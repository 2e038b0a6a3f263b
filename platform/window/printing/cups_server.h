#pragma once

#include "platform/data/system/printers.h"

// The print server of the machine. Every question has a time limit: a server that is silent costs seconds.
class CCupsServer : public CPrintServer {
public:
    CCupsServer() = default;                                             // the one that the user's settings name
    explicit CCupsServer(const CString &address) : m_address(address) {} // a host, or the path of a socket

    std::optional<CQueues> ListQueues() override;
    std::vector<CPaper> ListPapers(const CString &queue) override;
    CString Submit(const CJob &job) override;

private:
    CString m_address;
};

CString GetPaperSizeName(CSize size); // "A4"; "210 x 330 mm" for one without a name
