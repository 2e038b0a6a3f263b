// A packed record:
//
//   BYTE kind of record | BYTE version | BYTE 1 | the groups of that version (FieldGroup), each from a byte boundary on
//
//   boolean     2 bits a field: 0 no value, 1 false, 2 true
//   reference   1 bit a field, behind a 1 the record number in 20 bits
//   the others  1 bit a field, then an entry for each 1:
//     text         text_codec.cpp
//     date         WORD year | BYTE day | BYTE month; nothing follows year 0, which is no value
//     time of day  WORD minutes + 1; 0 is no value
//     currency     BYTE 1 | DWORD money; BYTE 0 is no value
//     integer      BYTE: bit 7 negative, bits 5-6 form, bits 0-4 the lowest of the number
//                  form 0: nothing follows | 1: no value | 2: BYTE, the bits above | 3: DWORD, the whole number
//
// Bits are filled from the highest one down. A record of version 0 has no values and ends behind that byte.

#include "db/record/packed_record.h"

#include "db/register.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"
#include "fields/links/reference_field_value.h"
#include "fields/money/currency_field_value.h"
#include "fields/number/int_field_value.h"
#include "fields/text/text_field_value.h"
#include "fields/time/time_field_value.h"

#include <bit>
#include <cstring>

namespace {

// Third byte of the head from version 1 on; TakeHead refuses any other value there.
constexpr BYTE kHasIntegers = 1;
// Writer and reader share this width. It holds numbers up to 1048575 and stays below the 25 bits
// that CBitReader can deliver at once.
constexpr int kRecordNoBits = 20;

enum IntegerForm : BYTE { kShortInteger = 0, kNoInteger = 0x20, kTwoByteInteger = 0x40, kLongInteger = 0x60 };
constexpr BYTE kNegative = 0x80, kFormMask = 0x60, kLowBits = 0x1F;

// Of a group, one bit a field from the highest down.
using FieldSet = std::uint64_t;
// Position 0 is bit 63 and position 2 is bit 61, so that std::countl_zero turns the highest bit
// back into its position. Positions run from 0 to 63, which limits a group with a field set to 64
// fields.
constexpr FieldSet FieldBit(int position) { return FieldSet(1) << 63 >> position; }

using Bytes = std::span<const BYTE>;

// Copies the bytes because an entry may begin at any address, aligned or not. The length isn't
// tested here: the caller must know that offset + sizeof number bytes are there.
template <class Number> Number Get(Bytes packed, int offset = 0) {
    Number number;
    std::memcpy(&number, packed.data() + offset, sizeof number);
    return number;
}
template <class Number> void Put(CFlexBuffer &packed, Number number) { packed.Append(&number, sizeof number); }

class CBitWriter {
public:
    explicit CBitWriter(CFlexBuffer &packed) : m_packed(packed) {}
    // Fills the last byte up with zeros, so that what follows starts on a byte boundary. Three
    // bits written get five more; after a full byte, or with nothing written, no byte is added.
    ~CBitWriter() {
        if (m_count > 0)
            Write(0, 8 - m_count);
    }
    void Write(DWORD value, int count) {
        // The value must fit into count bits, or it would spoil the bits written before it. Bits
        // already sent out stay in the upper part of m_bits and do no harm, since the cast to BYTE
        // cuts them off.
        m_bits = m_bits << count | value;
        // Whole bytes leave at once and at most 7 bits wait. A present link writes 1 + 20 bits:
        // from an empty state two bytes go out and 5 bits remain.
        for (m_count += count; m_count >= 8;)
            m_packed.Append(BYTE(m_bits >> (m_count -= 8)));
    }

private:
    CFlexBuffer &m_packed;
    std::uint64_t m_bits = 0;
    int m_count = 0;
};

class CBitReader {
public:
    explicit CBitReader(Bytes packed) : m_packed(packed) {}
    // At most 25 bits; FALSE when there are fewer.
    BOOL Read(int count, DWORD &value) {
        const std::size_t first = m_position / 8, end = m_position + count;
        if (end > m_packed.size() * 8)
            return FALSE;
        // Takes a window of four bytes from the byte that holds the position, with zeros for bytes
        // beyond the end. Up to 7 bits in front are already used, which leaves the 25 that one
        // call may ask for. At position 1 with a count of 20, the window is shifted left by 1 and
        // then right by 12.
        DWORD bits = 0;
        for (std::size_t i = first; i < first + 4; ++i)
            bits = bits << 8 | (i < m_packed.size() ? m_packed[i] : 0);
        value = bits << m_position % 8 >> (32 - count);
        m_position = end;
        return TRUE;
    }
    // A byte that has been begun counts as used, to match the padding of the writer: 21 bits are 3
    // bytes.
    std::size_t GetUsedBytes() const { return (m_position + 7) / 8; }

private:
    Bytes m_packed;
    std::size_t m_position = 0;
};

// --- Entries

void PackEntry(CRegister &reg, const CFieldValue &value, FieldGroup group, CFlexBuffer &packed) {
    switch (group) {
    case FieldGroup::Text:
        return static_cast<const CTextFieldValue &>(value).Pack(reg, packed);
    case FieldGroup::Date: {
        const CDate &date = static_cast<const CDateFieldValue &>(value).m_value;
        Put(packed, WORD(date.m_year));
        packed.Append(BYTE(date.m_day));
        return packed.Append(BYTE(date.m_month));
    }
    case FieldGroup::TimeOfDay:
        // The shift by one keeps midnight apart from no value: minute 0 is stored as 1.
        return Put(packed, WORD(value.GetNumber() + 1));
    case FieldGroup::Currency:
        packed.Append(BYTE(1));
        return Put(packed, static_cast<const CCurrencyFieldValue &>(value).m_value.m_amount.GetWord());
    default:
        break;
    }
    // Sign and size are stored apart. 100 is too large for 5 bits, so it becomes the bytes 0x44
    // and 0x03: the low bits 4, then 100 >> 5. For -100 the first byte is 0xC4.
    const DWORD size = std::abs(value.GetNumber());
    const BYTE sign = value.GetNumber() < 0 ? kNegative : 0;
    if (size <= kLowBits)
        return packed.Append(BYTE(sign | kShortInteger | size));
    // The two-byte form has 5 + 8 bits, so 8191 is the largest size that it can hold.
    if (size < 0x2000) {
        packed.Append(BYTE(sign | kTwoByteInteger | (size & kLowBits)));
        return packed.Append(BYTE(size >> 5));
    }
    packed.Append(BYTE(sign | kLongInteger));
    Put(packed, size);
}

// The size of the entry in front; 0 when it is cut short.
int GetEntrySize(CRegister &reg, int fieldId, FieldGroup group, Bytes packed) {
    if (group == FieldGroup::Text)
        return CTextFieldValue::Skip(reg, packed.data(), int(packed.size()), fieldId);
    static constexpr int kIntegerSizes[] = {1, 1, 2, 5};
    // The size depends on the first bytes, which may be missing. Then a size larger than what is
    // left is chosen, and the comparison at the end turns it into 0. A single byte of a date, for
    // example, gives 4 > 1.
    const bool hasWord = packed.size() >= 2, hasByte = !packed.empty();
    const int size = group == FieldGroup::Date        ? hasWord && Get<WORD>(packed) == 0 ? 2 : 4
                     : group == FieldGroup::TimeOfDay ? 2
                     : group == FieldGroup::Currency  ? hasByte && packed[0] == 0 ? 1 : 5
                                                      : kIntegerSizes[hasByte ? (packed[0] & kFormMask) >> 5 : 0];
    return size <= int(packed.size()) ? size : 0;
}

CDate ReadDate(Bytes packed) {
    const int year = Get<WORD>(packed);
    // An entry with year 0 has just two bytes, so day and month may be read only behind this test.
    return year == 0 ? CDate() : MakeStoredDate(year, packed[3], packed[2]);
}

int ReadInteger(Bytes packed) {
    DWORD size = packed[0] & kLowBits;
    switch (packed[0] & kFormMask) {
    case kNoInteger:
        return CFieldValue::kNoNumber;
    case kTwoByteInteger:
        // Puts the two parts together again: 0x44 and 0x03 give 4 | 3 << 5, which is 100.
        size |= packed[1] << 5;
        break;
    case kLongInteger:
        // Any DWORD can stand in the data; the limit keeps larger ones from going into the
        // conversion to int below.
        size = std::min<DWORD>(Get<DWORD>(packed, 1), CFieldValue::kNoNumber);
    }
    return packed[0] & kNegative ? -int(size) : int(size);
}

// FALSE when no value looks like this. Without a value to fill, only tests.
BOOL ReadEntry(CRegister &reg, int fieldId, FieldGroup group, Bytes packed, CFieldValue *value) {
    switch (group) {
    case FieldGroup::Text:
        if (value)
            return static_cast<CTextFieldValue *>(value)->Unpack(reg, packed.data(), int(packed.size())) > 0;
        // With a token store the tokens themselves are tested. Other text passes, because its
        // caller has already found the length of the entry with GetEntrySize.
        if (const CTokenStore *store = reg.TokenStore(fieldId))
            return CTokenCodedText::Unpack(packed.data(), int(packed.size()), *store, nullptr) > 0;
        return TRUE;
    case FieldGroup::Date:
        if (value)
            static_cast<CDateFieldValue *>(value)->SetDate(ReadDate(packed));
        return TRUE;
    case FieldGroup::TimeOfDay: {
        const CTimeOfDay time(Get<WORD>(packed) - 1);
        if (value)
            static_cast<CTimeOfDayFieldValue *>(value)->SetTime(time);
        // Accepts a time of day or the mark for none and refuses other numbers. The value has been
        // set by then, so after FALSE its content must not be used.
        return time.IsSet() || time.m_minutes == CTimeOfDay::kNotSet;
    }
    case FieldGroup::Currency:
        if (value)
            static_cast<CCurrencyFieldValue *>(value)->SetCurrency(
                packed[0] == 0 ? CCurrency() : CCurrency(CMoney::FromWord(Get<DWORD>(packed, 1))));
        return TRUE;
    default:
        if (value)
            static_cast<CIntFieldValue *>(value)->SetNumber(ReadInteger(packed));
        return TRUE;
    }
}

// --- Groups. Each function that takes "rest" moves it behind what it has read; FALSE: the data is damaged.

BOOL TakeHead(const CRecordSchema &schema, Bytes &rest, BYTE &version) {
    // The record must be of the kind that this schema packs, and its version not newer than the
    // schema. An older version is accepted, and its groups are then looked up by that version.
    if (rest.size() < 2 || rest[0] != schema.m_packedType || rest[1] > schema.GetVersion())
        return FALSE;
    version = rest[1];
    if (version > 0 && (rest.size() < 3 || rest[2] != kHasIntegers))
        return FALSE;
    // The head has two bytes in version 0 and three in later ones.
    rest = rest.subspan(version > 0 ? 3 : 2);
    return TRUE;
}

BOOL TakeFieldSet(int fieldCount, Bytes &rest, FieldSet &present) {
    // fieldCount must be from 1 to 64: with 0 the padding mask would shift by a negative count.
    // Callers leave empty groups out before they come here.
    const std::size_t size = (fieldCount + 7) / 8;
    if (rest.size() < size)
        return FALSE;
    present = 0;
    // The first byte goes to bits 56-63, the next to bits 48-55, so the order of the bits in the
    // data is kept in the number.
    for (std::size_t i = 0; i < size; ++i)
        present |= FieldSet(rest[i]) << (56 - 8 * i);
    // Clears the bits behind the last field. With 3 fields only bits 63, 62 and 61 stay; a stray
    // padding bit would otherwise lead to a position outside the field list.
    present &= ~(FieldBit(fieldCount - 1) - 1); // padding
    rest = rest.subspan(size);
    return TRUE;
}

// The use gets the field and its entry.
template <class Use>
BOOL TakeEntries(CRegister &reg, FieldGroup group, const CFieldIdArray &fields, FieldSet present, Bytes &rest,
                 Use use) {
    while (present != 0) {
        // The highest bit is the first field, so entries are met in the order in which PackRecord
        // wrote them. The use sees exactly the bytes of its own entry.
        const int position = std::countl_zero(present);
        present &= ~FieldBit(position);
        const int size = GetEntrySize(reg, fields[position], group, rest);
        if (size == 0 || !use(fields[position], rest.first(size)))
            return FALSE;
        rest = rest.subspan(size);
    }
    return TRUE;
}

BOOL SkipEntries(CRegister &reg, FieldGroup group, const CFieldIdArray &fields, FieldSet present, Bytes &rest) {
    return TakeEntries(reg, group, fields, present, rest, [](int, Bytes) { return true; });
}

std::size_t GetFlagsSize(int fieldCount) { return (2 * fieldCount + 7) / 8; }
// Four fields share a byte, the first in its highest bits. Position 5 is in byte 1, shifted right
// by 4.
int GetFlagCode(Bytes flags, int position) { return flags[position / 4] >> (6 - 2 * (position % 4)) & 3; }

// The use gets the place of the field in the group and the record number; reading ends when it returns false.
template <class Use> BOOL TakeLinks(int fieldCount, Bytes &rest, Use use) {
    CBitReader reader(rest);
    for (int position = 0; position < fieldCount; ++position) {
        DWORD isPresent, recordNo = kNoRecord;
        // The number is read only behind a 1 bit; otherwise recordNo keeps kNoRecord, and the use
        // is called for the empty field as well.
        if (!reader.Read(1, isPresent) || (isPresent && !reader.Read(kRecordNoBits, recordNo)))
            return FALSE;
        // Stopping early leaves rest where it was, so a caller that does so can't go on to the
        // next group.
        if (!use(position, int(recordNo)))
            return TRUE;
    }
    rest = rest.subspan(reader.GetUsedBytes());
    return TRUE;
}

BOOL SkipGroup(CRegister &reg, FieldGroup group, const CFieldIdArray &fields, Bytes &rest) {
    const int fieldCount = fields.GetSize();
    // An empty group has no bytes at all, just as CBitWriter adds none for it.
    if (fieldCount == 0)
        return TRUE;
    if (group == FieldGroup::Reference)
        return TakeLinks(fieldCount, rest, [](int, int) { return true; });
    if (group == FieldGroup::Boolean) {
        const std::size_t size = GetFlagsSize(fieldCount);
        if (rest.size() < size)
            return FALSE;
        rest = rest.subspan(size);
        return TRUE;
    }
    FieldSet present;
    return TakeFieldSet(fieldCount, rest, present) && SkipEntries(reg, group, fields, present, rest);
}

// One after the other, all fields that have a value. The setters are told field and content.
template <class SetFlag, class SetLink, class UseEntry>
BOOL WalkRecord(CRegister &reg, Bytes packed, SetFlag setFlag, SetLink setLink, UseEntry useEntry) {
    const CRecordSchema &schema = reg.Schema();
    BYTE version;
    if (!TakeHead(schema, packed, version))
        return FALSE;
    for (int i = 0; i < kFieldGroups; ++i) {
        const auto group = FieldGroup(i);
        const CFieldIdArray &fields = schema.GetGroup(group, version);
        if (fields.IsEmpty())
            continue;
        if (group == FieldGroup::Boolean) {
            // Keeps the start of the flags, since SkipGroup moves packed behind them. The codes
            // are read only after it has found that all their bytes are there.
            const Bytes flags = packed;
            if (!SkipGroup(reg, group, fields, packed))
                return FALSE;
            // Code 0, and 3 as well, counts as no value, and the setter isn't called.
            for (int position = 0; position < fields.GetSize(); ++position)
                if (const int code = GetFlagCode(flags, position); code == 1 || code == 2)
                    setFlag(fields[position], code == 2);
        } else if (group == FieldGroup::Reference) {
            const auto use = [&](int position, int recordNo) {
                if (recordNo != kNoRecord)
                    setLink(fields[position], recordNo);
                return true;
            };
            if (!TakeLinks(fields.GetSize(), packed, use))
                return FALSE;
        } else {
            FieldSet present;
            const auto use = [&](int fieldId, Bytes entry) { return useEntry(fieldId, group, entry); };
            if (!TakeFieldSet(fields.GetSize(), packed, present) ||
                !TakeEntries(reg, group, fields, present, packed, use))
                return FALSE;
        }
    }
    // The groups must use up the data exactly; bytes left over count as damage. By then the
    // setters have already been called, so after FALSE whatever they filled may be incomplete.
    return packed.empty();
}

} // namespace

