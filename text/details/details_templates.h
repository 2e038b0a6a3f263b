#pragma once

#include "platform/data/base/string.h"

class CDisplayStyle;

// Field templates made from a display style: those of its options that stand at one of the nine places (EPlace), in
// the user's order. Empty when there are none. Their terms are yet to be expanded.

enum EDetailsLayout : int {
    kDetailPerLine = 0,
    kDetailsInColumns = 1, // of the dog itself: labels and values
    kDetailsInOneLine = 1, // of an ancestor
};
CString BuildRecordDetailsTemplate(const CDisplayStyle &style, int layout, int position);
CString BuildAncestorDetailsTemplate(const CDisplayStyle &style, int layout, int position, const CString &prefix = {});

// The name of a dog with its title. A prefix leads to a linked record: "Father".
enum ENameFlags : int {
    kShowMissingName = 1, // in its place stands <missingPrefix ShowMissingAncestorsAs>
    kHighlightTitle = 2,
};
CString BuildTitledNameTemplate(int flags, const CString &prefix, const CString &missingPrefix,
                                const CString &pictureField);
CString BuildNameTemplate(int flags, const CString &prefix, const CString &missingPrefix);
// With the picture above it, when the style says so.
CString BuildAncestorNameTemplate(const CDisplayStyle &style, int flags, const CString &prefix,
                                  const CString &missingPrefix);
