/*
 * Looks up resources by id in two sets: the added sources first, then the embedded ones, which are
 * read once on first use. An added resource thus hides an embedded one with the same id. The Find
 * functions for ids return pointers into these sets; those into the added set end with
 * RemoveAddedResources.
 */
#include "platform/data/resources/resources.h"

#include "platform/data/resources/embedded_files.h"
#include "platform/data/resources/resource_reader.h"

static CResourceSet ReadEmbedded() {
    CResourceSet set;
    for (const CEmbeddedFile &file : EmbeddedFiles())
        set.Read(file.name, file.text);
    return set;
}

static const CResourceSet &Embedded() {
    // Errors stay in the set unreported, and their lines are simply absent; CheckResourceSources
    // is what lists them.
    static const CResourceSet set = ReadEmbedded();
    return set;
}

static CResourceSet &Added() {
    static CResourceSet set;
    return set;
}

template <class Value> static const Value *Find(std::map<UINT, Value> CResourceSet::*kind, UINT id) {
    // as_const gives both pointers the same type, which the braced list needs.
    for (const CResourceSet *set : {&std::as_const(Added()), &Embedded()}) {
        const auto found = (set->*kind).find(id);
        if (found != (set->*kind).end())
            return &found->second;
    }
    return nullptr;
}

const CDialogSource *FindDialogSource(UINT id) { return Find(&CResourceSet::dialogs, id); }
const std::vector<CMenuItemSource> *FindMenuSource(UINT id) { return Find(&CResourceSet::menus, id); }
const std::vector<CAccelerator> *FindAcceleratorSource(UINT id) { return Find(&CResourceSet::accelerators, id); }
const std::vector<WORD> *FindToolBarSource(UINT id) { return Find(&CResourceSet::toolBars, id); }

const CString *FindStringSource(UINT id) {
    // Strings of both sets come before prompts of either, so an embedded string wins over an added
    // prompt.
    const CString *text = Find(&CResourceSet::strings, id);
    return text ? text : Find(&CResourceSet::prompts, id);
}

std::optional<std::string_view> FindEmbeddedFile(std::string_view name) {
    for (const CEmbeddedFile &file : EmbeddedFiles())
        if (file.name == name)
            return file.text;
    return std::nullopt;
}

void AddResourceSource(const CString &name, std::string_view text) {
    // Cleared so that the error thrown below comes from this source. The source is read to its end
    // first, so its good lines stay added even then.
    Added().errors.clear();
    Added().Read(name.View(), text);
    if (!Added().errors.empty())
        throw CResourceError{Added().errors.front()};
}

void RemoveAddedResources() { Added() = {}; }

CStringArray CheckResourceSources() {
    CStringArray errors;
    // The range keeps the whole temporary set alive until the loop ends.
    for (const CString &error : ReadEmbedded().errors)
        errors.Add(error);
    return errors;
}

std::vector<UINT> ListDialogSources() {
    std::vector<UINT> ids;
    for (const auto &[id, dialog] : Embedded().dialogs)
        ids.push_back(id);
    return ids;
}