void PackRecord(const CRecord &record, CFlexBuffer &packed) {
    const CRecordSchema &schema = record.GetSchema();
    packed.Append(schema.m_packedType);
    packed.Append(BYTE(schema.GetVersion()));
    packed.Append(kHasIntegers);
    for (int i = 0; i < kFieldGroups; ++i) {
        const auto group = FieldGroup(i);
        const CFieldIdArray &fields = schema.GetGroup(group);
        {
            // The writer has to be destroyed before the entries are appended, because its
            // destructor writes the last, padded byte. Without the inner block that byte would
            // come behind the entries.
            CBitWriter bits(packed);
            for (int fieldId : fields) {
                const CFieldValue *value = record.FindFieldValue(fieldId);
                const bool hasValue = value && value->HasValue();
                if (group == FieldGroup::Boolean)
                    bits.Write(!hasValue ? 0 : static_cast<const CBooleanFieldValue *>(value)->m_value ? 2 : 1, 2);
                else
                    bits.Write(hasValue, 1);
                if (group == FieldGroup::Reference && hasValue)
                    bits.Write(value->GetNumber(), kRecordNoBits);
            }
        }
        if (group == FieldGroup::Boolean || group == FieldGroup::Reference)
            continue;
        // This test must be the same as the one for the bits above: an entry without its bit, or a
        // bit without its entry, would shift all that follows for the reader.
        for (int fieldId : fields)
            if (const CFieldValue *value = record.FindFieldValue(fieldId); value && value->HasValue())
                PackEntry(record.GetRegister(), *value, group, packed);
    }
}

