/*
 * Turns the field declarations of a record kind into the tables by which records are stored,
 * searched and named. AddField files each field id under its flags, its storage group and its
 * code; AddOldVersion relies on those groups to rebuild earlier layouts. Finish then prepares the
 * lookups and the lists that need all fields at once. Afterwards the query methods read the tables
 * to classify fields, create their values and name their links.
 */
#include "db/schema/record_schema.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "db/schema/composite_fields.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/links/reference_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "fields/time/time_field_value.h"

#include <algorithm>

namespace {

// Lines count from 0, so these are the first and the fourth line of a declaration's text.
enum DeclarationLine { kLabelLine, kCodeLine = 3 };

// FALSE when the text has fewer lines.
BOOL GetLine(std::string_view text, int number, CString &line) {
    // Drops one line per round; what remains begins with the wanted line. The last line needs no
    // line break, and on FALSE the output is left as it was.
    for (; number > 0; --number) {
        const std::size_t end = text.find('\n');
        if (end == text.npos)
            return FALSE;
        text.remove_prefix(end + 1);
    }
    line = CString(text.substr(0, text.find('\n')));
    return TRUE;
}

// A field joins the list when it has the flag in "with" and none of those in "without".
struct CFlagList {
    DWORD with, without;
    CFieldIdArray CRecordSchema::*list;
};
// AddField fills these lists and Finish builds their lookups, so a new list by flag needs just a
// row here. A field with kMatchField and kProgramField, for example, enters m_matchFields and
// m_visibleMatchFields but not m_replaceableFields.
constexpr CFlagList kFlagLists[] = {
    {kHiddenField, 0, &CRecordSchema::m_hiddenFields},
    {kUserField, 0, &CRecordSchema::m_userFields},
    {kSortField, 0, &CRecordSchema::m_sortFields},
    {kSortField, kHiddenField, &CRecordSchema::m_visibleSortFields},
    {kMatchField, 0, &CRecordSchema::m_matchFields},
    {kMatchField, kHiddenField, &CRecordSchema::m_visibleMatchFields},
    {kMatchField, kHiddenField | kProgramField, &CRecordSchema::m_replaceableFields},
    {kColumnField, 0, &CRecordSchema::m_columnFields},
    {kRequiredField, 0, &CRecordSchema::m_requiredFields},
    {kUniqueField, 0, &CRecordSchema::m_uniqueFields},
    {kLinkedSortField, 0, &CRecordSchema::m_linkedSortFields},
    {kClearableField, 0, &CRecordSchema::m_clearableFields},
    {kCountField, 0, &CRecordSchema::m_countFields},
    {kPseudoField, kCountField, &CRecordSchema::m_pseudoFields},
};

} // namespace

// The order matters: it sets the slots of the values in a record and the positions within the
// groups.
void CRecordSchema::AddFields(std::span<const CFieldDeclaration> fields) {
    for (const CFieldDeclaration &field : fields)
        AddField(field);
}

// Must run once for each field, since a second call would enter the id in the lists again. The id
// must lie within m_fields; it is not checked.
void CRecordSchema::AddField(const CFieldDeclaration &declaration) {
    const int fieldId = declaration.fieldId;
    CField &field = m_fields[fieldId];
    field.group = declaration.group;
    field.flags = declaration.flags;
    field.link = declaration.link;
    field.choices = declaration.choices;
    std::copy(std::begin(declaration.images), std::end(declaration.images), field.images.begin());
    field.defaultText = declaration.defaultText ? *declaration.defaultText : CString();
    field.pictureCaption = declaration.pictureCaption;
    m_declarationTexts.SetAt(GetFieldInternalName(fieldId), declaration.text);

    // Comes before the test of the group, so that computed fields, which have no storage, still
    // get into the lists by flag.
    for (const CFlagList &row : kFlagLists)
        if (field.flags & row.with && !(field.flags & row.without))
            (this->*row.list).Add(fieldId);
    if (field.group == FieldGroup::None)
        return;

    // From here on the field has a stored value. Its position is the group's size before it is
    // added, so the third date field gets position 2.
    m_storedFields.Add(fieldId);
    CFieldIdArray &group = m_groups[int(field.group)];
    field.position = group.GetSize();
    group.Add(fieldId);
    if (field.group == FieldGroup::Text && !(field.flags & kUnindexedTextField))
        m_indexedTextFields.Add(fieldId);
    if (declaration.pictureCaption)
        m_pictureFields.Add(fieldId);

    // A declaration with fewer than four lines is stored like the others but gets no code and, if
    // it is a link, no role.
    CString label, code;
    if (!GetLine(declaration.text, kLabelLine, label) || !GetLine(declaration.text, kCodeLine, code))
        return;
    // Link fields go into m_linkCodes, hidden or not, with the code unexpanded. Other fields get a
    // template code unless they are hidden. If two fields claim one role, the later one holds it.
    if (field.link) {
        m_linkFields.Add(fieldId);
        m_roleFields[field.link->role] = fieldId;
        m_linkCodes.push_back({code, fieldId});
    } else if (!(field.flags & kHiddenField))
        AddFieldCode(label, code, (field.flags & kExposedField) != 0);
}

