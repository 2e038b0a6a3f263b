/*
 * Reads a GEDCOM tree twice and sends each named individual to the import target. OpenSource
 * decodes the chosen fields, lets ScanPersons gather names and parents in m_persons, and opens the
 * file again from its start. ReadRecord then collects an individual through ReadIndividual and
 * passes it to Send, which looks up the parents in m_persons. They share m_line, the current
 * logical line: once ReadSubLine has returned false, it holds the first line of the next record or
 * nothing.
 */
#include "exchange/importers/gedcom/gedcom_reader.h"

#include "core/program/messages.h"
#include "core/texts/compare.h"
#include "db/register.h"
#include "persist/text_form.h"
#include "platform/data/base/code_page.h"

#include <algorithm>
#include <utility>

CTextForm CImportGedcomOptions::GetTextForm() { return {{{"a", 2}}, {GetCommonItem(), CTextItem::List(m_fields)}}; }

CFieldIdArray BuildGedcomTargetFields(const CRegister &animals) {
    CFieldIdArray fields = BuildImportTargetFields(animals);
    fields.RemoveAll({field::Name, field::Sex, field::Father, field::Mother});
    return fields;
}

// The slashes mark the family name.
static CString GetName(const CGedcomLine &line) {
    CString name(line.value);
    name.Remove('/');
    name.Trim();
    return name;
}

// "ABT 12 FEB 1708/9" without what a date can't hold: how sure it is, and the second of two years.
static CString GetDate(std::string_view text) {
    for (std::string_view word : {"ABT ", "BEF ", "AFT ", "EST ", "CAL "})
        if (EqualNoCase(text.substr(0, word.size()), word))
            text.remove_prefix(word.size());
    const std::size_t slash = text.rfind('/');
    // In "1708/9" the slash is at 4 and 6 - 4 = 2, so "1708" remains; in "12/02/1708" the last
    // slash is at 5 and 10 - 5 = 5 is too much, so the text stays whole. The test for slash >= 4
    // must come before slash - 4 is used, which would wrap below zero.
    const bool hasTwoYears = slash != text.npos && slash >= 4 && text.size() - slash <= 3 &&
                             std::ranges::all_of(text.substr(slash - 4, 4), IsDigitChar);
    return CString(text.substr(0, hasTwoYears ? slash : text.npos));
}

CString CImportGedcomReader::OpenSource() {
    if (!m_lines.Open(m_options.m_path))
        return FileErrorText(kOpenForReading, m_options.m_path);
    const CFieldIdArray allowed = BuildGedcomTargetFields(m_register);
    for (const CString &text : m_options.m_fields) {
        // The stored texts are decoded against the register as it is now, so one that doesn't fit
        // ends the import before any record is read.
        const std::optional<CImportField> field = CImportField::CreateFromText(text, m_register, allowed);
        if (!field)
            return "Invalid import field";
        m_fields.push_back(*field);
    }
    ScanPersons();
    // Opening again also sets the line count back, so that line numbers in messages fit this
    // second reading.
    if (!m_lines.Open(m_options.m_path))
        return FileErrorText(kOpenForReading, m_options.m_path);
    m_line = m_lines.ReadLogicalLine();
    return {};
}

bool CImportGedcomReader::ReadSubLine() {
    m_line = m_lines.ReadLogicalLine();
    return m_line && m_line->level > 0;
}

void CImportGedcomReader::ScanPersons() {
    // The result of ReadSubLine is ignored here, as m_line itself tells whether anything is left.
    // Each branch must move m_line on, or the loop would not end.
    for (ReadSubLine(); m_line;) {
        if (m_line->Begins("FAM")) {
            ScanFamily();
        } else if (m_line->Begins("INDI")) {
            // With several NAME lines at level 1 the last one wins.
            for (CPerson &person = m_persons[m_line->tag]; ReadSubLine();)
                if (m_line->level == 1 && m_line->tag == "NAME")
                    person.name = GetName(*m_line);
        } else {
            ReadSubLine();
        }
    }
}

