/*
 * Pairs the options with a function that expands terms first and record fields second; it holds
 * reg by reference, so reg must outlive the offer.
 */
#include "text/details/details_offer.h"

#include "core/terms/terms.h"
#include "db/register.h"

CStyleOffer MakeDetailsOffer(const CDisplayStyleOptions &options, CRegister &reg, BOOL alignmentChoosable) {
    const auto expand = [&reg](const CString &label) {
        return reg.ExpandRecordTemplate(kNoRecord, ExpandTerms(label));
    };
    return {.options = &options, .expandLabel = expand, .alignmentChoosable = alignmentChoosable};
}
