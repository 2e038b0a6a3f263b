#pragma once

#include "core/program/messages.h"
#include "tests/driver/monkey/hands.h"

#include <ctime>
#include <map>
#include <set>
#include <string>

class CKeldoApp;
class CMainDoc;

// Uses the whole program at random, a step whenever it waits for input, and prints each step. The same seed takes the
// same steps. It prefers what it has seldom tried, starts the program again when it has closed it, and stops at the
// first failure.
class CMonkey {
public:
    CMonkey(unsigned seed, CPlaypen &playpen) : m_dice(seed), m_playpen(playpen), m_hands(m_dice, playpen) {}

    void Run(int steps);
    void PrintTally() const;

private:
    void RunProgram();
    void NoteMessage(const CString &text, UINT type);
    void LookWhileBusy();
    void TakeStep();
    void Note(const std::string &what);
    std::string Act();
    std::string Mend(const CWnd &top);
    std::string Leave(CWnd &top);

    CWnd *ChooseWindow();
    std::string ChooseCommand(CWnd &frame);
    std::string UseControl(CWnd &top);
    int Weigh(const CWnd &control, const std::string &name, bool isTired);

    void CheckDatabase();

    CDice m_dice;
    CPlaypen &m_playpen;
    CHands m_hands;
    CKeldoApp *m_application = nullptr;
    int m_step = 0, m_lastStep = 0, m_nextCheck = 0;
    int m_stepsWithoutWindow = 0;
    int m_lastRest = 0;
    std::string m_complaint; // the last message, until something was done about it
    std::clock_t m_stepStart = 0;
    bool m_isChecking = false;
    std::map<HWND, int> m_stays;       // the steps that are left for each dialog
    std::map<std::string, int> m_uses; // of controls
    std::map<UINT, int> m_commands;    // all that were offered, and how often each was chosen
    std::set<UINT> m_dialogs;
};
