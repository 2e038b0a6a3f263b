/*
 * Writes dogs, and on request their breeders and owners, as an XML file that first defines its
 * tables and then lists their records. Write marks the wanted records in the map of each table
 * before it opens the file, then goes through the tables twice, once for the definitions and once
 * for the data. Steps return FALSE on failure or cancellation and the && chains stop there, so
 * Write reaches Close only when everything before it has succeeded.
 */
#include "exchange/xml/xml_export.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "core/texts/xml_text.h"
#include "db/engine_host.h"
#include "db/record/record_ref.h"
#include "db/registers_document.h"
#include "exchange/xml/xml_format.h"
#include "fields/base/field_value_ptr.h"
#include "persist/text_form.h"

#include <algorithm>

namespace {

// ToText and FromText share this description, so the order of its items is the stored format. It
// needs a changeable object because reading fills the fields, which is why the const ToText works
// on a copy.
CTextForm GetTextForm(CExportOPSXSettings &settings) {
    return {{{"a", 4}},
            {CTextItem::Text(settings.m_path), CTextItem::Text(settings.m_description),
             CTextItem::Flag(settings.m_includeContacts), CTextItem::Flag(settings.m_includeUserFields)}};
}

// Attributes are written between single quotes, so an apostrophe in the text would end the value
// early.
CString EscapeAttribute(const CString &text) { return ReplaceChar(EscapeXmlText(text), '\'', "&#039;"); }

// The record that has the value of an entry; null when there is none.
CRecord *FindHolder(CRecord &record, const CExchangeField &entry) {
    // The link itself is tested first, since without it there is no linked record to fetch.
    if (record.IsFieldEmpty(entry.fieldId))
        return nullptr;
    if (!entry.linkedFieldId)
        return &record;
    CRecord &linked = record.GetRegister().LinkedRegister(entry.fieldId)->GetRecord(record.GetReference(entry.fieldId));
    return linked.IsFieldEmpty(entry.linkedFieldId) ? nullptr : &linked;
}

const char *GetBlankBefore(const CString &attributes) { return attributes.IsEmpty() ? "" : " "; }

} // namespace

CString CExportOPSXSettings::ToText() const {
    CExportOPSXSettings copy = *this;
    return GetTextForm(copy).ToText();
}

// All fields are reset together, so a text that fails part-way can't leave a mixture of old and
// new choices.
void CExportOPSXSettings::FromText(const CString &text) {
    if (!GetTextForm(*this).FromText(text))
        *this = {};
}

CXmlExport::CXmlExport(CRegistersDocument &document, const CExportOPSXSettings &settings, CProgress &progress)
    : m_document(document), m_settings(settings), m_progress(progress) {
    // The dogs must be first and the contacts last, as CollectRecords takes them by front and
    // back.
    m_tables.push_back({document.GetRegister(kAnimalRegister), "Dogs", kAnimalTable});
    if (settings.m_includeContacts)
        m_tables.push_back({document.GetRegister(kContactRegister), "Contacts", kContactTable});
}

BOOL CXmlExport::Write(std::span<const int> animals) {
    return CollectRecords(animals) && m_file.Open(m_settings.m_path) && WriteDocument() && m_file.Close();
}

BOOL CXmlExport::CollectRecords(std::span<const int> animals) {
    CTable &dogs = m_tables.front(), *const contacts = m_settings.m_includeContacts ? &m_tables.back() : nullptr;
    const int count = int(animals.size());
    m_progress.SetMessage("Preparing...");
    // For now all contacts are counted, as the most that could be written. With 100 dogs and 500
    // contacts, 30 of them linked, the range is 700 here; after the loop it becomes 230 and begins
    // at 100, for the dogs already looked at.
    m_progress.Start(0, 2 * count + (contacts ? contacts->reg.GetRecordCount() : 0));
    CFieldValuePtr link;
    for (int recordNo : animals) {
        dogs.records.SetUsed(recordNo);
        // Dogs can share a breeder or an owner, and one person can be both, so a contact that is
        // already marked is passed over.
        for (int linkField : {field::Breeder, field::Owner})
            if (contacts && link.Load(dogs.reg, recordNo, linkField) && link.HasValue() &&
                !contacts->records.IsUsed(link->GetNumber()))
                contacts->records.SetUsed(link->GetNumber());
        m_progress.Advance();
        if (m_progress.IsCancelled())
            return FALSE;
    }
    m_progress.Start(count, 2 * count + (contacts ? contacts->records.GetCount() : 0));
    return TRUE;
}

