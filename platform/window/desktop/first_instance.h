#pragma once

#include "platform/data/base/string.h"

#include <functional>
#include <memory>

class QLocalServer;

// One program for each user and settings folder. The first listens on a local socket, which a killed program leaves
// behind without harm; a later one hands over what it was asked to open, and ends.
class CFirstInstance {
public:
    CFirstInstance();
    ~CFirstInstance();

    // FALSE: another one has been told, with an empty path when there is nothing to open.
    BOOL Claim(const CString &path);
    std::function<void(const CString &path)> m_onRequest; // called from the message loop

private:
    void Receive();
    std::unique_ptr<QLocalServer> m_server;
};
