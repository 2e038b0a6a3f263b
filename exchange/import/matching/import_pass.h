#pragma once

#include "db/record_numbers.h"
#include "exchange/import/import_reader.h"
#include "exchange/import/import_record.h"
#include "exchange/import/matching/dog_namesakes.h"
#include "exchange/import/matching/people_finder.h"

#include <array>
#include <deque>
#include <functional>
#include <map>
#include <optional>

class CImportOptions;
class CRecord;
class CRegisterIndex;
class CRegistersDocument;

// What happens to a record that is in the database already. The numbers are those of the buttons that ask for it.
enum UpdateMode : int {
    kAddNew = 0,
    kMergeImportedFirst = 2,
    kMergeExistingFirst,
    kIgnoreImported,
    kOverwrite,
    kExamine
};

// One pass of an import, inside the transaction of the whole: takes the values of one record after the other, finds
// whom they name, and adds or updates that record with its links. It remembers the user's answers until it ends.
//
// A parent who is not known yet may still come, so the link to him waits until all records are stored. So do further
// values for a linked record, such as the father's registration number.
class CImportPass : public CImportTarget {
public:
    // The names and whom they mean go from pass to pass.
    CImportPass(CRegistersDocument &document, const CImportOptions &options, BOOL isAutomatic, CPeopleFinder &people);

    // --- The record that is being read
    void AddImportValue(CRegister &reg, std::unique_ptr<CFieldValue> value, int link) override;
    void OnWholeName(int link) override { m_record.m_wholeNames.insert(link); }
    void ClearRecord();
    // FALSE: nothing was stored, the user knows why, and the record is left to him.
    BOOL ImportRecord();

    // --- After the last record; FALSE cancels the import
    int GetPendingJobCount() const { return int(m_recordJobs.size() + m_linkJobs.size()); }
    BOOL RunDeferredJobs(const std::function<void(int done)> &onProgress = [](int) {});

    // --- What was done
    void CountUpdated(int registerNo) override { ++m_counts[registerNo].updated; }
    void CountAdded(int registerNo) override { ++m_counts[registerNo].added; }
    int GetUpdatedTotal() const;
    int GetAddedTotal() const;
    bool HasChanges() const { return m_hasChangedLinked || GetUpdatedTotal() + GetAddedTotal() > 0; }
    CString DescribeCounts() const; // "1 contact added, 3 dogs added"

    BOOL m_isAutomatic; // until a record is left to the user

protected:
    struct CMergeAnswer {
        int mode = kExamine;
        BOOL sameForAll = FALSE;
    };
    virtual void ShowRecord() {} // before a question about it
    // The answer comes with the last one in it; FALSE when the user has cancelled.
    virtual BOOL AskMergeChoice(const CString &question, CMergeAnswer &answer) = 0;
    // The stored record, or what one of its links names, was taken for a record that is only similar, and nobody was
    // asked.
    virtual void OnTakenFor(int /*link*/, int /*recordNo*/) {}
    // Something is known of a breeder, say, but not who he is, so it was left out.
    virtual void OnUnnamed(int /*link*/, const CFieldValue & /*value*/) {}
    // The database has another dog of that name, so this one was left out.
    virtual void OnOtherDog(const CString & /*nameAndReason*/) {}

    static constexpr int kTrimInterval = 101; // records or jobs

    CRegistersDocument &m_document;
    CImportRecord m_record;
    int m_matchedRecord = kNoRecord;

private:
    struct CLink {
        enum State { Unnamed, Found, ToBeMade };

        int field;
        State state = Unnamed;
        int target = kNoRecord;
        int job = -1;         // that will find or make the target
        bool isTaken = false; // the target is only similar to the one that is named, and nobody was asked
        bool isNew = false;   // the record did not have that target
    };

    // Finds or makes the record that a link is to lead to, and sets the link.
    struct CImportDeferredRecord {
        CRegister *reg;
        int recordNo, link;
        std::vector<CImportValue> name;
        int target = kNoRecord; // once it has run
    };

    // Writes values into a linked record, if the link leads to the one that they describe.
    struct CImportDeferredLink {
        CRegister *reg;
        int recordNo;
        CLink link;
        std::vector<CImportValue> values;
    };

    // --- Who is meant (import_matching.cpp). None: the user wants to look at the record himself.
    std::optional<int> FindMatchingRecord();
    std::optional<int> AskAboutSimilarRecord(int candidate);
    CString DescribeOtherDog();
    bool LeaveOutOtherDog();
    UpdateMode ChooseUpdateMode();
    BOOL ResolveLinks(std::vector<CLink> &links);
    BOOL ResolveLink(CLink &link);
    std::optional<int> AskAboutLink(const CRecordFinder &finder, int link, int firstHit, bool areSeveral);
    CRecordFinder::CHits FindNamed(const CRecordFinder &finder, int link);
    bool ReadNameOtherwise(int link);
    BOOL CheckRequiredFields(int link, const std::vector<CLink> &filled = {});
    CRecordFinder MakeFinder(CRegister &reg, int link, const std::vector<CImportValue> &values);

    // --- Storing (import_storing.cpp)
    BOOL StoreRecord(UpdateMode mode, std::vector<CLink> &links);
    bool ApplyValues(CRecord &record, UpdateMode mode) const;
    CString ApplyLink(CRecord &record, UpdateMode mode, CLink &link, bool &hasChanged);
    bool WriteLink(CRecord &record, int link, int target);
    int MakeLinkedRecord(CRegister &reg, int link, const std::vector<CImportValue> &values, CString &error);
    std::vector<CImportValue> CopyLinkedValues(int link, bool ofName) const;
    BOOL RunDeferredRecord(CImportDeferredRecord &job);
    void RunDeferredLink(const CImportDeferredLink &job);

    const CImportOptions &m_options;
    CPeopleFinder &m_people;
    CDogNamesakes m_namesakes;

    struct CCounts {
        int updated = 0, added = 0;
    };
    std::vector<CCounts> m_counts; // by register
    bool m_hasChangedLinked = false;

    bool m_isMatchTaken = false;          // as CLink::isTaken
    std::optional<bool> m_updatesSimilar; // "Yes to all", "No to all"
    CMergeAnswer m_mergeAnswer, m_answerForOthers{kIgnoreImported};
    std::map<CString, int> m_linkAnswers;    // by the keys of the names
    std::vector<CEntryNoSet> m_madeForLinks; // by register; they have nothing to lose to their own record
    std::map<std::pair<int, int>, CRegisterIndex *> m_indexes; // by register and link

    std::deque<CImportDeferredRecord> m_recordJobs;
    std::deque<CImportDeferredLink> m_linkJobs;
};
