/*
 * Gives new records their default values, and resolves paths that lead through links to a field of
 * another record. Paths are used up from the front: each link moves the register and record on,
 * and what remains names the field.
 */
#include "core/texts/compare.h"
#include "db/register.h"
#include "fields/base/field_value_ptr.h"

BOOL CRecordSchema::ApplyNewRecordDefaults(CRecord &record) const {
    BOOL hasChanged = FALSE;
    for (int fieldId : m_defaultedFields) {
        if (!record.IsFieldEmpty(fieldId))
            continue;
        const CField &field = m_fields[fieldId];
        // Whatever is not a text is set as a flag, TRUE unless kInitiallyFalse is given, so
        // m_defaultedFields may hold only these two sorts.
        if (field.group == FieldGroup::Text)
            record.SetText(fieldId, field.defaultText);
        else
            record.SetFlag(fieldId, !(field.flags & kInitiallyFalse));
        hasChanged = TRUE;
    }
    return hasChanged;
}

// Takes the code of a link off the path. ".." behind it keeps the record, so that "Father..Name" is its own name.
CRecordSchema::LinkStep CRecordSchema::FollowLink(CRegister *&reg, int &recordNo, std::string_view &path) {
    // The first code that fits wins; if one code begins another, the longer must come first.
    for (const auto &[code, fieldId] : reg->Schema().m_linkCodes) {
        const std::size_t length = code.GetLength();
        if (path.size() < length || !EqualNoCase(path.substr(0, length), code))
            continue;
        path.remove_prefix(length);
        if (path.starts_with("..")) {
            path.remove_prefix(2);
            return LinkStep::Followed;
        }
        // Without a record only the register moves on. The link is read before reg changes,
        // because recordNo still belongs to the old register.
        if (recordNo != kNoRecord) {
            CFieldValuePtr link;
            if (!reg->IsUsed(recordNo) || !link.Load(*reg, recordNo, fieldId)->HasValue())
                return LinkStep::LeadsNowhere;
            recordNo = link->GetNumber();
        }
        reg = reg->LinkedRegister(fieldId);
        return LinkStep::Followed;
    }
    return LinkStep::NoLink;
}

void CRecordSchema::GetFieldPathText(CString &out, CRegister &reg, int recordNo, std::string_view path,
                                     int flags) const {
    CRegister *target = &reg;
    LinkStep step = LinkStep::Followed;
    // Links that the schema does not know are offered to the record kind. A path used up by links
    // alone names no field and gives an empty text.
    while (step == LinkStep::Followed && !path.empty()) {
        step = FollowLink(target, recordNo, path);
        if (step == LinkStep::NoLink && target->GetPrototype().ResolveLinkPath(target, recordNo, path))
            step = recordNo == kNoRecord ? LinkStep::LeadsNowhere : LinkStep::Followed;
    }
    if (step == LinkStep::NoLink)
        out = target->EvaluateFieldReference(recordNo, path, flags);
    else
        out.Empty();
}

// Takes one link only. On FALSE, be it no link or an empty one, all three arguments are unchanged.
BOOL CRecordSchema::SplitLinkPrefix(CRegister *&reg, int &recordNo, CString &path) const {
    std::string_view rest = path;
    if (FollowLink(reg, recordNo, rest) != LinkStep::Followed)
        return FALSE;
    // rest points into path, so the copy is made before path is overwritten.
    path = CString(rest);
    return TRUE;
}
