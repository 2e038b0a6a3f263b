#pragma once

// Private to the layer. The classes of windows that the layer knows itself; behaviours.cpp lists them.

#include "platform/window/core/window_tree.h"

struct CBehaviourType {
    const char *className;
    std::unique_ptr<CBehaviour> (*make)(CNode &node);
    CWindowClass type;
    // Closed by a click outside it, which it sees first, as menus and the lists of combo boxes are.
    bool popup = false;
};

// Null for a class of the program's own, which behaves as a plain window.
const CBehaviourType *FindBehaviourType(const CString &className);

// Each defined beside its behaviour.
std::unique_ptr<CBehaviour> MakeDialog(CNode &node);
std::unique_ptr<CBehaviour> MakeButton(CNode &node);
std::unique_ptr<CBehaviour> MakeStatic(CNode &node);
std::unique_ptr<CBehaviour> MakeEdit(CNode &node);
std::unique_ptr<CBehaviour> MakeListBox(CNode &node);
std::unique_ptr<CBehaviour> MakeComboBox(CNode &node);
std::unique_ptr<CBehaviour> MakeDropList(CNode &node);
std::unique_ptr<CBehaviour> MakeSpinButton(CNode &node);
std::unique_ptr<CBehaviour> MakeScrollBar(CNode &node);
std::unique_ptr<CBehaviour> MakeProgress(CNode &node);
std::unique_ptr<CBehaviour> MakeTreeView(CNode &node);
std::unique_ptr<CBehaviour> MakeTabControl(CNode &node);
std::unique_ptr<CBehaviour> MakeToolTip(CNode &node);
std::unique_ptr<CBehaviour> MakeMenuWindow(CNode &node);
