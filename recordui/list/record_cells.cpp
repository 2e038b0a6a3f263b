#include "recordui/list/record_cells.h"

#include "core/program/preferences.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/plain/currency_text.h"
#include "platform/data/base/checked_cast.h"
#include "ui/controls/lists/column_list_wnd.h"
#include "ui/framework/drawing/item_face.h"

#include <algorithm>

namespace {

struct CCellTarget {
    CRegister &reg;
    CColumnListWnd &list;
    CDC &dc;
    CListCell cell;
};

void DrawText(const CFieldValue &value, CCellTarget target) {
    CString text;
    value.FormatText(text, target.reg);
    target.list.DrawCellText(&target.dc, target.cell, text);
}

// Cells of the shared strip are stored in the second byte.
int FindImage(const CBooleanFieldValue &value, const CRegister &reg) {
    const auto &[whenFalse, whenTrue, whenUnset] = reg.Schema().GetField(value.m_fieldId).images;
    if (!value.HasValue())
        return whenUnset >> 8;
    return whenFalse < 0 || whenTrue < 0 ? -1 : (value.IsTrue() ? whenTrue : whenFalse) >> 8;
}

void DrawFlag(const CFieldValue &value, CCellTarget target) {
    const int image = FindImage(checked_cast<const CBooleanFieldValue &>(value), target.reg);
    if (image < 0)
        return DrawText(value, target);
    CItemFace face;
    face.SetImage(image);
    face.Draw(&target.dc, target.cell.rect, {}, 0, {}, target.cell.colours.text, target.cell.colours.background);
}

void DrawAmount(const CFieldValue &value, CCellTarget target) {
    const bool isNegative = checked_cast<const CCurrencyFieldValue &>(value).m_value.m_amount.Compare({}) < 0;
    const COLORREF colour = GetCurrencyColour(isNegative ? g_listCurrency.negative : g_listCurrency.positive);
    if (value.HasValue() && colour != kAutomaticColour)
        target.cell.colours.text = colour;
    DrawText(value, target);
}

// Every other type is drawn as its text.
constexpr struct CCellPainter {
    FieldClass type;
    void (*draw)(const CFieldValue &, CCellTarget);
} kCellPainters[] = {{FieldClass::Boolean, &DrawFlag}, {FieldClass::Currency, &DrawAmount}};

void DrawValue(const CFieldValue &value, CCellTarget target) {
    const auto painter = std::ranges::find(kCellPainters, value.GetClass(), &CCellPainter::type);
    (painter == std::end(kCellPainters) ? &DrawText : painter->draw)(value, target);
}

} // namespace

CString GetCellText(const CCustomColumn &column, CRegister &reg, int recordNo) {
    if (column.m_fieldId == 0)
        return EvaluateTemplateFunctions(
            reg.ExpandRecordTemplate(recordNo, column.m_string, {}, {}, CRegister::ForFunctions));
    CFieldValuePtr value;
    value.Load(reg, recordNo, column.m_fieldId);
    if (!value.HasValue())
        return {};
    CString text;
    if (value->GetClass() == FieldClass::Text)
        text = value->GetText();
    else if (value->GetClass() == FieldClass::Currency)
        text = checked_cast<const CCurrencyFieldValue &>(*value).m_value.Format(g_outputCurrency.positive,
                                                                                g_outputCurrency.negative);
    else
        value->FormatText(text, reg);
    return text;
}

void DrawRecordCell(const CCustomColumn &column, CRegister &reg, int recordNo, CColumnListWnd &list, CDC &dc,
                    const CListCell &cell) {
    if (!reg.IsUsed(recordNo))
        return;
    if (column.m_fieldId == 0)
        return list.DrawCellText(&dc, cell, GetCellText(column, reg, recordNo));
    CFieldValuePtr value;
    if (value.Load(reg, recordNo, column.m_fieldId))
        DrawValue(*value, {reg, list, dc, cell});
}
