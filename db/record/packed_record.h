#pragma once

#include "db/schema/field_declaration.h"

#include <array>
#include <span>

class CFieldValue;
class CFlexBuffer;
class CRecord;
class CRegister;

// The field values of a record as bytes; packed_record.cpp draws the format. Reading believes nothing: FALSE means
// damaged data.

void PackRecord(const CRecord &record, CFlexBuffer &packed); // behind what the buffer has
BOOL UnpackRecord(CRecord &record, std::span<const BYTE> packed);

// One value, without a record object. The value must be one of that field (CRecordSchema::CreateFieldValue); what it
// held before is gone, also when the field has no value. Fields in front of it are skipped, not decoded.
BOOL ExtractField(CRegister &reg, std::span<const BYTE> packed, int fieldId, CFieldValue &value);

// Where the packed text of a field begins; empty when it has none or the data is damaged.
std::span<const BYTE> FindPackedText(CRegister &reg, std::span<const BYTE> packed, int fieldId);

// The links of a packed record by role, kNoRecord for none. Decodes everything else too, without keeping it: a record
// that passes can be unpacked.
using CPackedLinks = std::array<int, kLinkRoles>;
BOOL CheckPackedRecord(CRegister &reg, std::span<const BYTE> packed, CPackedLinks &links);
