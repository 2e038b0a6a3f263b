#pragma once

#include <memory>

class CFieldValue;

// The value of "Sex and status" or "Full name"; null for any other field.
std::unique_ptr<CFieldValue> CreateCompositeValue(int fieldId);
