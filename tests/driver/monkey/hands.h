#pragma once

#include "platform/window/core/wnd.h"
#include "tests/driver/monkey/dice.h"
#include "tests/driver/monkey/playpen.h"

#include <map>
#include <string>

// What the monkey does to a window once it has chosen one. Each function says in a few words what it did.
class CHands {
public:
    CHands(CDice &dice, const CPlaypen &playpen) : m_dice(dice), m_playpen(playpen) {}

    std::string Use(CWnd &control);
    std::string Mend(CWnd &edit, const std::string &complaint);
    std::string OpenWhatIsIn(const CWnd &window);
    std::string UseOpenList(const CWnd &popup); // a menu, or the list of a combo box
    std::string UseFrameOf(CWnd &top);
    std::string PressAnyKey();
    std::string AnswerDesktop(); // Qt's own dialogs and menus; empty when none is open

private:
    std::string UseMouse(const CWnd &window);
    std::string ChooseTab(const CWnd &tabs);
    std::string Fill(CWnd &edit);
    std::string Write(CWnd &edit, const std::string &text);
    std::string MakeUpText(const std::string &present);
    std::string AnswerFileDialog(class QFileDialog &dialog);
    CPoint PickPoint(const CWnd &window);

    CDice &m_dice;
    const CPlaypen &m_playpen;
    std::map<HWND, std::string> m_firstTexts; // of edits: what OK was sure to accept
};
