#include "recordui/list/record_cells.h"

#include "core/preferences.h"
#include "db/register.h"
#include "db/text/template_functions.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/plain/currency_text.h"
#include "ui/controls/lists/column_list_wnd.h"
#include "ui/framework/drawing/item_face.h"

namespace {

// Cells of the shared strip are stored in the second byte.
int FindImage(const CFieldValue &value, const CRegister &reg) {
    const auto &[whenFalse, whenTrue, whenUnset] = reg.Schema().GetField(value.m_fieldId).images;
    if (!value.HasValue())
        return whenUnset >> 8;
    return whenFalse < 0 || whenTrue < 0
               ? -1
               : (static_cast<const CBooleanFieldValue &>(value).IsTrue() ? whenTrue : whenFalse) >> 8;
}

COLORREF GetAmountColour(const CCurrencyFieldValue &value, COLORREF otherwise) {
    const bool isNegative = value.m_value.m_amount.Compare({}) < 0;
    return value.HasValue() ? GetCurrencyColour(isNegative ? g_listCurrency.negative : g_listCurrency.positive)
                            : otherwise;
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
        text = static_cast<const CCurrencyFieldValue &>(*value).m_value.Format(g_outputCurrency.positive,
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
        value->DrawCell(reg, list, dc, cell);
}

void CFieldValue::DrawCell(CFieldRegister &reg, CColumnListWnd &list, CDC &dc, const CListCell &cell) const {
    CListCell own = cell;
    if (GetClass() == FieldClass::Boolean) {
        if (const int image = FindImage(*this, static_cast<CRegister &>(reg)); image >= 0) {
            CItemFace face;
            face.SetImage(image);
            return face.Draw(&dc, cell.rect, {}, 0, {}, cell.colours.text, cell.colours.background);
        }
    } else if (GetClass() == FieldClass::Currency) {
        const COLORREF colour = GetAmountColour(static_cast<const CCurrencyFieldValue &>(*this), cell.colours.text);
        if (colour != kAutomaticColour)
            own.colours.text = colour;
    }
    CString text;
    FormatText(text, reg);
    list.DrawCellText(&dc, own, text);
}