BOOL UnpackRecord(CRecord &record, Bytes packed) {
    CRegister &reg = record.GetRegister();
    // Only fields with a stored value are set. The record isn't cleared first, so other fields
    // keep what they held.
    return WalkRecord(
        reg, packed, [&](int fieldId, bool flag) { record.SetFlag(fieldId, flag); },
        [&](int fieldId, int recordNo) { record.SetReference(fieldId, recordNo); },
        [&](int fieldId, FieldGroup group, Bytes entry) {
            return ReadEntry(reg, fieldId, group, entry, &record.GetFieldValue(fieldId));
        });
}

BOOL CheckPackedRecord(CRegister &reg, Bytes packed, CPackedLinks &links) {
    // Links are filed under the role of their field, and roles without a link keep kNoRecord.
    // Entries are tested without being stored, so no CRecord is needed.
    links.fill(kNoRecord);
    return WalkRecord(
        reg, packed, [](int, bool) {},
        [&](int fieldId, int recordNo) { links[reg.Schema().GetField(fieldId).link->role] = recordNo; },
        [&](int fieldId, FieldGroup group, Bytes entry) { return ReadEntry(reg, fieldId, group, entry, nullptr); });
}

BOOL ExtractField(CRegister &reg, Bytes packed, int fieldId, CFieldValue &value) {
    // Set first, so that TRUE with no value can stand for an empty field and for one that the
    // version of the record doesn't have.
    value.m_noValue = TRUE;
    const CRecordSchema &schema = reg.Schema();
    const FieldGroup group = schema.GetField(fieldId).group;
    BYTE version;
    if (!TakeHead(schema, packed, version))
        return FALSE;
    const CFieldIdArray &fields = schema.GetGroup(group, version);
    const bool isCurrent = version == schema.GetVersion();
    // In the current version the schema knows the position; for an older one the list of that time
    // is searched.
    const int wanted = isCurrent ? schema.GetField(fieldId).position : fields.IndexOf(fieldId);
    if (wanted < 0)
        return TRUE;
    // Sizes of groups depend on their content, so those in front must be walked through. What
    // stands behind the wanted field isn't looked at, and damage there goes unnoticed.
    for (int i = 0; i < int(group); ++i)
        if (!SkipGroup(reg, FieldGroup(i), schema.GetGroup(FieldGroup(i), version), packed))
            return FALSE;

    const int count = fields.GetSize();
    if (group == FieldGroup::Boolean) {
        if (packed.size() < GetFlagsSize(count))
            return FALSE;
        if (const int code = GetFlagCode(packed, wanted); code == 1 || code == 2)
            static_cast<CBooleanFieldValue &>(value).SetFlag(code == 2);
        return TRUE;
    }
    if (group == FieldGroup::Reference)
        return TakeLinks(count, packed, [&](int position, int recordNo) {
            if (position == wanted && recordNo != kNoRecord)
                static_cast<CReferenceFieldValue &>(value).SetRecordNo(recordNo);
            // Ends the reading once the wanted place has been seen.
            return position < wanted;
        });

    FieldSet present;
    if (!TakeFieldSet(count, packed, present))
        return FALSE;
    if (!(present & FieldBit(wanted)))
        return TRUE;
    // Keeps the bits above the wanted one, which are the fields before it. For place 2 that leaves
    // bits 63 and 62, and packed then begins at the wanted entry.
    if (!SkipEntries(reg, group, fields, present & ~(FieldBit(wanted) | (FieldBit(wanted) - 1)), packed))
        return FALSE;
    if (group == FieldGroup::Text) // finds its end itself
        return static_cast<CTextFieldValue &>(value).Unpack(reg, packed.data(), int(packed.size())) > 0;
    const int size = GetEntrySize(reg, fieldId, group, packed);
    return size > 0 && ReadEntry(reg, fieldId, group, packed.first(size), &value);
}

// Gives the bytes from the wanted text to the end of the record, not just those of the text. They
// point into the data of the caller and last no longer than it. An empty result stands for damaged
// data as well as for a missing text.
Bytes FindPackedText(CRegister &reg, Bytes packed, int fieldId) {
    BYTE version;
    if (!TakeHead(reg.Schema(), packed, version))
        return {};
    const CFieldIdArray &flags = reg.Schema().GetGroup(FieldGroup::Boolean, version);
    const CFieldIdArray &texts = reg.Schema().GetGroup(FieldGroup::Text, version);
    const int wanted = texts.IndexOf(fieldId);
    FieldSet present;
    // Skips just the Boolean group, so it relies on the texts coming directly behind it.
    if (wanted < 0 || !SkipGroup(reg, FieldGroup::Boolean, flags, packed) ||
        !TakeFieldSet(texts.GetSize(), packed, present) || !(present & FieldBit(wanted)) ||
        !SkipEntries(reg, FieldGroup::Text, texts, present & ~(FieldBit(wanted) | (FieldBit(wanted) - 1)), packed))
        return {};
    return packed;
}
