/*
 * Appends chosen fields to a text form; a CLetterTargets gives six items: its flag, the merged
 * field, then the four separate ones.
 */
#include "exchange/importers/letter_targets.h"

#include "persist/text_form.h"

void AddTargetItems(CTextForm &form, std::span<int> fieldIds) {
    for (int &fieldId : fieldIds)
        form.items.push_back(CTextItem::Number(fieldId, field::Ignored, field::Last));
}

void AddTargetItems(CTextForm &form, CLetterTargets &letters) {
    form.items.push_back(CTextItem::Flag(letters.isMerged));
    AddTargetItems(form, {&letters.merged, 1});
    AddTargetItems(form, letters.separate);
}
