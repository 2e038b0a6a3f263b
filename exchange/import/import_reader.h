#pragma once

#include "fields/plain/date.h"

#include <memory>

class CFieldValue;
class CImportField;
class CRegister;

// Where a reader puts what it has read: the pass of an import, or the list of a test.
class CImportTarget {
public:
    virtual ~CImportTarget() = default;

    // The register is that of the record being read, also for a value that describes a linked one.
    virtual void AddImportValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link) = 0;
    // A text that can't be decoded becomes a value that is not given. FALSE: the user has cancelled the import.
    BOOL DecodeImportField(CRegister &reg, const CImportField &field, const CString &text);
    // For a reader that decodes by itself: what a field of that register would have got. Nobody is asked about it.
    void LeaveOut(CRegister &reg, int fieldId, const CString &text);
    // A text as a record can hold it, without letters that the code page lacks.
    CString TakeLetters(const CString &text);
    void TellLetters(const CString &text, const CString &kept); // for a reader that does so by itself
    // The name of that person came in one piece, so where it is divided is a guess.
    virtual void OnWholeName(int /*link*/) {}
    // A value of a user field was left out, for the source calls the field so, and it means something else here.
    virtual void OnOtherField(const CString & /*name*/, const CString & /*ownName*/) {}

    // For a source that changes records by itself.
    virtual void CountUpdated(int /*registerNo*/) {}
    virtual void CountAdded(int /*registerNo*/) {}

protected:
    virtual BOOL OnDecodeError(const CImportField & /*field*/, const CString & /*text*/) { return TRUE; } // go on?
    virtual void OnLeftOut(CRegister & /*reg*/, int /*fieldId*/, const CString & /*text*/) {}
    virtual void OnLettersLost(const CString & /*text*/, const CString & /*kept*/) {}
};

// The half of an importer that knows its kind of source and no window. It lives for one import, and closes what it has
// opened when it goes.
class CImportReader {
public:
    enum class Result { Record, End, Cancelled }; // whoever cancels has told the user why

    virtual ~CImportReader() = default;

    virtual CString OpenSource() = 0; // empty, or what went wrong
    // In an opened source, the first word with letters that no record can hold; empty without any.
    virtual CString GetForeignWord() const { return {}; }
    // Is there a pass of that number? Contacts come in a pass before the dogs that link to them.
    virtual BOOL NextPass(int pass) { return pass == 0; }
    virtual Result ReadRecord(CImportTarget &target) = 0;
    virtual int GetLine() const { return 0; } // on which that record begins, in a source whose lines a person can find
};

// A date beside what its source says; empty when that is no date.
struct CSourceDate {
    CDate date;
    CString text;
};

// Makes the values of one record. A field that the kind lacks or has in another type, field::Ignored too, is left out:
// the user's choice of fields comes from stored texts.
class CValueSender {
public:
    CValueSender(CImportTarget &target, CRegister &reg, int link = 0)
        : m_target(target), m_register(reg), m_link(link) {}

    CValueSender Linked(int link) const { return {m_target, m_register, link}; }

    void Text(int fieldId, const CString &text) const;      // an empty one as a value that is not given
    void GivenText(int fieldId, const CString &text) const; // an empty one not at all
    void Flag(int fieldId, bool flag) const;
    void Date(int fieldId, const CSourceDate &date) const; // an empty one not at all
    void LeaveOut(int fieldId, const CString &text) const; // what can't be read

    struct CPersonName {
        static CPersonName Split(const CString &fullName);
        bool IsEmpty() const { return title.IsEmpty() && forenames.IsEmpty() && surname.IsEmpty(); }
        CString title, forenames, surname;
        bool isWhole = false; // it came in one piece
    };
    void PersonName(const CPersonName &name) const; // of a linked person left out without a surname

private:
    template <class Value> void Send(std::unique_ptr<Value> value) const;

    CImportTarget &m_target;
    CRegister &m_register;
    const int m_link;
};

using CPersonName = CValueSender::CPersonName;

CSourceDate MakeCompleteDate(int year, int month, int day);
CSourceDate MakeCompleteDate(const CString &year, const CString &month, const CString &day);
