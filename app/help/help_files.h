#pragma once

#include "platform/data/base/collections.h"

class CIconMenu;

// The manual and the tutorials, which lie beside the program in a British and an American edition, and are shown by the
// user's browser.
class CHelpFiles {
public:
    void Locate(const CString &programFolder); // once: the language is fixed for the run

    void ShowContents() const;
    void ShowTopic(UINT helpId) const;       // an id below 0x10000 is that of a dialog's source
    CString GetTopicPath(UINT helpId) const; // whether it exists or not

    bool HasTutorials() const { return !m_tutorials.IsEmpty(); }
    void ShowTutorial(int index) const;
    void AddTutorialItems(CIconMenu &helpMenu) const;

private:
    void ListTutorials(const CString &programFolder);
    void Show(const CString &path) const;

    CString m_helpFile;
    CStringArray m_tutorials; // by their numbers
};
inline CHelpFiles g_helpFiles;

// Takes out the commands whose address the build doesn't have.
void RemoveMissingAddresses(CIconMenu &helpMenu);