// Takes the group of each field from its present declaration, so the fields must be added first,
// and a field named by an old version must keep its group. Version 0 exists from the start: the
// first call describes version 1 and raises GetVersion from 1 to 2.
void CRecordSchema::AddOldVersion(std::span<const int> storedFields) {
    CGroups &groups = m_oldVersions.emplace_back();
    for (int fieldId : storedFields)
        groups[int(m_fields[fieldId].group)].Add(fieldId);
}

// The expanded code is the key in both m_codes and m_exposedCodes, which lets AddLinkedFieldCodes
// find the label again.
void CRecordSchema::AddFieldCode(const char *label, const char *code, BOOL exposed) {
    const CString name = ExpandTerms(code);
    m_codes.SetAt(name, ExpandTerms(label));
    if (exposed)
        m_exposedCodes.Add(name);
}

// Call it when the exposed codes of this kind are complete. The target may be this same schema,
// because the loop walks m_exposedCodes and changes just m_codes. For that reason too, the new
// codes are not exposed and do not pass on over a second link. The label prefix is expanded here,
// the code prefix is not.
void CRecordSchema::AddLinkedFieldCodes(CRecordSchema &target, const char *labelPrefix, const char *codePrefix) const {
    for (const CString &code : m_exposedCodes) {
        const CString *label = m_codes.Find(code);
        target.m_codes.SetAt(codePrefix + code, ExpandTerms(labelPrefix) + ", " + (label ? *label : CString()));
    }
}

void CRecordSchema::SetTitleTemplates(const char *title, const char *longTitle) {
    m_titleTemplate = ExpandTerms(title);
    // An empty long title makes GetLongTitleTemplate fall back on the short one.
    m_longTitleTemplate = longTitle ? ExpandTerms(longTitle) : CString();
}

// Run it once, after the last field: fields added later would miss the sorting and the defaults,
// and a second run would list the defaulted fields twice.
void CRecordSchema::Finish() {
    for (const CFlagList &row : kFlagLists)
        (this->*row.list).BuildLookup();
    for (CFieldIdArray *list :
         {&m_storedFields, &m_linkFields, &m_pictureFields, &m_indexedTextFields, &m_tokenStoreFields})
        list->BuildLookup();
    // With the longest first, a search from the front meets a code before any shorter one that
    // begins it. The sort is stable, so codes of equal length keep the order of declaration.
    std::stable_sort(m_linkCodes.begin(), m_linkCodes.end(),
                     [](const CLinkCode &a, const CLinkCode &b) { return a.code.GetLength() > b.code.GetLength(); });
    for (int fieldId : m_storedFields)
        if (!m_fields[fieldId].defaultText.IsEmpty() || m_fields[fieldId].flags & (kInitiallyFalse | kInitiallyTrue))
            m_defaultedFields.Add(fieldId);
}

FieldKind CRecordSchema::GetFieldKind(int fieldId) const {
    // The cast turns a negative id into a huge number, so one comparison rejects both ends of the
    // range.
    if (unsigned(fieldId) >= m_fields.size())
        return FieldKind::Unknown;
    const CField &field = m_fields[fieldId];
    if (field.group != FieldGroup::None)
        return FieldKind::Stored;
    // Tested before kPseudoField, so a field with both flags is a count, in line with the row for
    // m_pseudoFields.
    if (field.flags & kCountField)
        return FieldKind::Count;
    return field.flags & kPseudoField ? FieldKind::Pseudo : FieldKind::Unknown;
}

CString CRecordSchema::GetFieldIdText(int fieldId) { return FormatIntText(fieldId); }

std::unique_ptr<CFieldValue> CRecordSchema::CreateFieldValue(int fieldId) const {
    if (unsigned(fieldId) >= m_fields.size())
        return nullptr; // of a damaged file
    switch (m_fields[fieldId].group) {
    case FieldGroup::Boolean:
        return std::make_unique<CBooleanFieldValue>(fieldId);
    case FieldGroup::Text:
        return std::make_unique<CTextFieldValue>(fieldId);
    case FieldGroup::Date:
        return std::make_unique<CDateFieldValue>(fieldId);
    case FieldGroup::TimeOfDay:
        return std::make_unique<CTimeOfDayFieldValue>(fieldId);
    case FieldGroup::Currency:
        return std::make_unique<CCurrencyFieldValue>(fieldId);
    case FieldGroup::Reference:
        return std::make_unique<CReferenceFieldValue>(fieldId);
    case FieldGroup::Integer:
        return std::make_unique<CIntFieldValue>(fieldId);
    case FieldGroup::None:
        break;
    }
    // Just fields without a group get here. Pseudo fields receive a composite value, count fields
    // and unknown ones null, which callers must expect.
    return GetFieldKind(fieldId) == FieldKind::Pseudo ? CreateCompositeValue(fieldId) : nullptr;
}

// A role that no field holds has 0 in the table, so the answer is then that of field 0: empty as
// long as that field has no link.
CString CRecordSchema::GetRoleTerm(int role) const { return GetLinkFieldTerm(m_roleFields[role]); }

CString CRecordSchema::GetLinkFieldTerm(int fieldId) const {
    const CLinkDeclaration *const link = m_fields[fieldId].link;
    return link ? ExpandTerms(link->term) : CString();
}
