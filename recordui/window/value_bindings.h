/*
 * Offers the bindings for fields that hold something other than plain text, each pairing one kind
 * of value with one kind of control. A page creates them through Bind, which supplies the row and
 * passes on the further constructor arguments, and the page then owns them. Radio buttons for two
 * flags build on those for one and replace only the exchange and the names.
 */
#pragma once

#include "fields/entry/amount_entry.h"
#include "fields/entry/date_entry.h"
#include "recordui/links/record_link.h"
#include "recordui/window/field_binding.h"

// With arrows behind the edit box.
class CIntBinding : public CFieldBinding {
public:
    CIntBinding(const CRow &row, int least, int most) : CFieldBinding(row), m_least(least), m_most(most) {}

    void Exchange(CDataExchange *exchange) override;
    void Label() override;

private:
    // Both inclusive. They limit the number shown, the number typed and the range of the arrows.
    const int m_least, m_most;
};

class CCheckBinding : public CFieldBinding {
public:
    using CFieldBinding::CFieldBinding;

    void Exchange(CDataExchange *exchange) override;
    // A check box carries its own caption, so the control itself is renamed and not the window
    // before it.
    void Label() override { LabelWindow(GetControl()); }
};

// Radio buttons for FALSE, TRUE and no value.
class CFlagRadiosBinding : public CFieldBinding {
public:
    using CFieldBinding::CFieldBinding;

    void Declare(CHintToolTipCtrl &hints) override;
    void Exchange(CDataExchange *exchange) override;
    void Label() override;

protected:
    virtual const CStringArray &GetNames() const; // a button without one keeps its text
};

// Radio buttons for the four states of two flags, and for no value.
class CFlagPairRadiosBinding : public CFlagRadiosBinding {
public:
    // The field of the row is the flag that counts 2 and the second field the one that counts 1.
    // The names must follow that order: both FALSE, only the second TRUE, only the first TRUE,
    // both TRUE, no value.
    CFlagPairRadiosBinding(const CRow &row, int secondFieldId, const CStringArray &names)
        : CFlagRadiosBinding(row), m_secondFieldId(secondFieldId), m_names(names) {}

    void Exchange(CDataExchange *exchange) override;

protected:
    const CStringArray &GetNames() const override { return m_names; }

private:
    const int m_secondFieldId;
    // Held by value, since GetNames returns a reference to it.
    const CStringArray m_names;
};

class CDateBinding : public CFieldBinding {
public:
    using CFieldBinding::CFieldBinding;

    void Exchange(CDataExchange *exchange) override;

    CDateButton m_button;
};

class CTimeBinding : public CFieldBinding {
public:
    using CFieldBinding::CFieldBinding;

    void Declare(CHintToolTipCtrl &hints) override;
    void Exchange(CDataExchange *exchange) override;
};

class CCurrencyBinding : public CFieldBinding {
public:
    using CFieldBinding::CFieldBinding;

    void Exchange(CDataExchange *exchange) override;

private:
    CAmountButton m_button;
};

class CLinkBinding : public CFieldBinding {
public:
    CLinkBinding(const CRow &row, CRecordLink &link, const CRecordLink::COptions &options);

    void Exchange(CDataExchange *exchange) override;
    void Label() override;

private:
    // Not owned: the link must live as long as this binding uses it.
    CRecordLink &m_link;
};
