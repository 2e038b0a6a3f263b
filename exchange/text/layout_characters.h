#pragma once

class CDataExchange;
class CTextLayout;
class CWnd;

// The controls with which the editor of a layout chooses its delimiter and its quotes: two groups of radio buttons,
// the last of each with an edit box for another character.
struct CLayoutCharacterControls {
    void DoDataExchange(CDataExchange *exchange, CTextLayout &layout, bool areUsed) const;
    void Enable(const CWnd &dialog, bool areUsed) const; // with the labels in front of them

    int firstDelimiter, otherDelimiter, firstQuotation, otherQuotation;
};
