/*
 * Checks the animal register for parents whose sex does not fit their role and for animals that
 * are their own ancestors. The sexes are read into one table, the parent links are compared with
 * it, and RunChecks then goes through the records in use, looking up the offspring only of parents
 * that were marked. Findings are added as text while it runs, so those made before a cancellation
 * remain.
 */
#include "core/texts/texts.h"
#include "db/engine_host.h"
#include "db/register.h"
#include "fields/boolean/boolean_field_value.h"
#include "records/animal_transient_state.h"

void CAnimalTransientState::ListChecks(std::vector<CCheckChoice> &choices) const {
    choices.insert(choices.end(), {{"~Father~/~mother~ links with inconsistent sex in ~animal~ records", ParentSex},
                                   {"Ancestor circularity detection, 8 generations", Loops8},
                                   {"Ancestor circularity detection, 16 generations", Loops16},
                                   {"Ancestor circularity detection, 32 generations", Loops32}});
}

BOOL CAnimalTransientState::RunChecks(CProgress &progress, UINT flags, CStringArray &findings) {
    constexpr int kStep = 100;
    // The deepest choice wins: with 8 and 32 both ticked, 32 generations are searched once. 0
    // leaves the loops out.
    const int generations = flags & Loops32 ? 32 : flags & Loops16 ? 16 : flags & Loops8 ? 8 : 0;
    const std::vector<BYTE> sexes = flags & ParentSex ? GetSexes() : std::vector<BYTE>();
    // Without the sex check both tables are empty, and the size test in the loop below keeps
    // anybody from being looked up.
    const std::vector<bool> isWrongSex = FindParentsOfWrongSex(sexes);
    const CRegisterAllocationMap &numbers = m_register.m_records.m_numbers;
    int done = 0;
    for (int i = 0; (i = numbers.FindNextUsed(i)) != kNoRecord; ++i) {
        if (++done % kStep == 0) {
            progress.Advance(kStep);
            if (progress.IsCancelled())
                return FALSE;
            m_register.TrimUnpackedRecords(FALSE);
        }
        if (i < int(isWrongSex.size()) && isWrongSex[i]) {
            // An unknown sex is neither TRUE nor FALSE, so both roles are checked. A known one is
            // checked only in the role that contradicts it.
            if (sexes[i] != FALSE)
                CheckParentSex(i, sexes[i], kMotherRole, findings);
            if (sexes[i] != TRUE)
                CheckParentSex(i, sexes[i], kFatherRole, findings);
        }
        if (generations == 0)
            continue;
        if (const CString loop = CheckLoopText(i, generations); !loop.IsEmpty())
            findings.Add("E'" + m_register.GetRecordTitle(i) + "' " + loop);
    }
    // The rest after the last full step: 250 records are reported as 100, 100 and 50.
    progress.Advance(done % kStep);
    return TRUE;
}

// The sex of everybody is read once; the parent tables then tell who is worth a closer look.

std::vector<BYTE> CAnimalTransientState::GetSexes() const {
    // One place for each number up to the highest. Unused numbers stay 0, which equals FALSE, but
    // RunChecks visits only numbers in use.
    std::vector<BYTE> sexes(m_register.m_records.m_numbers.GetHighest() + 1);
    CFieldValuePtr sex;
    m_register.ForEachRecordNo([&](int recordNo) {
        sex.Load(m_register, recordNo, field::Sex);
        sexes[recordNo] =
            BYTE(sex.HasValue() ? static_cast<const CBooleanFieldValue &>(*sex).m_value : CRecord::kUnknown);
    });
    return sexes;
}

std::vector<bool> CAnimalTransientState::FindParentsOfWrongSex(const std::vector<BYTE> &sexes) const {
    const int size = int(sexes.size());
    std::vector<bool> isWrong(size);
    const auto check = [&](int parent, BOOL sex) {
        // An unknown sex differs from both expected values, so such a parent is marked in either
        // role.
        if (parent < size && sexes[parent] != sex)
            isWrong[parent] = true;
    };
    for (int i = 0; i < size; ++i) {
        check(GetFather(i), TRUE);
        check(GetMother(i), FALSE);
    }
    return isWrong;
}

void CAnimalTransientState::CheckParentSex(int recordNo, int sex, int role, CStringArray &findings) const {
    const CRecordSchema &schema = m_register.Schema();
    CString sexText = "of unknown sex";
    if (sex != CRecord::kUnknown) {
        // The stored sex is the index of its choice text, so unknown has to be kept out.
        sexText = schema.ChoiceTexts(field::Sex)[sex];
        RemoveChar(sexText, '&');
        sexText.MakeLower();
    }
    // One finding for each child that names this animal in the given role; without such children
    // nothing is added.
    for (int child : m_register.GetRecord(recordNo).m_backRefs.CollectReferrers(RoleSet({role})))
        findings.Add("E'" + m_register.GetRecordTitle(recordNo) + "' is " + sexText + ", but " + schema.m_singular +
                     " '" + m_register.GetRecordTitle(child) + "' refers to it as " + schema.GetRoleTerm(role));
}
