/*
 * Composes the default text of a dog's details pages as a template of layout codes and field
 * references. The helpers for labelled lines end in AddLine, which adds to the text and notes the
 * label. The width of the label column is settled in GetTemplate, once the longest label is known;
 * until then the text holds a marker without a number. GetDefaultDetailsText picks the groups for
 * a page, in a fixed order, and expands the terms last.
 */
#include "records/details_template.h"

#include "core/terms/terms.h"
#include "core/texts/numbers.h"
#include "core/texts/texts.h"
#include "records/animal_record.h"

#include <algorithm>

static constexpr char kColumnIndent[] = "{L}"; // as wide as the labels, once all are known

// The labels must come along with the text: the width is worked out from both builders together,
// and the marker in the appended text is still open, so the joined lines share one column.
void CDetailsTemplateBuilder::Append(const CDetailsTemplateBuilder &other) {
    m_text += other.m_text;
    m_labels.Append(other.m_labels);
}

void CDetailsTemplateBuilder::AddBlankLine() { m_text += "\r\n"; }

// The tab is as wide as the indent, since both count letters that are not bold.
void CDetailsTemplateBuilder::AddLine(const CString &label, const CString &value, const CString &frame) {
    m_text += "[e,{b+}[m" + ExpandTerms(label) + "]:{b-}{t}" + frame + ",[m" + value + "]]\r\n";
    m_labels.Add(label);
}

void CDetailsTemplateBuilder::AddItem(const CString &label, const CString &value, const CString &frame) {
    AddLine(label, value, CString(kColumnIndent) + frame + "{L0}");
}

// Goes to AddLine rather than AddItem, so the text gets no indent and begins on a line of its own
// below the label.
void CDetailsTemplateBuilder::AddBlock(const CString &label, const CString &code) {
    AddBlankLine();
    AddLine(label, "[e,\r\n%\r\n\r\n,[m<" + code + ">]]", "%");
}

void CDetailsTemplateBuilder::AddTitledName(const CString &label, const CString &relation) {
    AddItem(label, "<" + relation + "TitledName>", "{k+}%{k-}");
}

void CDetailsTemplateBuilder::AddContactBlock(const CString &label, const CString &relation) {
    // One relation fills all six places: "Owner" gives <OwnerFullName>, <OwnerAddress> and so on.
    constexpr char kBlock[] = "[{v0}j[\r\nj<%sFullName>\r\n<%sAddress>"
                              "[e,\r\n[m~Phone~]: ,[m<%sPhone>]][e,\r\n[m~Fax~]: ,[m<%sFax>]]"
                              "[e,\r\n[m~Email~]: ,[m[u<%sEmail>]]][e,\r\n[m~Web~]: ,[m[u<%sWebsite>]]]]]";
    AddItem(label, ExpandTerms(ReplaceAll(kBlock, "%s", relation)));
}

// The user names these fields, so their labels are references too.
void CDetailsTemplateBuilder::AddUserSeries(const char *code) {
    // The code is a prefix: "UserDate" gives the fields UserDate1 to UserDate5.
    for (int i = 1; i <= 5; ++i)
        AddField("<" + (code + FormatIntText(i)) + ",name>", code + FormatIntText(i));
}

void CDetailsTemplateBuilder::AddUserFields() {
    AddBlankLine();
    AddUserSeries("User");
    AddField("~UserDefined~ ~Attributes~", "UserAttributes");
    for (const char *code : {"UserDate", "UserCurrency", "UserCount"})
        AddUserSeries(code);
}

void CDetailsTemplateBuilder::AddAdministration() {
    AddField("~Source~", "Source");
    AddItem("~Date~ ~Record~ ~Created~", "<DateCreated>[e, ,[m<TimeCreated>]]");
    AddItem("~LastUpdated~", "<DateUpdated>[e, ,[m<TimeUpdated>]]");
    AddBlock("~History~", "History");
}

int CDetailsTemplateBuilder::GetMaxLabelLength() const {
    // std::ranges::max must not be given an empty range.
    return m_labels.IsEmpty() ? 0 : std::ranges::max(m_labels, {}, &CString::GetLength).GetLength();
}

CString CDetailsTemplateBuilder::GetTemplate() const {
    // On the General page the longest labels have 24 characters, such as "~StudBook~
    // ~ShortNumber~", so the codes become {T34} and {L34}. m_text itself keeps the marker, so
    // lines can still be added after a call.
    const CString width = FormatIntText(GetMaxLabelLength() + 10);
    return "{T" + width + "}" + ReplaceAll(m_text, kColumnIndent, "{L" + width + "}");
}

// The pages of a dog.

namespace {

CDetailsTemplateBuilder GeneralGroup() {
    CDetailsTemplateBuilder group;
    group.AddBlankLine();
    group.AddField("~AnimalTitle~", "Title");
    group.AddField("~Sex~", "Sex");
    group.AddField("~Status~", "Status");
    group.AddField("~Breed~", "Breed");
    group.AddField("~Variety~", "Variety");
    group.AddField("~ShortRegistrationNo~", "RegNo");
    group.AddField("~StudBook~ ~ShortNumber~", "StudBook");
    group.AddTitledName("~Father~", "Father");
    group.AddTitledName("~Mother~", "Mother");
    group.AddContactBlock("~Owner~", "Owner");
    group.AddContactBlock("~Breeder~", "Breeder");
    group.AddField("~DateOfBirth~", "DateOfBirth");
    group.AddField("~Tattoo~", "Tattoo");
    group.AddField("OFA ~ShortNumber~", "OFANumber");
    group.AddField("CERF ~ShortNumber~", "CERFNumber");
    group.AddField("~HipScore~", "HipScore");
    group.AddField("~ElbowScore~", "ElbowScore");
    group.AddField("~DNAProfile~", "DNAProfile");
    group.AddField("~ShowMissingAncestorsAs~", "ShowMissingAncestorsAs");
    group.AddItem("~Picture~", "[u[m<PictureFileName>]]", "%\r\n{p%||3in|nw}");
    return group;
}

} // namespace

CString CAnimalRecord::GetDefaultDetailsText(BOOL blank, int page) const {
    enum Page { General, Admin, All, Notes, UserFields };
    // The numbers follow the order of kAnimalDetailsPages; a page outside 0 to 4 gives an empty
    // text.
    if (page < General || page > UserFields)
        return {};
    const auto shows = [page](Page group) { return page == group || page == All; };

    CDetailsTemplateBuilder builder;
    builder.AddField("~Name~", "Name");
    if (shows(General))
        builder.Append(GeneralGroup());
    if (shows(Admin)) {
        // Unlike the other groups, this one does not begin with a blank line of its own.
        builder.AddBlankLine();
        builder.AddAdministration();
    }
    if (shows(Notes))
        builder.AddNotes();
    if (shows(UserFields))
        builder.AddUserFields();
    return ExpandTerms(builder.GetText(blank));
}
