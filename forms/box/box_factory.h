#pragma once

#include "forms/box/box.h"

// By the letter that stands before its text in a form; null when no kind has it.
std::unique_ptr<CBox> CreateBox(char letter);

struct CBoxKind {
    char letter;
    std::unique_ptr<CBox> (*create)();
};
template <class Kind> std::unique_ptr<CBox> CreateBoxOf() { return std::make_unique<Kind>(); }

// For kinds that this folder can't know, such as the chart of ancestors. It takes the place of one with the same
// letter.
void AddBoxKind(const CBoxKind &kind);
