/*
 * Puts together the window of a dog from its own and the common pages, and after OK hands the
 * edited ancestors on to be stored.
 */
#include "recordui/animal/animal_sheet.h"

#include "core/files/files.h"
#include "core/files/paths.h"
#include "core/program/preferences.h"
#include "core/terms/terms.h"
#include "platform/data/system/system.h"
#include "records/record_window_flags.h"

namespace {

constexpr UINT kFatherIcon = 1554, kMotherIcon = 1552;

void PlayChime() {
    if (const CString path = CombinePath(GetProgramFolder(), ExpandTerms("~config~.wav")); IsPlainFile(path))
        System().playSound(path);
}

} // namespace

CAnimalSheet::CAnimalSheet(CRecord &animal, const COptions &options) : CRecordSheet(animal, options) {
    AddOwnPage(std::make_unique<CAnimalGeneralPage>(*this));
    if (!HasFlag(kWithoutAncestors)) {
        auto page = std::make_unique<CAnimalAncestorsPage>(*this);
        // Taken before the move, which leaves page empty.
        m_ancestors = page.get();
        AddOwnPage(std::move(page));
    }
    AddCommonPages(403, 404, 401);
    if (HasFlag(kShownAsFather | kShownAsMother))
        m_iconId = HasFlag(kShownAsFather) ? kFatherIcon : kMotherIcon;
}

int CAnimalSheet::DoModal() {
    const int result = CRecordSheet::DoModal();
    // Ancestors go in only after the base has returned IDOK; on any other result they are dropped.
    // Without the page there is neither storing nor chime.
    if (result == IDOK && m_ancestors) {
        m_ancestors->ApplyAncestors();
        if (g_bSoundEffects)
            PlayChime();
    }
    return result;
}
