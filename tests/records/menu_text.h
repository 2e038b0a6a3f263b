/*
 * Writes the calls that build a menu into a string, so that a test can compare a menu at one
 * glance; the items of a submenu go into an object of its own.
 */
#pragma once

#include "db/engine_host.h"
#include "db/record/record.h"

#include <memory>
#include <string>
#include <vector>

// Items as text, submenus in brackets.
class CMenuText : public CRecordMenu {
public:
    bool IsEmpty() const override { return m_text.IsEmpty() && m_subMenus.empty(); }
    void AddSeparator() override { m_text += "| "; }
    void AddCommand(UINT command) override { m_text += CString(std::to_string(command)) + " "; }
    void AddRecordCommand(UINT command, const CRecord &record, const CString &text) override {
        m_text += CString(std::to_string(command)) + ":" + CString(std::to_string(record.GetRecordNo())) + text + " ";
    }
    CRecordMenu &AddSubMenu(const CString &text, UINT) override {
        m_text += text + "[] ";
        // Held by pointer, so that references returned earlier stay valid when the vector grows.
        m_subMenus.push_back(std::make_unique<CMenuText>());
        return *m_subMenus.back();
    }
    CString m_text;
    std::vector<std::unique_ptr<CMenuText>> m_subMenus;
};
