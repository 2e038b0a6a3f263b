/*
 * Reads dogs and, if asked, contacts out of an exchange file and hands them to the import one
 * record at a time. OpenSource first scans the file for foreign letters, then opens it for
 * reading. ReadRecord resumes the parser, whose callbacks track the open elements, collect the
 * fields of a record and pause at its end. With contacts wanted the file is read twice, first for
 * the contacts, then for the dogs.
 */
#include "exchange/xml/xml_reader.h"

#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "core/texts/xml_text.h"
#include "db/registers_document.h"
#include "fields/text/text_field_value.h"
#include "persist/text_form.h"
#include "platform/data/base/foreign_letters.h"

#include <charconv>

namespace {

bool HasForeignReference(std::string_view xml) { // a letter by its number, such as "&#1041;"
    for (std::size_t at = 0; (at = xml.find("&#", at)) != xml.npos;) {
        // Going on behind the "&#" keeps the next search from finding the same one again.
        at += 2;
        // For "&#x411;" the x is skipped and 411 read in base 16, which gives 1041, the same
        // letter as "&#1041;".
        const bool isHex = xml.substr(at).starts_with('x');
        std::uint32_t letter = 0;
        std::from_chars(xml.data() + at + isHex, xml.data() + xml.size(), letter, isHex ? 16 : 10);
        if (IsForeignLetter(letter))
            return true;
    }
    return false;
}

// Hardly any file has such letters, and to ask the parser takes as long as to read the file.
bool MayHaveForeignLetters(const CString &path) {
    constexpr std::size_t kBlock = 64 << 10;
    // A file that can't be opened skips the loop and counts as having no such letters.
    const CFileStream file(OpenFileStream(path, "rb"));
    bool isLatin = false, isFirst = true;
    for (std::string block; file; isFirst = false) {
        block.resize(kBlock);
        block.resize(fread(block.data(), 1, kBlock, file.get()));
        if (block.empty())
            return false;
        // The block grows byte by byte to the next ">", at most to 128 KB, so that a word or
        // reference at its end stays whole.
        for (int next; block.back() != '>' && block.size() < 2 * kBlock && (next = getc(file.get())) != EOF;)
            block += char(next); // no letter may be torn apart
        // A missing name gives npos, the largest value, so the comparison is then false.
        if (isFirst)
            isLatin = block.starts_with("<?xml") && block.find("ISO-8859-1") < block.find("?>");
        // A zero byte points to an encoding such as UTF-16, which a search by bytes can't read, so
        // the parser has to look.
        const bool isWide = isFirst && block.find('\0') != block.npos;
        // The word search is skipped for ISO-8859-1, whose bytes are not UTF-8; there a reference
        // can still bring in a foreign letter.
        if (isWide || HasForeignReference(block) || (!isLatin && !FindForeignWord(block).IsEmpty()))
            return true;
    }
    return false;
}

// Looks ahead for letters that no record can hold. What is wrong with the file comes out when it is read.
class CLetterScan : private CXmlParser {
public:
    // Gives the first such word that the parser meets, or an empty text. Parse is called once, so
    // the pause at a found word ends the scan.
    CString FindWord(const CString &path) {
        if (MayHaveForeignLetters(path) && Open(path).IsEmpty())
            Parse();
        return m_word;
    }

private:
    void OnStartElement(std::string_view, const CAttributes &) override { m_text.clear(); }
    void OnEndElement() override {
        // The exchange empties the text, so the end of an outer element looks only at what came
        // after its last child.
        m_word = FindForeignWord(std::exchange(m_text, {}));
        if (!m_word.IsEmpty())
            Pause();
    }
    void OnCharacterData(std::string_view text) override { m_text += text; }
    const char *ExplainMisplacedEnd(std::string_view) const override { return nullptr; }
    void ReportError() const override {}

    std::string m_text;
    CString m_word;
};

} // namespace

CTextForm CImportOPSXOptions::GetTextForm() {
    return {{{"a", 4}},
            {GetCommonItem(), CTextItem::Flag(m_importContacts), CTextItem::Flag(m_includeCountry),
             CTextItem::Text(m_defaultCountry)}};
}

