#pragma once

#include "core/files/files.h"

#include <exception>
#include <memory>
#include <vector>

struct XML_ParserStruct;

// Walks an XML file block by block, and can be paused after any element. Names and texts come in UTF-8. Line ends of
// the file count as blanks: a text that has one says so by a reference.
class CXmlParser {
public:
    virtual ~CXmlParser() = default;

protected:
    // Names are asked for in small letters, and count whatever their case. Values come trimmed; empty when there is
    // none.
    struct CAttributes {
        std::string_view Get(std::string_view name) const; // in UTF-8
        int GetInt(std::string_view name) const;

        const char **pairs;
    };

    CString Open(const CString &path); // from its beginning; empty, or what went wrong

    enum class Outcome { Paused, Finished, Failed }; // the user has been told of a failure
    Outcome Parse();
    void Pause();
    void Fail(const char *reason); // it is XML, but not what was expected

    virtual void OnStartElement(std::string_view name, const CAttributes &attributes) = 0;
    virtual void OnEndElement() = 0;
    virtual void OnCharacterData(std::string_view text) = 0;
    // What it means that this end tag is not that of the open element; null when there is no more to say.
    virtual const char *ExplainMisplacedEnd(std::string_view name) const = 0;

private:
    template <class Work> static void Call(void *self, Work work);
    int ParseNextBlock();
    bool HasReadError() const { return !m_file || ferror(m_file.get()); } // it may have gone before it was read again
    virtual void ReportError() const;
    int GetErrorLine() const;
    std::string_view GetNameAtError() const;

    struct CFree {
        void operator()(XML_ParserStruct *parser) const;
    };

    CFileStream m_file;
    std::unique_ptr<XML_ParserStruct, CFree> m_parser;
    const char *m_failure = nullptr;
    std::exception_ptr m_exception; // which can't pass through the parser

    std::size_t m_blockSize = 0;
    bool m_hasGivenSomething = true; // the parser, from the last block
    std::int64_t m_bytesRead = 0;    // as the parser gets them
    int m_linesBeforeBlock = 0;
    bool m_isLatin9 = false;
    std::vector<std::int64_t> m_lineEnds; // in the current block, by their place in the file
};
