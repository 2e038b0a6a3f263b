// The text of a record:
//
//   <Name>            a field, or what the kind computes from the record; "!" and the name when there is no such thing
//   <FatherName>      the same of a linked record; <Father..Name> is the record's own
//   <Name,option>     in each option ( and ) stand for < and >; commas inside them do not count
//   <Name,name>       what the field is called
//   <Name,cnv=1;t>    converted (fields/base/text_conversion.h)
//   <^Name>, <$Code>  the caller's text in place of "^"; a code of the document
//   <@Name>           where no record is given: of the prototype
//   \<                a plain <

#include "core/texts/compare.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "db/registers_document.h"
#include "db/text/template_functions.h"
#include "fields/base/field_value_ptr.h"
#include "fields/base/text_conversion.h"

namespace {

// Limits how deep references may stand in each other, and so the recursion that expands them;
// deeper text gives an empty result.
constexpr int kMostNesting = 100;

std::string_view TrimView(std::string_view text) {
    constexpr std::string_view kSpace = " \t\n\v\f\r";
    const std::size_t first = text.find_first_not_of(kSpace);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(kSpace) - first + 1);
}

// Turns each run of white space into one space and parentheses into angle brackets: "a", space,
// tab, "(b)" becomes "a <b>".
CString NormaliseOption(const CString &text) {
    std::string option;
    for (char character : text.View()) {
        if (std::string_view("\t\n\v\f\r").find(character) != std::string_view::npos)
            character = ' ';
        if (character != ' ' || !option.ends_with(' '))
            option += character == '(' ? '<' : character == ')' ? '>' : character;
    }
    return CString(std::move(option));
}

// "Name,option,cnv=1"
struct CReference {
    // A view into the text given to the constructor, which must outlive this object.
    std::string_view name;
    CStringArray options;
    CFieldTextConversion conversion;

    // For "Name, cnv=1" the name is "Name", the conversion is parsed from "1" and no option is
    // left. Commas inside parentheses do not split.
    explicit CReference(std::string_view text) : name(TrimView(text.substr(0, text.find(',')))) {
        if (text.find(',') == text.npos)
            return;
        SplitText(text.substr(text.find(',') + 1), options, ",", kKeepEmptyItems | kTrimItems, -1, '(', ')');
        for (CString &option : options)
            option = NormaliseOption(option);
        // The first "cnv=" is taken out, so that formatting sees the other options alone. The loop
        // has to stop there because the removal shifts the indexes.
        for (int i = 0; i < options.GetSize(); ++i)
            if (options[i].Left(4).CompareNoCase("cnv=") == 0) {
                conversion.Parse(options[i].Mid(4));
                options.RemoveAt(i);
                break;
            }
    }
};

} // namespace

// Templates.

CString CRegister::ExpandRecordTemplate(int recordNo, const CString &text, const CString &prefix,
                                        const CString &caretText, int flags) {
    // This also ends the recursion below, once a reference holds no further reference.
    if (text.Find('<') < 0)
        return text;
    if (prefix.Find('<') >= 0 || caretText.Find('<') >= 0)
        return {}; // each reference would hold itself again
    // Characters outside a reference go to out, those inside to reference. "<A<B>>" collects
    // "A<B>" up to the outer ">"; the recursive call then replaces "<B>", and the result is looked
    // up as one path.
    std::string out, reference;
    int depth = 0;
    for (int i = 0; i < text.GetLength(); ++i) {
        const char character = text[i];
        std::string &target = depth > 0 ? reference : out;
        // The backslash has already been copied, so it is overwritten: "a\<b" gives "a<b", and the
        // depth stays as it is.
        if (character == '<' && i > 0 && text[i - 1] == '\\' && !target.empty()) {
            target.back() = '<';
        } else if (character == '<' && depth == 0) {
            // The reference starts with the text that stands in for its first sign, and i skips
            // that sign. With "Father" as caretText, "<^Name>" collects "FatherName".
            const char next = i + 1 < text.GetLength() ? text[i + 1] : '\0';
            reference = next == '^' ? caretText.View() : next == '$' ? "$" : prefix.View();
            i += next == '^' || next == '$';
            depth = 1;
        } else if (character == '>' && depth == 1) {
            depth = 0;
            // "<>" without a prefix yields nothing.
            if (reference.empty())
                continue;
            CString value;
            // Inner references are expanded without ForFunctions, because their values become part
            // of a path. The finished outer value alone goes through ProtectValue.
            const int valueFlags = flags & ~ForFunctions;
            const CString path = ExpandRecordTemplate(recordNo, CString(reference), prefix, caretText, valueFlags);
            m_schema.GetFieldPathText(value, *this, recordNo, path, valueFlags);
            if (flags & ForFunctions)
                ProtectValue(value);
            out += value.View();
        } else {
            // Inside a reference "<" adds one and ">" takes one away; outside, a ">" is ordinary
            // text.
            depth += depth > 0 ? (character == '<') - (character == '>') : 0;
            if (depth > kMostNesting)
                return {};
            target += character;
        }
    }
    // A reference that is never closed is dropped: "Hi <Name" gives "Hi ".
    return CString(std::move(out));
}

