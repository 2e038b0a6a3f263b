/*
 * Holds what both readers need: the table of colours and the sending of a dog's basic values.
 * LoadColourTable has to run before records are sent; until then m_colours is empty and no colour
 * is found.
 */
#include "exchange/importers/kcbs/kcbs_reader.h"

#include "core/files/paths.h"
#include "core/program/messages.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "exchange/import/fixed_record_file.h"
#include "platform/data/base/code_page.h"

static constexpr int kCodeWidth = 4;

CImportKcbsReader::CImportKcbsReader(CRegistersDocument &document, const CImportKcbsOptions &options)
    : m_animals(document.GetRegister(kAnimalRegister)), m_contacts(document.GetRegister(kContactRegister)),
      m_options(options) {}

void CImportKcbsReader::LoadColourTable() {
    constexpr int kHeaderSize = 76, kRecordSize = 38;
    CFixedRecordFile file;
    if (!file.Open(CombinePath(m_options.m_folder, "win\\colour.cde")))
        WarningBox(nullptr, 0, "Cannot locate colour lookup table - colours will not be imported");
    CFixedRecord record;
    // Records lie at 76, 114, 152 and so on. The code keeps its blanks as a key, and of two equal
    // codes the first stays.
    for (std::int64_t offset = kHeaderSize; file.ReadAt(offset, kRecordSize, record); offset += kRecordSize)
        m_colours.emplace(CString(record.m_bytes.substr(0, kCodeWidth)),
                          CapitaliseName(record.GetFixedTextField({kCodeWidth, kRecordSize - kCodeWidth})));
}

CString CImportKcbsReader::LookupColour(const CString &code) const {
    // Pads the code to the width of the keys: "BK" is looked up with two blanks behind it.
    const auto found = m_colours.find(code + CString(' ', kCodeWidth - code.GetLength()));
    return found == m_colours.end() ? CString() : found->second;
}

void CImportKcbsReader::SendBasics(const CValueSender &send, const CString &name, const CString &sex,
                                   const CSourceDate &born, const CString &colourCode) const {
    send.Text(field::Name, name);
    // "B" gives 0 and "D" gives 1, which serves as the flag; another text is passed to LeaveOut.
    if (const int isDog = FindCommaListItem("B,D", sex); isDog >= 0)
        send.Flag(field::Sex, isDog);
    else
        send.LeaveOut(field::Sex, sex);
    send.Date(field::DateOfBirth, born);
    if (const CString colour = LookupColour(colourCode); !colour.IsEmpty())
        send.Text(field::Variety, colour);
    else if (!m_colours.empty()) // else the user knows
        send.LeaveOut(field::Variety, colourCode);
}