// The options are kept by reference and must outlive the reader. Contacts get an entry only when
// they are wanted, which is also the only case in which NextPass chooses their table.
CImportOPSXReader::CImportOPSXReader(CRegistersDocument &document, const CImportOPSXOptions &options)
    : m_options(options) {
    m_kinds[kAnimalTable] = {&document.GetRegister(kAnimalRegister)};
    if (options.m_importContacts)
        m_kinds[kContactTable] = {&document.GetRegister(kContactRegister)};
    for (auto &[table, kind] : m_kinds)
        for (const CExchangeField &entry : kind.reg->GetPrototype().DefaultFieldLists(TRUE))
            kind.fields.emplace(entry.number, entry);
}

CString CImportOPSXReader::OpenSource() {
    // The scan has a parser and a file of its own, so the reader starts from the beginning
    // afterwards.
    m_foreignWord = CLetterScan().FindWord(m_options.m_path);
    return Open(m_options.m_path);
}

// In the file the dogs come first, but only the contacts tell who their owners are.
BOOL CImportOPSXReader::NextPass(int pass) {
    // With contacts, pass 0 reads them, pass 1 the dogs, and pass 2 is refused. Without, pass 0
    // reads the dogs and pass 1 is refused.
    const int last = m_options.m_importContacts ? 1 : 0;
    if (pass > last)
        return FALSE;
    m_table = pass == last ? kAnimalTable : kContactTable;
    // OpenSource has already opened the file for the first pass.
    if (pass == 0)
        return TRUE;
    Open(m_options.m_path); // a failure is told when it is read
    m_open.clear();         // the first pass may have been left half way
    m_groups.clear();
    m_expected = Root;
    return TRUE;
}

CImportReader::Result CImportOPSXReader::ReadRecord(CImportTarget &target) {
    if (const Outcome outcome = Parse(); outcome != Outcome::Paused)
        return outcome == Outcome::Finished ? Result::End : Result::Cancelled;
    for (auto &[value, link] : m_record.m_values)
        target.AddImportValue(*m_record.m_register, std::move(value), link);
    for (int link : m_record.m_wholeNames)
        target.OnWholeName(link);
    for (const auto &[reg, fieldId, text] : m_leftOut)
        target.LeaveOut(*reg, fieldId, text);
    for (const auto &[text, kept] : m_foreignTexts)
        target.TellLetters(text, kept);
    // The values were moved out above; clearing keeps them from being handed over again. The lists
    // of left out and foreign texts are emptied when the next record starts.
    m_record.Clear();
    return Result::Record;
}

// --- The document

CImportOPSXReader::Element CImportOPSXReader::Classify(std::string_view name) const {
    // Indexed by Element, so the names must keep the order of its enumerators.
    static constexpr std::string_view kNames[] = {"opsg", "data", "t", "record", "f", "g"};
    // The root counts only as the outermost element: inside an unknown outermost one, nothing is
    // recognised.
    if (m_expected == Root && !m_open.empty())
        return Other;
    if (EqualNoCase(name, kNames[m_expected]))
        return m_expected;
    // A group may stand where a field is expected. It leaves m_expected at Field, so fields and
    // further groups can follow inside it.
    return m_expected == Field && EqualNoCase(name, kNames[Group]) ? Group : Other;
}

void CImportOPSXReader::OnStartElement(std::string_view name, const CAttributes &attributes) {
    constexpr std::size_t kMostDepth = 25;
    if (m_open.size() == kMostDepth)
        return Fail("stack overflow");
    // Unknown elements are pushed too, so that each end tag takes off the entry of its own start.
    const Element element = m_open.emplace_back(Classify(name));
    // An open Table makes Record the next one expected. Groups and unknown elements change
    // nothing, so a known element is still found inside an unknown one.
    if (element <= Field)
        m_expected = Element(element + 1);

    if (element == Root) {
        StartDocument(attributes);
    } else if (element == Table) {
        // In a table that this pass does not read, the null kind makes the callbacks skip its
        // fields and texts.
        m_kind = attributes.GetInt("tid") == m_table ? &m_kinds.at(m_table) : nullptr;
    } else if (element == Record) {
        StartRecord();
    } else if (element == Field && m_kind) {
        StartField(attributes);
    } else if (element == Group) {
        // Groups are numbered from 1 within a record and no number is used twice there, so two
        // groups side by side stay apart; 0 is left for fields outside a group.
        m_groups.push_back(++m_groupCount);
    }
}

void CImportOPSXReader::OnEndElement() {
    const Element element = m_open.back();
    m_open.pop_back();
    // After a record has ended, a record is expected again, not a field.
    if (element <= Field)
        m_expected = element;

    if (element == Group)
        m_groups.pop_back();
    else if (element == Field && m_kind)
        EndField();
    else if (element == Record && m_kind)
        EndRecord();
}

