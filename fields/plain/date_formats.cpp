/*
 * Expands short tables of date items and separators into the lists of formats a user can choose
 * from. Each group yields one format per separator, and a format and its description share the
 * same index in the two arrays. The output list then gets further formats whose descriptions are
 * written out in a table. Both lists are built at the first call and kept, so the references
 * handed out stay valid afterwards.
 */
#include "fields/plain/date_formats.h"

#include "core/texts/texts.h"

#include <span>

namespace {

// A row of formats: the items, and what stands for the blanks between them, "|" for nothing.
struct CFormatGroup {
    const char *items;
    const char *separators;
};

// The order of the separators is the order in the list: "dd mm yyyy" with "/-. |" gives
// dd/mm/yyyy, dd-mm-yyyy, dd.mm.yyyy, dd mm yyyy and ddmmyyyy.
constexpr CFormatGroup kInput[] = {
    {"dd mm yyyy", "/-. |"}, {"dd mmm yy", "/-. "}, {"dd mm yy", "/-. |"},   {"dd mmm yyyy", "/-. "},
    {"mm dd yy", "/-. |"},   {"mmm dd yy", "/-. "}, {"mm dd yyyy", "/-. |"}, {"mmm dd yyyy", "/-. "},
    {"yyyy dd mm", "/-. |"}, {"yy dd mmm", "/-. "}, {"yy dd mm", "/-. |"},   {"yyyy dd mmm", "/-. "},
    {"yy mm dd", "/-. |"},   {"yy mmm dd", "/-. "}, {"yyyy mm dd", "/-. |"}, {"yyyy mmm dd", "/-. "},
};
// The "(" stays in the format, where it makes CDate::Format leave out the item behind it if its
// value is zero.
constexpr CFormatGroup kOutput[] = {
    {"(dd( mm yy", "/ -."},  {"(dd( mmm yy", "/ -."}, {"(dd( mm yyyy", "/ -."}, {"(dd( mmm yyyy", "/ -."},
    {"dd mm yy", "|"},       {"dd mm yyyy", "|"},     {"mm dd yy", "/ |-."},    {"mmm dd yy", "/ -."},
    {"mm dd yyyy", "/ |-."}, {"mmm dd yyyy", "/ -."}, {"yy dd mm", "/-. |"},    {"yy dd mmm", "/-. "},
    {"yyyy dd mm", "/-. |"}, {"yyyy dd mmm", "/-. "}, {"yy mm dd", "/-. |"},    {"yy mmm dd", "/-. "},
    {"yyyy mm dd", "/-. |"}, {"yyyy mmm dd", "/-. "},
};
constexpr const char *kOutputWithDescription[][2] = {
    {"(dddd( d( mmmm yyyy", "weekday day month yyyy"},
    {"(ddd( dd( mmm yyyy", "wday dd mon yyyy"},
    {"days", "age in days"},
    {"months", "age in months"},
    {"years", "age in years"},
    {"andmonths", "age in months not including years"},
    {"dd", "dd"},
    {"ddd", "wday"},
    {"dddd", "weekday"},
    {"mm", "mm"},
    {"mmm", "mon"},
    {"yy", "yy"},
    {"yyyy", "yyyy"},
};

CDateFormatList BuildDateFormatList(std::span<const CFormatGroup> groups) {
    CDateFormatList list;
    for (const CFormatGroup &group : groups)
        for (char separator : std::string_view(group.separators)) {
            CString format = group.items;
            if (separator == '|')
                RemoveChar(format, ' ');
            else
                format.Replace(' ', separator);
            CString description = ReplaceAll(format.View(), "mmm", "mon");
            // The "(" only steers the writing, so the description goes without it: "(dd(/mmm/yy"
            // is described as dd/mon/yy.
            RemoveChar(description, '(');
            list.formats.Add(format);
            list.descriptions.Add(description);
        }
    return list;
}

} // namespace

const CDateFormatList &GetInputDateFormats() {
    static const CDateFormatList list = BuildDateFormatList(kInput);
    return list;
}

const CDateFormatList &GetOutputDateFormats() {
    static const CDateFormatList list = [] {
        CDateFormatList formats = BuildDateFormatList(kOutput);
        // These go in as they stand, since ages and single items have no separators to vary.
        for (const auto &[format, description] : kOutputWithDescription) {
            formats.formats.Add(format);
            formats.descriptions.Add(description);
        }
        return formats;
    }();
    return list;
}

CString DescribeDateFormat(const CString &format, const CDateFormatList &list, const CDate &example) {
    for (int i = 0; i < list.formats.GetSize(); ++i)
        if (list.formats[i] == format)
            return list.descriptions[i] + ", e.g. " + example.Format(format.View());
    return format;
}
