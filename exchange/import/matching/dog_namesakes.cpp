#include "exchange/import/matching/dog_namesakes.h"

#include "db/lists/entry_match_data.h"
#include "db/register.h"
#include "exchange/import/import_options.h"
#include "exchange/import/import_record.h"
#include "exchange/import/matching/people_by_words.h"
#include "fields/base/field_value_ptr.h"
#include "fields/boolean/boolean_field_value.h"
#include "fields/date/date_field_value.h"

#include <algorithm>
#include <ranges>
#include <utility>

static bool IsMale(const CFieldValue &sex) { return checked_cast<const CBooleanFieldValue &>(sex).IsTrue(); }

int CDogNamesakes::FindOtherwiseWritten(const CString &name) {
    if (!std::exchange(m_areNamesRead, true))
        m_dogs.ForEachRecordNo([this](int dog) { AddName(dog); });
    const auto found = m_dogsByLetters.find(CPeopleByWords::FoldLetters(name));
    if (found == m_dogsByLetters.end() || !MayBeOther(found->second))
        return kNoRecord;
    const CString held = m_dogs.GetRecord(found->second).GetText(field::Name); // a merge file may have renamed him
    return CPeopleByWords::FoldLetters(held) == found->first ? found->second : kNoRecord;
}

// Few names have a part that can be written otherwise, so the table stays small.
void CDogNamesakes::AddName(int dog) {
    CFieldValuePtr value;
    CString name;
    value.Load(m_dogs, dog, field::Name);
    value.GetText(name);
    const std::string letters = CPeopleByWords::FoldLetters(name);
    for (const char *part : {"'", "ss", "ae", "oe"})
        if (letters.find(part) != letters.npos)
            m_dogsByLetters.try_emplace(letters, dog);
}

// Namesakes of a family tree and the like become one. Only a dog that was there before is spared from them.
bool CDogNamesakes::MayBeOther(int dog) const { return m_options.m_isTable || !m_new.Contains(dog); }

// Another sex tells it, or another date of birth as far as both are known. With the same registration number it is the
// same dog, whatever has been corrected since.
CString CDogNamesakes::DescribeDifference(const CImportRecord &record, int dog) {
    if (!MayBeOther(dog))
        return {};
    CFieldValuePtr held;
    for (int fieldId : {field::RegistrationNo, field::Sex, field::DateOfBirth}) {
        const CFieldValue *given = record.FindValue(fieldId, 0);
        if (!given || !given->HasValue() || !held.Load(m_dogs, dog, fieldId) || !held.HasValue())
            continue;
        CEntryMatchData match;
        given->AddEqualityCondition(match.m_conditions, m_dogs);
        const bool isSame = match.Matches(m_dogs, dog), isNumber = fieldId == field::RegistrationNo;
        if (isSame && isNumber)
            return {};
        if (isSame || isNumber || (fieldId == field::DateOfBirth && IsSlip(record, dog)))
            continue;
        m_namesakes.Add(dog);
        CString text, heldText;
        given->FormatText(text, m_dogs);
        held->FormatText(heldText, m_dogs);
        return m_dogs.GetFieldLabel(fieldId) + " " + text + ", not " + heldText;
    }
    return {};
}

// The date of birth was written wrong: day and month exchanged, or another day of the month, in which the same parents
// had no other litter.
bool CDogNamesakes::IsSlip(const CImportRecord &record, int dog) const {
    const auto get = [](const CFieldValue &value) { return checked_cast<const CDateFieldValue &>(value).m_value; };
    const CDate given = get(*record.FindValue(field::DateOfBirth, 0)),
                held = get(*m_dogs.GetRecord(dog).FindFieldValue(field::DateOfBirth));
    return given.m_year == held.m_year &&
           (given.m_month == held.m_month || (given.m_month == held.m_day && given.m_day == held.m_month)) &&
           HasSameParents(record, dog);
}

bool CDogNamesakes::HasSameParents(const CImportRecord &record, int dog) const {
    std::vector<std::string> given, held;
    for (int link : {field::Father, field::Mother}) {
        const int parent = m_dogs.GetRecord(dog).GetReference(link);
        if (parent == kNoRecord)
            return false;
        given.push_back(CPeopleByWords::Normalise(record.GetText(field::Name, link)));
        held.push_back(CPeopleByWords::Normalise(m_dogs.GetRecord(parent).GetText(field::Name)));
    }
    return std::ranges::is_permutation(given, held); // they may be swapped
}

void CDogNamesakes::OnStored(int dog, bool isNew) {
    m_stored.Add(dog);
    if (isNew)
        m_new.Add(dog);
    AddName(dog);
}

void CDogNamesakes::OnMadeAsParent(int dog) {
    m_madeAsParents.Add(dog);
    m_new.Add(dog);
    AddName(dog);
}

void CDogNamesakes::OnNamedAsParent(int dog, int link) { m_fatherRows[dog] += link == field::Father ? 1 : -1; }

void CDogNamesakes::ForgetNewParents(int dog) {
    while (!m_newParents.empty() && m_newParents.back().dog == dog)
        m_newParents.pop_back();
}

void CDogNamesakes::TakeBackWrongParents(const std::function<void(const CString &what)> &tell) {
    for (int parent : m_madeAsParents)
        CorrectSex(parent);
    for (const CNewParent &parent : m_newParents | std::views::reverse)
        if (const CString what = TakeBackIfWrong(parent); !what.IsEmpty())
            tell(what);
}

// The first row that names a parent has told his sex. If more rows contradict it, that one has him in the wrong place.
void CDogNamesakes::CorrectSex(int parent) {
    const int rows = m_fatherRows[parent];
    CFieldValuePtr sex;
    sex.Load(m_dogs, parent, field::Sex);
    if (rows == 0 || IsMale(*sex) == (rows > 0))
        return;
    CRecord &record = *m_dogs.BeginEdit(parent);
    record.SetFlag(field::Sex, rows > 0);
    m_dogs.EndEdit(record, TRUE);
}

// Who only has the name of a parent, or is of the other sex, is none.
CString CDogNamesakes::TakeBackIfWrong(const CNewParent &parent) {
    CFieldValuePtr value;
    value.Load(m_dogs, parent.dog, parent.link);
    const int target = value.GetInt(kNoRecord);
    if (target == kNoRecord || !MayBeOther(target))
        return {};
    const bool isFather = parent.link == field::Father;
    const int rows = isFather ? m_fatherRows[target] : -m_fatherRows[target];
    value.Load(m_dogs, target, field::Sex);
    const bool isOtherSex = value.HasValue() ? IsMale(*value) != isFather : rows < 0;
    if (!isOtherSex && (m_stored.Contains(target) || !m_namesakes.Contains(target)))
        return {};
    CString what = m_dogs.GetRecordTitle(target) + ": " + m_dogs.GetFieldLabel(parent.link) + " of " +
                   m_dogs.GetRecordTitle(parent.dog);
    if (CString sex; isOtherSex && value.HasValue()) {
        value->FormatText(sex, m_dogs);
        what += ", not " + sex;
    }
    CRecord &record = *m_dogs.BeginEdit(parent.dog);
    record.SetReference(parent.link, parent.before);
    m_dogs.EndEdit(record, TRUE);
    return what;
}
