/*
 * Mends a loaded database in five steps, each run over all registers before the next begins.
 * RepairDatabase asks the user where needed, lets CDatabaseRepair::Run do the work under a
 * progress display and then shows the lines collected in m_log. The order carries the result:
 * records must be readable before their links are tested, links must be sound before
 * back-references are made from them, and indexes and derived states are built from the records
 * that remain.
 */
#include "db/document/database_repair.h"

#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/index/index_builder.h"
#include "db/view_redraw_lock.h"

namespace {

constexpr int kManyRecords = 100'000; // take some seconds

class CDatabaseRepair {
public:
    CDatabaseRepair(CRegistersDocument &document, CProgress &progress) : m_document(document), m_progress(progress) {}
    void Run();

    CStringArray m_log;

private:
    struct CStep {
        const char *message;
        void (CDatabaseRepair::*run)(CRegister &reg);
    };
    static const CStep kSteps[];

    void ShowRepairStep(int number);
    int GetWeight(int step) const;
    void CheckRecords(CRegister &reg);
    void CheckReferences(CRegister &reg);
    void Relink(CRegister &reg);
    void RebuildIndexes(CRegister &reg);
    void RebuildState(CRegister &reg) {
        reg.GetTransientState().Rebuild();
        m_progress.Advance();
    }

    void CheckRecord(CRegister &reg, int recordNo);
    void ClearLostLinks(CRegister &reg, int recordNo);
    int FindMissingField(CRegister &reg, int recordNo);
    [[gnu::format(printf, 2, 3)]] void Log(const char *format, ...);

