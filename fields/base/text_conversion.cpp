#include "fields/base/text_conversion.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"

BOOL CFieldTextConversion::Parse(const CString &text) {
    *this = {};
    CStringArray items;
    if (SplitText(text.View(), items, ";", kKeepEmptyItems, -1, '(', ')') == 0 || text.IsEmpty())
        return TRUE;
    int caseMode, joinLines = 0;
    if (!ParseIntText(items[0].View(), caseMode) || caseMode < kCaseUnchanged || caseMode > kCaseToggle)
        return FALSE;
    if (items.GetSize() > 1 && !ParseTriState(items[1].View(), joinLines))
        return FALSE;
    m_caseMode = caseMode;
    m_joinLines = joinLines;
    return TRUE;
}

void CFieldTextConversion::Apply(CString &text) const {
    if (m_caseMode != kCaseUnchanged)
        text = ConvertTextCase(text.View(), m_caseMode);
    if (!m_joinLines)
        return;
    CStringArray lines;
    SplitLines(text.View(), lines);
    for (CString &line : lines) {
        TrimString(line);
        if (line.View().ends_with(','))
            line = line.Left(line.GetLength() - 1);
    }
    text = JoinStringArray(lines, ", ");
}
