/*
 * Writes the options of a display style as template text. For one position, ChooseDetails picks
 * the options that are on and sorts them, CLineFormat writes a line for each, and KeepBlanks turns
 * the blanks of the whole result into underscores. The name templates go another way: they wrap a
 * titled name field in optional layers, from the inside out.
 */
#include "text/details/details_templates.h"

#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "text/details/details_options.h"

#include <algorithm>

namespace {

// The option points into a static list, so a CDetail must not be kept across a call to
// RelabelDetailsOptions.
struct CDetail {
    const CDisplayOption *option;
    CStyleChoice choice;
    std::size_t rank; // among the choices

    const CString &Get(EOptionText text) const { return option->texts[text]; }
    const CString &GetLabel() const { return choice.useCustomLabel ? choice.name : Get(kFieldLabel); }
};

std::vector<CDetail> ChooseDetails(const CDisplayStyleOptions &options, const CDisplayStyle &style, int position) {
    std::vector<CStyleChoice> choices;
    for (const CString &text : style.m_choices)
        if (CStyleChoice choice; choice.FromText(text))
            choices.push_back(choice);

    std::vector<CDetail> details;
    for (int i = 0; i < options.GetSize(); ++i) {
        const int number = options.GetOptionNumber(i);
        // Switches such as Labels have an empty field label, so they never become a line of their
        // own.
        if (!style.IsOn(number) || options[i].texts[kFieldLabel].IsEmpty())
            continue;
        const auto chosen = std::ranges::find(choices, number, &CStyleChoice::number);
        const CStyleChoice choice = chosen != choices.end() ? *chosen : CStyleChoice{number, {}, style.m_alignment};
        if (choice.alignment == position)
            details.push_back({&options[i], choice, std::size_t(chosen - choices.begin())});
    }
    // Options without a choice share the rank past the last choice, and the stable sort keeps them
    // in list order: choices 6 and 3, with 5 also on, give 6, 3, 5.
    std::ranges::stable_sort(details, {}, &CDetail::rank);
    return details;
}

// With brackets that begin no function, and underscores that are no blanks.
CString AsPlainText(const CString &label) {
    // Underscores go last, because their replacement has brackets that the other two steps would
    // escape. They must be marked here, before KeepBlanks makes underscores out of blanks.
    return ReplaceChar(ReplaceChar(ReplaceChar(label, '[', "\\["), ']', "\\]"), '_', "[u_]");
}

// A label and its value.
struct CLineFormat {
    bool hasLabels;
    CString indent = {}, tab = {}, reset = {}; // for columns

    CString Write(const CDetail &detail, const CString &label, const CString &value) const {
        const CString head = indent + (hasLabels && !label.IsEmpty() ? AsPlainText(label) + ": " : CString()) + tab;
        if (detail.choice.showLabelWhenEmpty)
            return head + value + reset + "\r\n";
        // The label is an argument of the e function and % is the value's place, so an empty value
        // takes its label and line break with it.
        return "[e,[m" + head + "]%" + reset + "\r\n,[m" + value + "]]";
    }
};

// Breeder and owner together have three; the user writes two of his own as "Breeder,Owner".
struct CLabels {
    CString first, second, combined;