    CRegistersDocument &m_document;
    CProgress &m_progress;
    // Set by a step that wants another pass over all registers; Run clears it before each pass.
    bool m_runsAgain = false;
};

// GetWeight goes by the position in this table, so a step that is added or moved needs its weight
// changed too.
const CDatabaseRepair::CStep CDatabaseRepair::kSteps[] = {
    {"Checking for damaged records...", &CDatabaseRepair::CheckRecords},
    {"Checking references...", &CDatabaseRepair::CheckReferences},
    {"Relinking...", &CDatabaseRepair::Relink},
    {"Rebuilding indexes...", &CDatabaseRepair::RebuildIndexes},
    {"Final adjustments...", &CDatabaseRepair::RebuildState},
};

void CDatabaseRepair::Run() {
    const CViewRedrawLock lock(&m_document);
    for (int number = 0; number < int(std::size(kSteps)); ++number) {
        const CStep &step = kSteps[number];
        // A deletion can orphan links that this pass has already tested. If B needs its link to A
        // and A goes after B was seen, pass two clears the link and deletes B, and pass three
        // finds nothing more. The loop ends because each repeat has cost a record.
        do {
            ShowRepairStep(number);
            m_runsAgain = false;
            for (int i = 0; i < m_document.GetRegisterCount(); ++i)
                (this->*step.run)(m_document.GetRegister(i));
        } while (m_runsAgain);
    }
}

void CDatabaseRepair::ShowRepairStep(int number) {
    // Counted anew in each pass, as deletions lower the weights. With one register of 100 records,
    // Relink starts at 200 of 301 plus the steps of the index build.
    int done = 0, total = 0;
    for (int i = 0; i < int(std::size(kSteps)); ++i) {
        done += i < number ? GetWeight(i) : 0;
        total += GetWeight(i);
    }
    m_progress.Start(done, total);
    m_progress.SetMessage(kSteps[number].message);
}

int CDatabaseRepair::GetWeight(int step) const {
    int weight = 0;
    for (int i = 0; i < m_document.GetRegisterCount(); ++i) {
        const CRegister &reg = m_document.GetRegister(i);
        weight += step < 3 ? reg.GetRecordCount() : step == 3 ? GetBuildSteps(reg, CIndexList::AllIndexes) : 1;
    }
    return weight;
}

void CDatabaseRepair::CheckRecords(CRegister &reg) {
    CRecordStore &records = reg.m_records;
    reg.ForEachRecordNo([&](int recordNo) {
        // Numbers without a cluster are freed first, so that the loop below meets no used number
        // that lacks one.
        if (records.GetCluster(recordNo / CCluster::kSlots))
            return;
        records.m_numbers.Free(recordNo);
        Log("E%s register: missing cluster for record %d - removed", reg.GetDisplayName().GetString(), recordNo);
    });
    // Goes by slot and not by used number, so that leftovers under free numbers are met too. Were
    // kSlots 8, slot 3 of cluster 2 would be record 19.
    for (int i = 0; i < records.GetClusterCount(); ++i) {
        records.RepackCluster(i);
        for (int slot = 0; slot < CCluster::kSlots; ++slot)
            CheckRecord(reg, i * CCluster::kSlots + slot);
        reg.TrimUnpackedRecords(FALSE);
    }
}

void CDatabaseRepair::CheckRecord(CRegister &reg, int recordNo) {
    CRecordStore &records = reg.m_records;
    if (!reg.IsUsed(recordNo)) {
        // Data under a free number is removed once Salvage has accepted it. No progress is
        // counted, because the weights cover used records only.
        if (!records.GetPacked(recordNo).fields.empty() && records.Salvage(recordNo)) {
            records.Remove(recordNo);
            Log("E%s register: unallocated record %d removed", reg.GetDisplayName().GetString(), recordNo);
        }
        return;
    }
    m_progress.Advance();
    if (records.Salvage(recordNo)) {
        CRecord &record = reg.GetRecord(recordNo);
        reg.Schema().ApplyNewRecordDefaults(record);
        record.OnRepair();
    } else { // nothing is left of its title
        records.m_numbers.Free(recordNo);
        Log("E%s register: record %d() damaged - removed", reg.GetDisplayName().GetString(), recordNo);
    }
}

// What has linked to a deleted record loses that link when the step runs again.
void CDatabaseRepair::CheckReferences(CRegister &reg) {
    reg.ForEachRecordNo([&](int recordNo) {
        m_progress.Advance();
        // Comes before the search for missing fields: a required link that is cleared here counts
        // as empty at once, and the record goes in the same visit.
        ClearLostLinks(reg, recordNo);
        // Relies on field::None being 0.
        if (const int fieldId = FindMissingField(reg, recordNo)) {
            Log("E%s: record %d(%s) had missing/empty '%s' field which may not be missing/empty - record deleted",
                reg.GetDisplayName().GetString(), recordNo, reg.GetRecordTitle(recordNo).GetString(),
                reg.GetFieldLabel(fieldId).GetString());
            // Only after the log line, which still reads the title from the record. Freeing the
            // number is what makes links to it invalid for ClearLostLinks.
            reg.m_records.Remove(recordNo);
            reg.m_records.m_numbers.Free(recordNo);
            m_runsAgain = true;
        }
        reg.TrimUnpackedRecords(FALSE);
    });
}

void CDatabaseRepair::ClearLostLinks(CRegister &reg, int recordNo) {
    for (int fieldId : reg.Schema().m_linkFields) {
        CFieldValuePtr link;
        link.Load(reg, recordNo, fieldId);
        const CRegister &target = m_document.GetRegister(reg.Schema().GetField(fieldId).link->targetRegister);
        if (!link.HasValue() || target.IsUsed(link->GetNumber()))
            continue;
        link.Release();
        Log("E%s: record %d(%s) had invalid %s link - cleared", reg.GetDisplayName().GetString(), recordNo,
            reg.GetRecordTitle(recordNo).GetString(), reg.GetFieldLabel(fieldId).GetString());
        reg.GetRecord(recordNo).ClearField(fieldId);
        reg.m_records.MarkDirty(recordNo);
    }
}

int CDatabaseRepair::FindMissingField(CRegister &reg, int recordNo) {
    for (int fieldId : reg.Schema().m_requiredFields) {
        CFieldValuePtr value;
        value.Load(reg, recordNo, fieldId);
        if (!value.HasValue())
            return fieldId;
    }
    return field::None;
}

void CDatabaseRepair::Relink(CRegister &reg) {
    reg.ForEachRecordNo([&](int recordNo) {
        m_progress.Advance();
        reg.GetRecord(recordNo).UpdateLinkBackRefs(CRecord::AddLinks);
        // All registers are trimmed and not just this one, since a link's back-reference belongs
        // to the record that it leads to, which may lie in another register.
        m_document.TrimAllRegisters(FALSE);
    });
}

// How many records an index of all of them lacks.
static int CountMissing(const CRegister &reg, const CRegisterIndex &index) {
    std::vector<bool> isListed(reg.m_records.m_numbers.GetHighest() + 1);
    int missing = reg.GetRecordCount();
    // IsUsed is asked first, because an entry past the highest number would lie outside isListed.
    // Repeats count once: of five records, entries 1, 2, 2 and an unused 9 leave three missing.
    for (int recordNo : index.m_entries)
        if (reg.IsUsed(recordNo) && !isListed[recordNo]) {
            isListed[recordNo] = true;
            --missing;
        }
    return missing;
}

void CDatabaseRepair::RebuildIndexes(CRegister &reg) {
    // The largest gap of one index, not the sum: indexes that lack 3 and 5 records report 5. It
    // matters for the log alone, as the rebuild below takes place in either case.
    int missing = 0;
    for (int i = 0; i < reg.m_indexes.GetSize(); ++i)
        if (const CRegisterIndex &index = reg.m_indexes[i]; index.TakesAllRecords())
            missing = std::max(missing, CountMissing(reg, index));
    if (missing > 0)
        Log("E%s register: %d of %d records were missing from lists - lists rebuilt", reg.GetDisplayName().GetString(),
            missing, reg.GetRecordCount());
    reg.m_indexes.Rebuild(CIndexList::AllIndexes, &m_progress);
}

void CDatabaseRepair::Log(const char *format, ...) {
    va_list arguments;
    va_start(arguments, format);
    CString line;
    line.FormatV(format, arguments);
    va_end(arguments);
    m_log.Add(line);
}

BOOL ConfirmRepair(RepairReason reason, int recordCount) {
    // A repair that the user did not ask for starts without a question up to 100,000 records and
    // asks once above that. One asked for is confirmed each time, and above the limit a second
    // time.
    if (reason != RepairReason::AskedFor)
        return recordCount <= kManyRecords ||
               AskYesNo(nullptr, 0,
                        "~AppName~ needs to run internal checks on this database before continuing. This operation "
                        "could take a long time. The exact time taken depends on the size of your database, the speed "
                        "of your computer, and the amount of memory available.\n\nDo you wish to proceed?");
    return AskYesNoDefaultNo(nullptr, 0,
                             "This operation will attempt to detect and fix data errors within the database. This may "
                             "result in records being permanently deleted from your database. You are STRONGLY "
                             "recommended to make a backup before doing this.\n\nAre you sure you want to continue?") &&
           (recordCount <= kManyRecords ||
            AskYesNoDefaultNo(nullptr, 0,
                              "This operation could take a long time.\n\nAre you sure you want to continue?"));
}

} // namespace

BOOL RepairDatabase(CRegistersDocument &document, RepairReason reason) {
    if (!ConfirmRepair(reason, document.GetRecordCount())) {
        if (reason == RepairReason::AtIdle)
            InfoBox(nullptr, 0, "~AppName~ will now close.");
        return FALSE;
    }

    const bool isAskedFor = reason == RepairReason::AskedFor;
    auto progress = g_engineHost.showProgress(
        {.caption = isAskedFor ? "Repairing Database..." : "Checking Database...", .icon = CEngineHost::kProgramIcon});
    CDatabaseRepair repair(document, *progress);
    repair.Run();
    progress.reset();

    // After loading only a flag is set. Otherwise the document counts as modified even with an
    // empty log, because its indexes were rebuilt.
    if (reason == RepairReason::AfterLoading) {
        document.m_isRebuilt = TRUE;
    } else {
        document.UpdateAllViewsAndHistory();
        document.SetModifiedFlag();
    }
    if (!repair.m_log.IsEmpty())
        g_engineHost.showReport("Database Repair Log", repair.m_log);
    else if (isAskedFor)
        InfoBox(nullptr, 0, "No errors found. Indexes rebuilt.");
    return TRUE;
}
