#pragma once

#include "core/program/messages.h"
#include "platform/data/base/scopes.h"

#include <gtest/gtest.h>

#include <deque>

// Answers the program's messages in the order in which a test expects them. One that is not expected fails the test, as
// does one that never came.
//
//     CMessageScript messages;
//     messages.Expect("Delete Rex?", IDYES);
class CMessageScript {
public:
    CMessageScript() {
        g_messageHost.show = [this](const CAppMessage &message) { return Answer(message); };
    }
    ~CMessageScript() {
        for (const Expectation &expected : m_expected)
            ADD_FAILURE() << "never shown: " << expected.part.GetString();
    }
    CMessageScript(const CMessageScript &) = delete;
    CMessageScript &operator=(const CMessageScript &) = delete;

    // A part of the text is enough.
    void Expect(const CString &part, int answer = IDOK) { m_expected.push_back({part, answer}); }
    // The last message shown, whole.
    const CAppMessage &GetLast() const { return m_last; }

private:
    struct Expectation {
        CString part;
        int answer;
    };

    int Answer(const CAppMessage &message) {
        m_last = message;
        if (m_expected.empty() || message.text.Find(m_expected.front().part) < 0) {
            ADD_FAILURE() << "unexpected message: " << message.text.GetString()
                          << (m_expected.empty() ? "" : "\nin place of: ")
                          << (m_expected.empty() ? "" : m_expected.front().part.GetString());
            return IDCANCEL;
        }
        const int answer = m_expected.front().answer;
        m_expected.pop_front();
        return answer;
    }

    std::deque<Expectation> m_expected;
    CAppMessage m_last;
    const CValueScope<CMessageHost> m_host{g_messageHost};
};