BOOL CXmlExport::WriteDocument() {
    CString root;
    root.Format("<opsg version='%d' source='%s' sourcever='2.07a' animal='dog' description='%s'>", kOpsxVersion,
                kOpsxSource, EscapeAttribute(m_settings.m_description).GetString());
    const auto writeTables = [this](BOOL (CXmlExport::*write)(const CTable &)) {
        // all_of stops at the first table that fails, so no later table is written after an error.
        return std::ranges::all_of(m_tables, [&](const CTable &table) { return (this->*write)(table); });
    };
    return WriteLine(R"(<?xml version="1.0" encoding="ISO-8859-15"?>)") && WriteStart(root) &&
           WriteStart("<definition>") && writeTables(&CXmlExport::WriteTableDefinition) && WriteEnd("</definition>") &&
           WriteStart("<data>") && writeTables(&CXmlExport::WriteTableData) && WriteEnd("</data>") &&
           WriteEnd("</opsg>");
}

BOOL CXmlExport::WriteTableDefinition(const CTable &table) {
    if (!WriteStart("<table name='" + CString(table.name) + "' tid='" + FormatIntText(table.id) + "'>"))
        return FALSE;
    CRecord &prototype = table.reg.GetPrototype();
    for (const CExchangeField &entry : prototype.DefaultFieldLists(m_settings.m_includeUserFields)) {
        if (entry.number <= 0)
            continue;
        // A linked entry takes its type from the field in the linked register, while its name
        // joins both labels, the link's in front.
        const CRegister &holder = entry.linkedFieldId ? *table.reg.LinkedRegister(entry.fieldId) : table.reg;
        CString name = table.reg.GetFieldFullLabel(entry.fieldId), type, attributes;
        if (entry.linkedFieldId)
            AppendWithSpace(name, holder.GetFieldFullLabel(entry.linkedFieldId));
        holder.GetPrototype().GetFieldXmlType(type, entry.GetValueFieldId(), attributes);
        if (!WriteLine("<field name='%s' fid='%d' type='%s'%s%s/>", EscapeAttribute(name).GetString(), entry.number,
                       type.GetString(), GetBlankBefore(attributes), attributes.GetString()))
            return FALSE;
    }
    return prototype.WriteXmlFieldDecls(*this) && WriteEnd("</table>");
}

BOOL CXmlExport::WriteTableData(const CTable &table) {
    m_progress.SetMessage("Emitting " + table.reg.Schema().m_plural + "...");
    if (!WriteStart("<t tid='" + FormatIntText(table.id) + "'>"))
        return FALSE;
    const std::vector<CExchangeField> fields =
        table.reg.GetPrototype().DefaultFieldLists(m_settings.m_includeUserFields);
    // The search begins with the number it is given, so the increment is needed to get past the
    // record just written.
    for (int recordNo = 0; (recordNo = table.records.FindNextUsed(recordNo)) != kNoRecord; ++recordNo) {
        if (!WriteRecord(table.reg.GetRecord(recordNo), fields))
            return FALSE;
        // Trimming waits until WriteRecord has finished with the record and those linked to it.
        m_document.TrimAllRegisters(FALSE);
        m_progress.Advance();
        if (m_progress.IsCancelled())
            return FALSE;
    }
    return WriteEnd("</t>");
}

// A group without a value leaves no trace.
BOOL CXmlExport::WriteRecord(CRecord &record, const std::vector<CExchangeField> &fields) {
    // The start tag waits for the first value. In a group of three entries where only the second
    // has a value, the first leaves the group pending, the second writes the tag and its value,
    // and the third writes the end tag. With no value at all, the group goes from pending straight
    // back to none.
    enum { NoGroup, GroupPending, GroupOpen } group = NoGroup;
    if (!WriteStart("<record>"))
        return FALSE;
    for (const CExchangeField &entry : fields) {
        if (entry.startsGroup)
            group = GroupPending;
        if (CRecord *holder = FindHolder(record, entry)) {
            // The comma sets the state and then tests the write, so later values of the same group
            // don't write the tag again.
            if (group == GroupPending && !(group = GroupOpen, WriteStart("<g>")))
                return FALSE;
            CString text, attributes;
            holder->GetFieldXmlValue(text, entry.GetValueFieldId(), attributes);
            if (!WriteLine("<f fid='%d'%s%s>%s</f>", entry.number, GetBlankBefore(attributes), attributes.GetString(),
                           text.GetString()))
                return FALSE;
        }
        // The state is reset whether or not the tag was written. Starts are handled before the
        // value and ends after it, so a single entry can be a whole group.
        if (entry.endsGroup && std::exchange(group, NoGroup) == GroupOpen && !WriteEnd("</g>"))
            return FALSE;
    }
    return record.WriteXmlFieldValues(*this) && WriteEnd("</record>");
}
