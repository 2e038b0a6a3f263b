#pragma once

#include "bench/app/program.h"
#include "platform/data/resources/ids.h"

// A modal window that is shown, used by a function and cancelled.
template <class Dialog> class TDriven : public Dialog {
public:
    using Dialog::Dialog;

    void Drive(std::function<void()> use) {
        m_use = std::move(use);
        this->DoModal();
    }

    BOOL OnInitDialog() override {
        const BOOL result = Dialog::OnInitDialog();
        this->ShowWindow(SW_SHOW);
        HandleMessages();
        m_use();
        this->EndDialog(IDCANCEL);
        return result;
    }

private:
    std::function<void()> m_use;
};
