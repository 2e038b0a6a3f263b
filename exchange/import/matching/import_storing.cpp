/*
 * Writes an imported record and its links into the registers, and finishes later what had to wait.
 * StoreRecord applies values and links to one record, checks it and ends the edit; parents who
 * were not found go to m_recordJobs, further values of linked records to m_linkJobs.
 * RunDeferredJobs works off the first queue, lets m_namesakes take parents back, and then works
 * off the second, whose entries refer to the first by index. It belongs after the last record,
 * when parents from further down have been stored too.
 */
#include "core/program/messages.h"
#include "db/engine_host.h"
#include "db/registers_document.h"
#include "exchange/import/import_options.h"
#include "exchange/import/matching/import_pass.h"
#include "exchange/import/matching/record_finder.h"
#include "fields/base/field_value_ptr.h"

namespace {

// Tells whether the record has changed.
bool WriteValue(CRecord &record, const CFieldValue &value) {
    // An equal value is not assigned, so importing the same data twice counts as no change.
    if (record.GetFieldValue(value.m_fieldId).IsEqual(value))
        return false;
    record.GetFieldValueForEdit(value.m_fieldId).Assign(value);
    return true;
}

} // namespace

// --- While the records are read

BOOL CImportPass::StoreRecord(UpdateMode mode, std::vector<CLink> &links) {
    CRegister &reg = *m_record.m_register;
    const bool isNew = mode == kAddNew;
    if (!isNew && m_isMatchTaken)
        OnTakenFor(0, m_matchedRecord); // before he gets his title
    CString error;
    CRecord *record = isNew ? reg.CreateRecord(nullptr, nullptr, 0, &error) : reg.BeginEdit(m_matchedRecord);
    if (!record) {
        WarningBox(nullptr, 0, "Unable to import record: %s", error.GetString());
        return FALSE;
    }
    isNew ? record->StampCreated() : record->StampUpdated();

    const int recordNo = record->GetRecordNo();
    // ApplyLink may append parent jobs for this record. If the record fails, the queue is cut back
    // to this size, or a job would later try to edit a record that was not stored.
    const std::size_t jobsBefore = m_recordJobs.size();
    bool hasChanged = ApplyValues(*record, mode);
    // After the first error the remaining links are not applied, and the checks below are skipped,
    // so the user sees the first reason.
    for (CLink &link : links)
        if (error.IsEmpty())
            error = ApplyLink(*record, mode, link, hasChanged);
    if (error.IsEmpty())
        error = record->CheckRequiredFields();
    if (error.IsEmpty())
        error = record->CheckUniqueFields();

    const bool isSound = error.IsEmpty();
    // The stamp set above does not count as a change: an existing record whose values and links
    // all agree ends its edit with FALSE and is not counted as updated.
    isNew ? reg.EndNewRecord(*record, isSound) : reg.EndEdit(*record, isSound && hasChanged);
    if (!isSound) {
        m_recordJobs.resize(jobsBefore);
        m_namesakes.ForgetNewParents(recordNo);
        WarningBox(nullptr, 0, "%s", error.GetString());
        return FALSE;
    }
    if (reg.GetId() == kContactRegister)
        m_people.Remember(m_record, 0, recordNo);
    else if (reg.GetId() == kAnimalRegister)
        m_namesakes.OnStored(recordNo, isNew);
    if (isNew)
        CountAdded(reg.GetId());
    else if (hasChanged)
        CountUpdated(reg.GetId());
    // This runs only once the record is sound, so nothing is reported or queued for one that was
    // given up. The job gets its copy of the link after ApplyLink has filled in the target or job
    // number.
    for (const CLink &link : links) {
        if (link.isTaken && link.isNew)
            OnTakenFor(link.field, link.target);
        if (link.target != kNoRecord && reg.LinkedRegister(link.field) == &reg)
            m_namesakes.OnNamedAsParent(link.target, link.field);
        std::vector<CImportValue> values = CopyLinkedValues(link.field, false);
        if (m_options.m_isTable && link.state == CLink::Unnamed)
            for (const CImportValue &item : values)
                OnUnnamed(link.field, *item.value);
        if (!values.empty())
            m_linkJobs.push_back({&reg, recordNo, link, std::move(values)});
    }
    return TRUE;
}

