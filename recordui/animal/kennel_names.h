#pragma once

#include "platform/data/base/string.h"

class CContactTransientState;

// The contact whose kennel name a dog's name begins or ends with; kNoRecord for none. The shortest that fits counts,
// and another word must stand beside it: "Rose Hill's Daisy of Oakdale".
int FindContactByPrefix(CContactTransientState &contacts, std::string_view name);
int FindContactByAffix(CContactTransientState &contacts, std::string_view name);
