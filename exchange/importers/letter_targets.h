#pragma once

#include "db/schema/field_catalogue.h"
#include "exchange/import/import_options.h"

#include <array>
#include <span>
#include <vector>

// Four letters that another program keeps for each dog. They go into one field together, or each into its own.
struct CLetterTargets {
    BOOL isMerged = FALSE;
    int merged = field::Ignored;
    std::array<int, 4> separate{field::Ignored, field::Ignored, field::Ignored, field::Ignored};
};

// The fields that the user has chosen, as further items of a text form.
void AddTargetItems(CTextForm &form, std::span<int> fieldIds);
void AddTargetItems(CTextForm &form, CLetterTargets &letters);
