/*
 * Decides whether the order of two values meets an operator, and names the operators for numbers
 * and for times. The functions share one table and check the operator's range before they index
 * it.
 */
#include "fields/base/comparison.h"

#include <iterator>

// The operator is the row number, so the rows must keep the order of ComparisonOperator.
static constexpr struct {
    bool less, equal, greater; // which orders meet it
    const char *text, *timeText;
} kOperators[] = {
    {false, true, false, "equal to", "equal to"},
    {true, false, true, "not equal to", "not equal to"},
    {true, false, false, "less than", "earlier than"},
    {true, true, false, "less than or equal to", "earlier than or equal to"},
    {false, false, true, "greater than", "later than"},
    {false, true, true, "greater than or equal to", "later than or equal to"},
};

static bool IsKnown(int comparisonOperator) {
    return comparisonOperator >= 0 && comparisonOperator < int(std::size(kOperators));
}

bool MeetsOperator(int comparisonOperator, int order) {
    if (!IsKnown(comparisonOperator))
        return false;
    const auto &row = kOperators[comparisonOperator];
    // LessOrEqual is row 3: orders -1 and 0 meet it, 1 does not.
    return order < 0 ? row.less : order > 0 ? row.greater : row.equal;
}

const char *GetOperatorText(int comparisonOperator) {
    return IsKnown(comparisonOperator) ? kOperators[comparisonOperator].text : "";
}

const char *GetTimeOperatorText(int comparisonOperator) {
    return IsKnown(comparisonOperator) ? kOperators[comparisonOperator].timeText : "";
}