bool CImportPass::ApplyValues(CRecord &record, UpdateMode mode) const {
    bool hasChanged = false;
    for (const auto &[value, link] : m_record.m_values) {
        // Merging with the existing first keeps a field that holds something; with the imported
        // first, an empty value erases nothing. In the other modes each value is written, even an
        // empty one: a held "12" and an imported blank leave "12" when merging either way, but a
        // blank after kOverwrite. Values with a link number belong to another record and are
        // passed over.
        const bool isKept = (mode == kMergeExistingFirst && !link && !record.IsFieldEmpty(value->m_fieldId)) ||
                            (mode == kMergeImportedFirst && !value->HasValue());
        if (!link && !isKept)
            hasChanged |= WriteValue(record, *value);
    }
    return hasChanged;
}

// Empty, or why the linked record could not be made.
CString CImportPass::ApplyLink(CRecord &record, UpdateMode mode, CLink &link, bool &hasChanged) {
    // The same rules as for values. With kOverwrite an unnamed link gets past this point, and its
    // target kNoRecord then clears the link that the record had.
    if ((mode == kMergeExistingFirst && !record.IsFieldEmpty(link.field)) ||
        (mode == kMergeImportedFirst && link.state == CLink::Unnamed))
        return {};

    CRegister &reg = record.GetRegister();
    const bool isParent = reg.LinkedRegister(link.field) == &reg;
    if (link.state == CLink::ToBeMade) {
        // The owner may be the breeder, who has just been made. A similar one, whom the user has declined, is not.
        const CRecordFinder::CHits hits = FindNamed(MakeFinder(reg, link.field, m_record.m_values), link.field);
        link.target = m_options.m_promptToResolve ? hits.exact : hits.GetBest();
        link.isTaken = hits.AreSimilar() && !m_options.m_promptToResolve;
    }
    if (link.state == CLink::ToBeMade && link.target == kNoRecord) {
        if (isParent) {
            // The job number is the position in m_recordJobs, which RunDeferredLink uses to look
            // up the parent. Entries must therefore keep their places until the link jobs have
            // run.
            link.job = int(m_recordJobs.size());
            m_recordJobs.push_back({&reg, record.GetRecordNo(), link.field, CopyLinkedValues(link.field, true)});
            return {};
        }
        CString error;
        link.target = MakeLinkedRecord(reg, link.field, m_record.m_values, error);
        if (link.target == kNoRecord)
            return "Unable to import record: " + error;
    }
    // The state stays ToBeMade even if the second search has found somebody, so he is remembered
    // just like one who was made.
    if (link.state == CLink::ToBeMade && !isParent)
        m_people.Remember(m_record, link.field, link.target);
    link.isNew = WriteLink(record, link.field, link.target);
    hasChanged |= link.isNew;
    return {};
}

// No record links to itself.
bool CImportPass::WriteLink(CRecord &record, int link, int target) {
    const CRegister &reg = record.GetRegister();
    const bool isParent = reg.LinkedRegister(link) == &reg;
    // Only a link into the same register can lead to the record itself. In another register the
    // same number is somebody else: dog 7 may have contact 7 as owner, but not dog 7 as father.
    if (target == record.GetRecordNo() && isParent)
        target = kNoRecord;
    const int before = record.GetReference(link);
    if (before == target)
        return false;
    record.SetReference(link, target);
    if (isParent)
        m_namesakes.OnNewParent(record.GetRecordNo(), link, before);
    return true;
}

int CImportPass::MakeLinkedRecord(CRegister &reg, int link, const std::vector<CImportValue> &values, CString &error) {
    CRegister &linked = *reg.LinkedRegister(link);
    CRecord *record = linked.CreateRecord(nullptr, nullptr, reg.Schema().GetField(link).link->requiredSex, &error);
    if (!record)
        return kNoRecord;
    record->StampCreated();
    // An owner or breeder is made from the values of the whole record, so those of other links
    // must be skipped, and his address, say, goes in at once. A parent's job brings the name only;
    // the rest follows with the link jobs.
    for (const CImportValue &item : values)
        if (item.link == link && item.value->HasValue())
            WriteValue(*record, *item.value);
    linked.StoreNewRecord(*record);
    m_madeForLinks[linked.GetId()].Add(record->GetRecordNo());
    if (linked.GetId() == kAnimalRegister)
        m_namesakes.OnMadeAsParent(record->GetRecordNo());
    CountAdded(linked.GetId());
    return record->GetRecordNo();
}

