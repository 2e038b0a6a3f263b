#pragma once

#include "platform/data/base/collections.h"
#include "platform/data/base/string.h"

#include <functional>

class CWnd;

// As a kind of items is named inside a sentence.
CString InSmallLetters(CString kindName);

// Asks for the name of an item until it is free.
struct CItemNamePrompt {
    CString title, prompt;
    CString kindName;
    CString allowedCharacters;
    std::function<bool(const CString &name)> isTaken;
    bool proposesAgain = false; // after a name that is taken, in place of that one

    BOOL Ask(CString &name, CWnd *parent) const; // FALSE when the user cancelled; the name is as it was
};

BOOL PromptNewItemName(CString &name, CWnd *parent, const CString &kindName, const CStringArray &takenNames);
