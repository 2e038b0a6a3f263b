/*
 * Converts values to the texts of a stored list and back. The writer collects items and encodes
 * them at the end; the reader decodes the list first, then hands out its items in order. A failure
 * in the reader sticks, so callers can read everything and ask IsGood once.
 */
#include "forms/storage/stored_items.h"

#include "core/texts/numbers.h"
#include "persist/list_text.h"

CString CItemWriter::GetText() const { return EncodeStringList(m_items); }
void CItemWriter::Number(int value, int, int) { Text(FormatIntText(value)); }
void CItemWriter::Unsigned(UINT value) { Text(FormatUIntText(value)); }
void CItemWriter::TriState(int state) { Text(TriStateName(state)); }
void CItemWriter::Colour(COLORREF colour) { Text(ColourToText(colour)); }

CItemReader::CItemReader(const CString &text, std::initializer_list<CVersion> versions) {
    // m_isGood is still false here, so an undecodable or empty text, like an unknown letter below,
    // makes the later reads fail.
    if (!DecodeStringList(text.View(), m_items) || m_items.IsEmpty())
        return;
    const int count = m_items.GetSize();
    for (const CVersion &version : versions)
        if (m_items[0] == CString(version.letter)) {
            m_version = version.letter;
            // The letter is counted too: with a count of 5, four values must follow it, or at
            // least four with orMore.
            m_isGood = version.orMore ? count >= version.count : count == version.count;
        }
}

const CString *CItemReader::Next() { return Require(CountLeft() > 0) ? &m_items[m_next++] : nullptr; }

void CItemReader::Text(CString &text) {
    if (const CString *item = Next())
        text = *item;
}

void CItemReader::Number(int &value, int least, int most) {
    // Parsed into a local, so that a number out of range leaves the variable as it was.
    int number = 0;
    Read([&](const CString &item) { return ParseIntText(item.View(), number); });
    if (Require(number >= least && number <= most))
        value = number;
}

void CItemReader::Unsigned(UINT &value) {
    Read([&](const CString &item) { return ParseUIntText(item.View(), value); });
}

void CItemReader::TriState(int &state) { Code(state, {TriStateName, ParseTriState}); }

void CItemReader::Code(int &value, const CItemCode &code) {
    Read([&](const CString &item) { return code.parse(item.View(), value); });
}

void CItemReader::Colour(COLORREF &colour) {
    Read([&](const CString &item) { return ParseColour(item.View(), colour); });
}

void CItemReader::Length(CDecimal &inches) {
    Read([&](const CString &item) { return inches.ParseMeasurement(item); });
    // Too long is no failure: 1200 inches are read as 1000.
    inches = LimitLength(inches);
}

void CItemReader::Percentage(CDecimal &value) {
    Read([&](const CString &item) { return value.SetText(item); });
}