    explicit CLabels(const CDetail &detail) : first(detail.GetLabel()) {
        if (detail.Get(kTemplate2).IsEmpty())
            return;
        if (!detail.choice.useCustomLabel) {
            second = detail.Get(kLabel2);
        } else if (const int comma = first.Find(','); comma >= 0) {
            // The second label is taken before the first is cut short. "Bred by,Owned by" gives
            // these two and "Bred by/Owned by"; without a comma the second stays empty.
            second = first.Mid(comma + 1);
            first = first.Left(comma);
        }
        combined = first;
        AppendWithSeparator(combined, second, "/");
    }
    // The second label is part of the combined one, so it cannot be longer.
    int GetLongest() const { return std::max(first.GetLength(), combined.GetLength()); }
};

CString WriteRecordDetail(const CDetail &detail, const CLineFormat &format) {
    const CLabels labels(detail);
    const CString first = format.Write(detail, labels.first, detail.Get(kTemplate));
    if (detail.Get(kCompareA).IsEmpty())
        return "[m" + first + "]";
    const CString combined = format.Write(detail, labels.combined, detail.Get(kTemplate));
    const CString second = format.Write(detail, labels.second, detail.Get(kTemplate2));
    // The s function compares its first two arguments and takes the third when they are equal,
    // else the fourth, which holds both lines.
    return "[s[m" + detail.Get(kCompareA) + "],[m" + detail.Get(kCompareB) + "],[m" + combined + "],[m" + first +
           second + "]]";
}

// In average letters.
int GetLabelColumnWidth(const std::vector<CDetail> &details) {
    int longest = 0;
    for (const CDetail &detail : details)
        longest = std::max(longest, CLabels(detail).GetLongest());
    // Multiplying before dividing loses less to rounding: 7 letters give 84 / 10 + 4 = 12.
    return longest * 12 / 10 + 4;
}

CString KeepBlanks(CString text) {
    text.Replace(' ', '_');
    return text;
}

} // namespace

CString BuildRecordDetailsTemplate(const CDisplayStyle &style, int layout, int position) {
    const std::vector<CDetail> details = ChooseDetails(GetDetailsStyleOptions(), style, position);
    if (details.empty())
        return {};
    CString text;
    CLineFormat format{style.IsOn(option::Labels)};
    // Without labels there is nothing to line up, so the column layout falls back to plain lines.
    if (format.hasLabels && layout == kDetailsInColumns) {
        const CString width = FormatIntText(GetLabelColumnWidth(details));
        format = {true, "{L" + width + "}", "{t}", "{L0}"};
        text = "{T" + width + "}";
    }
    text += "[\r\nj";
    for (const CDetail &detail : details)
        text += WriteRecordDetail(detail, format);
    return KeepBlanks(text + "]");
}

CString BuildAncestorDetailsTemplate(const CDisplayStyle &style, int layout, int position, const CString &prefix) {
    const std::vector<CDetail> details = ChooseDetails(GetAncestorDetailsOptions(), style, position);
    if (details.empty() || (layout != kDetailPerLine && layout != kDetailsInOneLine))
        return {};
    const CLineFormat format{style.IsOn(option::Labels)};
    CString text = layout == kDetailPerLine ? "[\r\nj" : "[j";
    // The ancestor list has no combined breeder and owner, so one line per detail is enough. The
    // prefix "Father" turns "%sSex" into "FatherSex".
    for (const CDetail &detail : details)
        text += format.Write(detail, detail.GetLabel(), ReplaceAll(detail.Get(kTemplate), "%s", prefix));
    return KeepBlanks(text + "]");
}

CString BuildTitledNameTemplate(int flags, const CString &prefix, const CString &missingPrefix,
                                const CString &pictureField) {
    const CString name = "<" + prefix + "TitledName>";
    CString text = name;
    if (flags & kHighlightTitle)
        text = "{k+}[,%!e,<$TitleHighlightStyle>,<Title>]" + text + "{k-}";
    if (!pictureField.IsEmpty())
        text = "[e,{p%|||s}\r\n,[u[m<" + prefix + pictureField + ">]]]" + text;
    // The bare name is what is compared with nothing, since text may by now hold picture and
    // highlight codes.
    if (flags & kShowMissingName)
        text = "[s[m" + name + "],,[m<" + missingPrefix + "ShowMissingAncestorsAs>],[m" + text + "]]";
    return text;
}

CString BuildNameTemplate(int flags, const CString &prefix, const CString &missingPrefix) {
    return BuildTitledNameTemplate(flags, prefix, missingPrefix, {});
}

CString BuildAncestorNameTemplate(const CDisplayStyle &style, int flags, const CString &prefix,
                                  const CString &missingPrefix) {
    return BuildTitledNameTemplate(flags, prefix, missingPrefix, HasPictureAboveName(style) ? "PictureFileName" : "");
}
