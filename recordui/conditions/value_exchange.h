#pragma once

#include "fields/entry/amount_entry.h"
#include "fields/entry/date_entry.h"
#include "fields/entry/int_entry.h"
#include "fields/entry/time_entry.h"
#include "ui/framework/dialogs/decimal_exchange.h"
#include "ui/framework/dialogs/dialog_exchange.h"

// How the pages of conditions and rules exchange one value of each type. A value is required only when it is validated;
// otherwise what cannot be read passes.

struct CAmountEntry {
    void Exchange(CDataExchange *exchange, int id, CCurrency &amount, bool validate) {
        AttachAmountButton(exchange, id, button);
        DDX_Currency(exchange, id, amount, validate ? kAmountRequired : kAmountUnchecked);
    }
    CAmountButton button;
};

template <UINT checks> struct TDateEntry {
    void Exchange(CDataExchange *exchange, int id, CDate &date, bool validate) {
        DDX_DateButton(exchange, id, button);
        DDX_Date(exchange, id, date, checks | (validate ? kDateRequired : kDateUnchecked));
    }
    CDateButton button;
};

struct CIntEntry {
    void Exchange(CDataExchange *exchange, int id, int &number, bool validate) const {
        constexpr int kLargest = 999'999'999;
        DDX_SpinRange(exchange, id, -kLargest, kLargest);
        DDX_IntRange(exchange, id, number, -kLargest, kLargest, validate ? kIntRequired : kIntUnchecked);
    }
};

struct CTimeEntry {
    void Exchange(CDataExchange *exchange, int id, CTimeOfDay &time, bool validate) const {
        DDX_TimeOfDay(exchange, id, time, validate ? kTimeRequired : kTimeUnchecked);
    }
};

// The mode of MatchText: four radio buttons and a check box.
void DDX_MatchMode(CDataExchange *exchange, int positionId, int ignoreCaseId, int &mode);
// Gives a radio button and the next the words of a two-state field.
void NameStates(const CWnd &dialog, int firstId, const CStringArray &words);
