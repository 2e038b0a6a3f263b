// Configuration data out of another database, which is opened for the time of the command.

#include "app/config_data/config_data.h"
#include "app/main_doc.h"
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "platform/window/core/message_map.h"
#include "ui/controls/choices/choice_dlg.h"
#include "ui/controls/choices/multi_select_dlg.h"
#include "ui/framework/dialogs/file_dialog.h"

#include <optional>

namespace {

constexpr UINT kChoiceDialog = 531, kSelectDialog = 532;

class CSelectImportConfigDlg : public CMultiSelectDlg {
public:
    // Both the number of the button's command and the answer of DoModal, so it must differ from
    // IDOK and IDCANCEL, which ChooseItems treats otherwise.
    static constexpr int kCancelAll = 91;
    static const CMessageMap messageMap;
    const CMessageMap &GetMessageMap() const override { return messageMap; }

    CSelectImportConfigDlg(const CConfigItemListBase &list, EConfigData kind) : CMultiSelectDlg(kSelectDialog) {
        SetTitle("Import %s", GetConfigDataName(kind).GetString());
        m_itemTexts = list.GetNames();
        // The pictures run parallel to the texts, index by index, so they are filled in the order
        // of m_itemTexts.
        for (const CString &name : m_itemTexts)
            m_itemPictures.push_back(*list.m_ids.Find(name));
    }

private:
    void OnCancelAll() { EndDialog(kCancelAll); }
};

const CMessageMap CSelectImportConfigDlg::messageMap{&CMultiSelectDlg::messageMap,
                                                     {on::Command<&CSelectImportConfigDlg::OnCancelAll>(kCancelAll)}};

enum class EMode { Replace, Select, Merge };

std::optional<EMode> ChooseMode(const CMainDoc &source, EConfigData kind, const CString &path) {
    if (source.m_flags & kMergeSource)
        return EMode::Merge;
    CChoiceDlg dialog(kChoiceDialog);
    dialog.m_prompt.Format("Importing %s from %s", GetConfigDataName(kind).GetString(), path.GetString());
    if (dialog.DoModal() != IDOK)
        return std::nullopt;
    // Selecting needs no warning, for it empties no list. Any other choice replaces whole lists,
    // hence one more question, and No to it gives up the import.
    if (dialog.m_selectedChoice == 1)
        return EMode::Select;
    if (!AskYesNoDefaultNo(nullptr, 0,
                           "You will lose all ~customisations~ and additions you have made to this configuration data, "
                           "as it will be overwritten.\n\nAre you really sure you want to do this?"))
        return std::nullopt;
    return EMode::Replace;
}

// Nothing when the user has had enough of all lists.
std::optional<CStringArray> ChooseItems(const CConfigItemListBase &list, EConfigData kind, EMode mode) {
    // Replace and Merge take all items without a dialog.
    if (mode != EMode::Select)
        return list.GetNames();
    CSelectImportConfigDlg dialog(list, kind);
    const int answer = dialog.DoModal();
    if (answer == CSelectImportConfigDlg::kCancelAll)
        return std::nullopt;
    // Cancel skips only this list: the empty array lets the import go on to the next one, whereas
    // no value ends it.
    return answer == IDOK ? dialog.m_selectedTexts : CStringArray();
}

} // namespace

void ImportConfigData(CKennelDocument &document, EConfigData kind) {
    CMyFileDialog dialog(TRUE, {}, {}, OFN_FILEMUSTEXIST);
    dialog.m_title.Format("Import %s", GetConfigDataName(kind).GetString());
    dialog.m_okText = "Import";
    dialog.AddFilter(kDatabaseFile);
    if (dialog.DoModal() == IDOK)
        ImportConfigDataFrom(document, kind, dialog.GetPathName());
}

void ImportConfigDataFrom(CKennelDocument &document, EConfigData kind, const CString &path) {
    CMainDoc source;
    source.SetSmallMemoryLimits(TRUE);
    // A file that can't be opened and a user who backs out come to the same: no mode, and the
    // document stays untouched.
    const std::optional<EMode> mode = source.OnOpenDocument(path) ? ChooseMode(source, kind, path) : std::nullopt;
    if (!mode)
        return;

    const CHostWaitCursor waiting(mode == EMode::Replace);
    // Replacing empties the target lists even when the source has no items, so it counts as a
    // change from the start.
    bool hasChanged = mode == EMode::Replace;
    std::vector<EConfigData> leaves = ExpandConfigDataKind(kind);
    // In a group, empty lists are passed over, so that no dialog comes up with nothing to select.
    // A single list is shown even when it is empty.
    if (mode == EMode::Select && leaves.size() > 1)
        std::erase_if(leaves, [&](EConfigData leaf) { return GetConfigDataList(source, leaf)->m_texts.IsEmpty(); });
    for (EConfigData leaf : leaves) {
        const CConfigItemListBase &from = *GetConfigDataList(source, leaf);
        CConfigItemListBase &to = *GetConfigDataList(document, leaf);
        const std::optional<CStringArray> names = ChooseItems(from, leaf, *mode);
        // Not a return, for what earlier lists have brought in stays. With two items taken from
        // the first list and everything cancelled at the second, hasChanged is true and the
        // document must still be marked and its views updated.
        if (!names)
            break;
        if (mode == EMode::Replace)
            to.RemoveAll();
        for (const CString &name : *names)
            to.SetItem(name, *from.m_texts.Find(name), *from.m_ids.Find(name));
        hasChanged |= !names->IsEmpty();
    }
    if (hasChanged)
        ShowChangedConfigData(document);
}