void CImportOPSXReader::OnCharacterData(std::string_view text) {
    // Being past Field means that a field is open. Text of unknown elements inside it is joined to
    // its own.
    if (m_kind && m_expected > Field)
        m_text += text;
}

const char *CImportOPSXReader::ExplainMisplacedEnd(std::string_view name) const {
    // The open field is asked about before the group, for it may itself stand in one.
    if (EqualNoCase(name, "record") && m_expected > Field)
        return "record terminated within field";
    if (EqualNoCase(name, "record") && !m_groups.empty())
        return "record terminated within group";
    return EqualNoCase(name, "g") && m_groups.empty() ? "invalid group end tag" : nullptr;
}

void CImportOPSXReader::StartDocument(const CAttributes &attributes) {
    m_isOwnSource = EqualNoCase(attributes.Get("source"), kOpsxSource);
    if (attributes.GetInt("version") < kOpsxVersion)
        Fail("invalid/unsupported OPSX version seen");
}

void CImportOPSXReader::StartRecord() {
    m_elements.clear();
    m_leftOut.clear();
    m_foreignTexts.clear();
    m_groupCount = 0;
}

void CImportOPSXReader::StartField(const CAttributes &attributes) {
    const int fid = attributes.GetInt("fid");
    const std::string_view type = attributes.Get("type");
    // The type decides in EndField how the text is decoded; a field that names none takes the
    // default of its number.
    m_type = type.empty() ? DefaultOpsxType(fid) : ParseOpsxType(type);
    if (m_type == OpsxType::Currency)
        m_format = TextFromXml(attributes.Get("format"));
    m_elements.push_back({fid, m_groups.empty() ? 0 : m_groups.back(), attributes.Get("short") == "1", {}});
    m_text.clear();
}

void CImportOPSXReader::EndField() {
    CXmlElement &element = m_elements.back();
    // Negative numbers have a meaning only in files from the program's own source; from others the
    // element is dropped, so the kind does not see it either.
    if (element.fid < 0 && !m_isOwnSource)
        return m_elements.pop_back();
    element.text = TextFromXml(m_text);

    const auto found = m_kind->fields.find(element.fid);
    // The element stays in m_elements, where the kind can still find it by its number.
    if (found == m_kind->fields.end())
        return;
    // With no foreign word in the file, the search in each field is spared.
    if (!m_foreignWord.IsEmpty() && !FindForeignWord(m_text).IsEmpty())
        m_foreignTexts.emplace_back(TextWithForeignLetters(m_text), element.text);
    const CExchangeField &entry = found->second;
    if (element.isShort && entry.fieldId == field::Title)
        return; // there may be several, which the kind joins
    // For a field of a linked record, link is the linking field, and the value is made by the
    // schema of the register it leads to. A link of 0 means the record itself.
    const int link = entry.linkedFieldId ? entry.fieldId : 0;
    CRegister &holder = link ? *m_kind->reg->LinkedRegister(link) : *m_kind->reg;
    std::unique_ptr<CFieldValue> value = holder.Schema().CreateFieldValue(entry.GetValueFieldId());
    if (DecodeTypedValue(element.text, m_type, m_format, *value))
        m_record.AddValue(*m_kind->reg, std::move(value), link);
    else if (int state = 0; m_type != OpsxType::Bool || !ParseTriState(element.text.View(), state)) // else "unknown"
        m_leftOut.push_back({&holder, value->m_fieldId, element.text});
}

void CImportOPSXReader::EndRecord() {
    // The kind goes through the collected elements by way of CXmlRecord and can add values made
    // from several of them. This has to come before the test below, as it may supply the only
    // value.
    m_kind->reg->GetPrototype().ReadXmlFieldValues(*this);
    // Without a pause the parser runs on to the next record, so one that gave no values is passed
    // over.
    if (!m_record.m_values.empty())
        Pause();
}

// --- The record, for its kind

void CImportOPSXReader::AddText(int fieldId, const CString &text, int link) {
    m_record.AddValue(*m_kind->reg, MakeTextValue(fieldId, text), link);
}

CPostalAddress CImportOPSXReader::FormatAddress(const CAddressParts &parts) const {
    return FormatPostalAddress(parts, m_options.m_includeCountry, m_options.m_defaultCountry);
}