// A later family replaces the parents that it names.
void CImportGedcomReader::ScanFamily() {
    std::string husband, wife;
    std::vector<std::string> children;
    while (ReadSubLine()) {
        if (m_line->level == 1 && m_line->tag == "HUSB")
            husband = m_line->value;
        if (m_line->level == 1 && m_line->tag == "WIFE")
            wife = m_line->value;
        if (m_line->level == 1 && m_line->tag == "CHIL")
            children.push_back(m_line->value);
    }
    // Parents are set only after the whole family is read, since a CHIL line may come before HUSB
    // or WIFE. A child whose own record comes later gets its entry here and its name then.
    for (const std::string &child : children) {
        if (!husband.empty())
            m_persons[child].father = husband;
        if (!wife.empty())
            m_persons[child].mother = wife;
    }
}

CImportReader::Result CImportGedcomReader::ReadRecord(CImportTarget &target) {
    while (m_line) {
        if (!m_line->Begins("INDI")) {
            ReadSubLine();
            continue;
        }
        CIndividual individual{m_line->tag};
        // Kept apart from m_line, which has moved on to the next record by the time Send runs.
        m_recordLine = m_line->number;
        if (!ReadIndividual(individual))
            return Result::Cancelled;
        if (!individual.name.IsEmpty())
            return Send(individual, target) ? Result::Record : Result::Cancelled;
        // The exchange sets the flag and returns its old value, so one reader warns once, at the
        // first nameless individual.
        if (!std::exchange(m_hasToldOfNameless, true))
            WarningBox(nullptr, 0, "NAME tag not found for the individual in line %d. Whoever has no name is left out.",
                       m_recordLine);
    }
    return m_lines.ReportReadError() ? Result::Cancelled : Result::End;
}

BOOL CImportGedcomReader::ReadIndividual(CIndividual &individual) {
    std::vector<std::string> paths; // of the open levels: "BIRT", "BIRT|DATE"
    while (ReadSubLine()) {
        const auto &[level, tag, value, number] = *m_line;
        // A level may go down by any number of steps but up by one only: after "1 BIRT" the list
        // has one entry, so level 2 passes and level 3 is an error.
        if (level > int(paths.size()) + 1) {
            WarningBox(nullptr, 0, "Error in GEDCOM input: a level %d line followed a level %d line, in line %d", level,
                       int(paths.size()), number);
            return FALSE;
        }
        // ReadSubLine lets only levels from 1 through, so level - 1 is not negative. What remains
        // are the parents of this line: after "BIRT" and "BIRT|DATE", a "1 DEAT" empties the list,
        // while another level 2 line keeps "BIRT".
        paths.resize(level - 1);
        paths.push_back(level == 1 ? tag : paths.back() + '|' + tag);

        const auto field = std::ranges::find_if(
            m_fields, [&](const CImportField &own) { return EqualNoCase(own.m_tag, paths.back()); });
        // The pointer into m_fields stays valid because OpenSource fills that vector and nothing
        // adds to it afterwards.
        if (field != m_fields.end())
            individual.texts.emplace_back(&*field, field->GetType().GetClass() == FieldClass::Date ? GetDate(value)
                                                                                                   : CString(value));
        else if (level == 1 && tag == "NAME")
            individual.name = GetName(*m_line);
        else if (level == 1 && tag == "SEX" && (value == "M" || value == "F"))
            individual.isMale = value == "M";
    }
    return TRUE;
}

BOOL CImportGedcomReader::Send(const CIndividual &individual, CImportTarget &target) {
    for (const auto &[field, text] : individual.texts)
        if (!target.DecodeImportField(m_register, *field, text))
            return FALSE;
    const CValueSender send(target, m_register);
    send.Text(field::Name, target.TakeLetters(individual.name));
    // Without a SEX line of M or F nothing is sent, rather than a guess.
    if (individual.isMale)
        send.Flag(field::Sex, *individual.isMale);
    const CPerson &person = m_persons[individual.id];
    // A parent whose identifier is not in m_persons is left out; find, unlike operator[], adds no
    // entry for it.
    for (const auto &[link, parent] : {std::pair(field::Father, person.father), {field::Mother, person.mother}})
        if (const auto found = m_persons.find(parent); found != m_persons.end())
            send.Linked(link).GivenText(field::Name, target.TakeLetters(found->second.name));
    return TRUE;
}