// The given values that make the name of the linked record, or all its others.
std::vector<CImportValue> CImportPass::CopyLinkedValues(int link, bool ofName) const {
    // The unique fields of the linked register make up the name. The values are cloned because the
    // jobs outlive m_record, which is emptied for the next record.
    const CFieldIdArray &nameFields = m_record.GetRegisterOf(link).Schema().m_uniqueFields;
    std::vector<CImportValue> values;
    for (const CImportValue &item : m_record.m_values)
        if (item.link == link && item.value->HasValue() && bool(nameFields.Contains(item.value->m_fieldId)) == ofName)
            values.push_back({std::unique_ptr<CFieldValue>(item.value->Clone()), link});
    return values;
}

// --- After the last one

BOOL CImportPass::RunDeferredJobs(const std::function<void(int done)> &onProgress) {
    const CHostWaitCursor waiting;
    int steps = 0;
    const auto countStep = [&] {
        // Steps are counted through all three stages, and every 101st, so 101, 202 and so on,
        // trims the registers and reports progress.
        if (++steps % kTrimInterval != 0)
            return;
        m_document.TrimAllRegisters(TRUE);
        onProgress(steps);
    };
    // Parents come first, since the link jobs read the target that each of these jobs leaves
    // behind. Wrong parents are taken back in between, so that their further values are not
    // written into them.
    for (CImportDeferredRecord &job : m_recordJobs) {
        if (!RunDeferredRecord(job))
            return FALSE;
        countStep();
    }
    m_namesakes.TakeBackWrongParents([&](const CString &what) {
        OnOtherDog(what);
        countStep();
    });
    for (const CImportDeferredLink &job : m_linkJobs) {
        RunDeferredLink(job);
        countStep();
    }
    m_recordJobs.clear();
    m_linkJobs.clear();
    return TRUE;
}

BOOL CImportPass::RunDeferredRecord(CImportDeferredRecord &job) {
    const std::vector<CImportValue> name = std::move(job.name);
    CString error;
    // The parent is searched for again, as he may have been stored since the job was queued. Only
    // if this and the other spellings find nobody is he made. The job needs at least one name
    // value, for front() is read.
    job.target = MakeFinder(*job.reg, job.link, name).Find().GetBest();
    if (job.target == kNoRecord)
        job.target = m_namesakes.FindOtherwiseWritten(name.front().value->GetText());
    if (job.target == kNoRecord)
        job.target = MakeLinkedRecord(*job.reg, job.link, name, error);
    if (job.target == kNoRecord) {
        WarningBox(nullptr, 0, "Unable to create record: %s", error.GetString());
        return FALSE;
    }
    m_namesakes.OnNamedAsParent(job.target, job.link);
    CRecord &record = *job.reg->BeginEdit(job.recordNo);
    const bool hasChanged = WriteLink(record, job.link, job.target);
    job.reg->EndEdit(record, hasChanged);
    m_hasChangedLinked |= hasChanged;
    return TRUE;
}

void CImportPass::RunDeferredLink(const CImportDeferredLink &job) {
    // A job number of 0 or more means that the parent was found or made later: with job 3 the
    // target is that of m_recordJobs[3]. Otherwise the link knew its target already.
    const int target = job.link.job >= 0 ? m_recordJobs[job.link.job].target : job.link.target;
    CFieldValuePtr held;
    held.Load(*job.reg, job.recordNo, job.link.field);
    // The record may link elsewhere by now, because it kept its old link in a merge or the parent
    // was taken back. The values would then describe somebody else, so they are dropped.
    if (target == kNoRecord || held.GetInt(kNoRecord) != target)
        return;

    CRegister &linked = *job.reg->LinkedRegister(job.link.field);
    CRecord &record = *linked.BeginEdit(target);
    bool hasChanged = false;
    // The update mode has no say here: a target that was not merely taken for the named one gets
    // every value that differs.
    for (const CImportValue &item : job.values)
        if (!job.link.isTaken || record.IsFieldEmpty(item.value->m_fieldId)) // he may be somebody else after all
            hasChanged |= WriteValue(record, *item.value);
    linked.EndEdit(record, hasChanged);
    m_hasChangedLinked |= hasChanged;
}