// Tries document codes first, then fields, then RecordID and last the attributes that the
// prototype computes. A field that exists but has no value gives empty text and is not looked for
// further on.
CString CRegister::EvaluateFieldReference(int recordNo, std::string_view text, int flags) {
    const CReference reference(text);
    std::string_view name = reference.name;
    CString out;
    if (name.starts_with('$')) {
        m_document.ResolveFieldCode(out, CString(name.substr(1)), reference.options, flags);
        return out;
    }
    const bool isRecord = IsUsed(recordNo);
    // "@" selects the prototype when there is no record number. With a number it is merely
    // removed, and the record supplies the value.
    const bool isSample = name.size() > 1 && name[0] == '@' && recordNo == kNoRecord;
    if (name.size() > 1 && name[0] == '@')
        name.remove_prefix(1);
    if (name.empty())
        return {};

    if (const int fieldId = FindFieldByCode(name); fieldId != field::None) {
        CFieldValuePtr value;
        // Here value stays empty, so the label is not formatted as a field value; the conversion
        // at the end still applies to it.
        if (!reference.options.IsEmpty() && reference.options[0].CompareNoCase("name") == 0)
            out = GetFieldLabel(fieldId);
        else if (isRecord)
            value.Load(*this, recordNo, fieldId);
        else if (isSample)
            value.Borrow(&m_prototype->GetFieldValue(fieldId));
        if (value.HasValue())
            value->FormatWithOptions(out, *this, reference.options, flags);
    } else if (EqualNoCase(name, "RecordID")) {
        out = FormatIntText(recordNo);
    } else if (isRecord || isSample) {
        m_prototype->UserAttributeText(out, recordNo, CString(name), reference.options, flags);
    }
    reference.conversion.Apply(out);
    return out;
}

void CRegister::GetRecordTitle(CString &out, int recordNo) {
    // The fields are filled in first and the functions evaluated on the result, which is why
    // ForFunctions has each value protected.
    out = EvaluateTemplateFunctions(ExpandRecordTemplate(recordNo, m_schema.GetTitleTemplate(), {}, {}, ForFunctions));
}

CString CRegister::GetRecordLongTitle(int recordNo) {
    return EvaluateTemplateFunctions(
        ExpandRecordTemplate(recordNo, m_schema.GetLongTitleTemplate(), {}, {}, ForFunctions));
}

CString CRegister::GetTemplateText(const CString &name) const { return m_templates.GetFullText(name); }

// Fields.

CString CRegister::GetFieldNameForm(int fieldId, const char *form) const {
    // The inner pass resolves the terms in parentheses, with the field's internal name as
    // argument; the outer pass expands what that produced.
    return ExpandTerms(ExpandTerms(form, {.first = &m_labelMap,
                                          .second = &m_schema.m_declarationTexts,
                                          .open = '(',
                                          .close = ')',
                                          .arguments = {GetFieldInternalName(fieldId)}}));
}

int CRegister::GetFieldColumnWidth(int fieldId) const {
    int width = 0;
    ParseIntText(GetFieldNameForm(fieldId, "(@,4)"), width);
    return width;
}

int CRegister::FindFieldByCode(std::string_view code) const {
    // The map is searched in capitals, so its keys must be in capitals too; callers may use either
    // case.
    CString name(code);
    name.MakeUpper();
    const auto found = m_fieldCodes.find(name.GetString());
    return found == m_fieldCodes.end() ? int(field::None) : found->second;
}

// One field gives "A field", two "A and B fields", three "A, B and C fields".
CString CRegister::DescribeFieldList(const CFieldIdArray &fields) const {
    CString text;
    for (int i = 0; i < fields.GetSize(); ++i) {
        if (i > 0)
            text += i + 1 < fields.GetSize() ? ", " : " and ";
        text += GetFieldLabel(fields[i]);
    }
    return text + (fields.GetSize() > 1 ? " fields" : " field");
}
