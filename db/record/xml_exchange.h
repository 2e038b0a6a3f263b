#pragma once

#include "core/texts/postal_address.h"

#include <span>

// What a kind of record sees of an XML exchange file: it writes and reads the values that are more than one field.

class CXmlWriter {
public:
    // FALSE when the file does not take it. Texts are escaped by the caller.
    [[gnu::format(printf, 2, 3)]] BOOL WriteLine(const char *format, ...);
    BOOL WriteValue(int fid, const CString &text); // which is escaped here
    BOOL WriteStart(const CString &tag);           // "<g>": what follows is indented
    BOOL WriteEnd(const char *tag);

protected:
    ~CXmlWriter() = default;
    virtual BOOL PutLine(int indent, const CString &text) = 0;

private:
    int m_indent = 0;
};

// One "f" element of the record that is being read.
struct CXmlElement {
    CString GetTrimmedText() const;

    int fid;
    int group;    // from 1; 0 outside of groups
    bool isShort; // an abbreviation
    CString text;
};

class CXmlRecord {
public:
    virtual std::span<const CXmlElement> GetElements() const = 0; // in the order of the file
    CString GetTrimmedText(int fid, int group = -1) const;        // of the first such element; -1: in any group

    // The values made so far. With a link field, those of the record that it leads to.
    virtual bool HasValue(int fieldId, int link = 0) const = 0;
    virtual void AddText(int fieldId, const CString &text, int link = 0) = 0; // an empty one is no value
    virtual void OnWholeName(int link = 0) = 0;                  // that person's came in one piece and was divided
    virtual void LeaveOut(int fieldId, const CString &text) = 0; // what can't be read

    virtual CPostalAddress FormatAddress(const CAddressParts &parts) const = 0; // as the user wants countries

protected:
    ~CXmlRecord() = default;
};
