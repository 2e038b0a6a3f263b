/*
 * Compares the time of text import, XML reading, text export and adding linked dogs with a
 * yardstick: the engine used directly, SQLite or the bare XML parser. All of them draw on one herd
 * with distinct names, made once. The XML and export runs also share one loaded document, while
 * the adding runs start from new ones. Each hands its work, the yardstick and a limit to
 * MeasureRatio, and two of them also check the number of records, so that lost dogs cannot pass
 * for speed.
 */
#include "bench/db/sqlite.h"
#include "bench/platform/toolkit/start.h"
#include "core/program/messages.h"
#include "core/texts/numbers.h"
#include "db/document/progress_archive.h"
#include "db/engine_host.h"
#include "db/layouts/export_layout.h"
#include "db/transaction.h"
#include "exchange/text/export/text_export.h"
#include "exchange/text/import/import_text_dlg.h"
#include "exchange/xml/xml_export.h"
#include "exchange/xml/xml_reader.h"
#include "platform/window/core/message_loop.h"
#include "records/text_conditions.h"

#include <expat.h>
#include <fstream>
#include <numeric>
#include <set>

namespace {

constexpr int kDogs = 100'000;

// Each with a name of its own: the importer would wait with a list of others of the same name.
std::vector<CHerdDog> MakeDistinctHerd() {
    std::vector<CHerdDog> dogs = MakeHerd(kDogs);
    std::set<CString> names;
    for (CHerdDog &dog : dogs)
        while (!names.insert(dog.name).second)
            dog.name += " II";
    return dogs;
}

const std::vector<CHerdDog> &Herd() {
    static const std::vector<CHerdDog> dogs = MakeDistinctHerd();
    return dogs;
}

// Opened from a file, as people's are.
CKennelDocument &HerdDocument() {
    DefineKindsOnce();
    static CKennelDocument document;
    if (document.m_animals.GetRecordCount() == 0) {
        CKennelDocument added;
        CTempFile file("db");
        FillDocument(added, Herd());
        SaveWithProgress("bench", file.GetName(), added);
        LoadWithProgress("bench", file.GetName(), document);
    }
    return document;
}

std::vector<int> AllDogs() {
    std::vector<int> recordNos(kDogs);
    std::iota(recordNos.begin(), recordNos.end(), 0);
    return recordNos;
}

// Returns a reference, so the empty name for an unknown parent has to be static.
const CString &GetNameOf(int dog) {
    static const CString none;
    return dog == kNoRecord ? none : Herd()[dog].name;
}

// --- Text files in

void StartWindows() {
    StartWithoutDisplay();
    g_messageHost.show = [](auto &&...) { return IDOK; };
}

// Runs the real import dialog. The layout goes into the register and the options into the
// document's settings, from where the dialog takes them; the name "Herd" must be the same in both.
void ImportFile(CKennelDocument &document, const CString &path) {
    CImportLayout layout;
    // The file has no header, so its first line is already a dog.
    layout.m_ignoreHeader = FALSE;
    // The columns follow the order in the file: name, sex as F or M, then the parents, which are
    // given by name and looked up in the field Name.
    for (const CImportColumn &column : {CImportColumn{field::Name},
                                        {field::Sex, 0, "Female,F:Male,M"},
                                        {field::Father, field::Name},
                                        {field::Mother, field::Name}})
        layout.AddField(column);
    document.m_animals.m_importLayouts.SetItem("Herd", layout.GetText(), layout.m_itemId);
    CImportTextOptions options;
    options.m_path = path;
    options.m_layoutName = "Herd";
    document.GetSettings().SetListText(kAnimalRegister, CDocSettings::ImportTextData, options.ToText());

    struct CImporter : CImportTextDlg {
        using CImportTextDlg::CImportTextDlg;
        // The message is only queued here. It is handled once the dialog's loop runs, after the
        // base class has finished its set-up, and then acts like a press of OK.
        BOOL OnInitDialog() override { return PostMessage(WM_COMMAND, IDOK), CImportTextDlg::OnInitDialog(); }
    };
    CImporter(document, kAnimalRegister).DoModal();
}

// Finds, makes, checks and stores.
void AddReadyValues(CKennelDocument &document) {
    CRegister &animals = document.m_animals;
    CRegisterIndex &index = *animals.FindIndex("d-uniq");
    // FindMatch gives a position in the index, not a record number; m_entries turns it into one. A
    // negative position means no match.
    const auto find = [&](const CString &name) {
        if (name.IsEmpty())
            return kNoRecord;
        CEntryMatchData filter;
        AddTextCondition(filter, field::Name, name);
        const int position = index.FindMatch(filter, 0, kNoRecord, 0, ValueBeforeEdit);
        return position < 0 ? kNoRecord : index.m_entries[position];
    };
    CTransaction transaction(document, CTransaction::Bulk);
    for (const CHerdDog &dog : Herd()) {
        if (find(dog.name) != kNoRecord)
            continue;
        CRecord &record = *animals.CreateRecord();
        record.StampCreated();
        record.SetText(field::Name, dog.name);
        record.SetFlag(field::Sex, dog.isMale);
        // Parents stand before their offspring in the herd, so they are already stored and the
        // index can find them within the open transaction.
        record.SetReference(field::Father, find(GetNameOf(dog.father)));
        record.SetReference(field::Mother, find(GetNameOf(dog.mother)));
        // The second argument is true only if both checks return no complaint; the check for
        // unique fields is skipped when a required one is missing.
        animals.EndNewRecord(record, record.CheckRequiredFields().IsEmpty() && record.CheckUniqueFields().IsEmpty());
        if (animals.GetRecordCount() % 100 == 0)
            document.TrimAllRegisters(TRUE);
    }
    transaction.Commit(true);
}

// The same steps, then the same 21 indexes at once, as ours are made: one for the names to be found, one for search
// results, which is empty, and the orders of the lists. There a link stands for the name that it leads to.
void AddReadyValuesToSqlite() {
    // Twenty entries, which by_name brings to 21. That one exists from the start because the
    // look-ups need it; the others are made after the dogs are in.
    static constexpr const char *kIndexes[] = {
        "(name)",
        "(name) WHERE id < 0",
        "(breed, name)",
        "(regno, name)",
        "(title, name)",
        "(father, name)",
        "(mother, name)",
        "(breeder, name)",
        "(owner, name)",
        "(name) WHERE sex = 1",
        "(name) WHERE sex = 0",
        "(name)",
        "(father, mother, name)",
        "(mother, father, name)",
        "(breeder, name)",
        "(owner, name)",
        "(created DESC, created_at DESC, name)",
        "(updated DESC, updated_at DESC, name)",
        "(name)",
        "(name)",
    };
    CSqlite database(":memory:");
    database.Run("CREATE TABLE dogs (id INTEGER PRIMARY KEY, name TEXT COLLATE NOCASE, sex INTEGER, father INTEGER, "
                 "mother INTEGER, breed TEXT, regno TEXT, title TEXT, breeder INTEGER, owner INTEGER, created INTEGER, "
                 "created_at INTEGER, updated INTEGER, updated_at INTEGER); "
                 "CREATE UNIQUE INDEX by_name ON dogs (name); BEGIN");
    CSqlite::CStatement select(database, "SELECT id FROM dogs WHERE name = ?");
    // The id is left out, so SQLite assigns it. Columns not named here stay NULL, though some of
    // the indexes cover them.
    CSqlite::CStatement insert(database, "INSERT INTO dogs (name, sex, father, mother) VALUES (?, ?, ?, ?)");
    const auto find = [&](const CString &name) {
        // The id is read before the reset, which ends the row. An empty name is neither bound nor
        // searched.
        const int id = !name.IsEmpty() && select.Bind(name).Step() ? select.GetInt(0) : kNoRecord;
        select.Reset();
        return id;
    };
    for (const CHerdDog &dog : Herd())
        if (find(dog.name) == kNoRecord) {
            insert.Bind(dog.name).Bind(dog.isMale).Bind(find(GetNameOf(dog.father)));
            insert.Bind(find(GetNameOf(dog.mother))).Step();
            insert.Reset();
        }
    database.Run("COMMIT");
    for (int i = 0; i < int(std::size(kIndexes)); ++i)
        database.Run("CREATE INDEX index" + FormatIntText(i) + " ON dogs " + kIndexes[i]);
}

void AddingLinkedDogsAgainstSqlite(benchmark::State &state) {
    DefineKindsOnce();
    // Makes the herd in advance, so that the first measured run does not pay for it.
    Herd();
    CKennelDocument document;
    MeasureRatio(
        state, AtMost{0.85}, [&] { AddReadyValues(document); }, AddReadyValuesToSqlite,
        [&] { document.OnNewDocument(); });
}
BENCHMARK(AddingLinkedDogsAgainstSqlite)->Iterations(5)->Unit(benchmark::kMillisecond);

void ImportingTextAgainstTheEngine(benchmark::State &state) {
    StartWindows();
    DefineKindsOnce();
    CTempFile file("csv");
    {
        // The block closes the stream before the import reads the file. A male without known
        // parents gives "Rex,M,," with both names empty.
        std::ofstream out(file.GetName().GetString());
        for (const CHerdDog &dog : Herd())
            out << dog.name.View() << (dog.isMale ? ",M," : ",F,") << GetNameOf(dog.father).View() << ','
                << GetNameOf(dog.mother).View() << "\r\n";
    }
    CKennelDocument imported, added;
    MeasureRatio(
        state, AtMost{1.5}, [&] { ImportFile(imported, file.GetName()); }, [&] { AddReadyValues(added); },
        [&] { imported.OnNewDocument(), added.OnNewDocument(); });
    // Both sides must end with equally many dogs, or the ratio would compare different work.
    if (imported.m_animals.GetRecordCount() != added.m_animals.GetRecordCount())
        state.SkipWithError("The import has added other dogs.");
}
BENCHMARK(ImportingTextAgainstTheEngine)->Iterations(3)->Unit(benchmark::kMillisecond);

// --- XML in

void ParseWithEmptyHandlers(const CString &path) {
    constexpr int kBlock = 64 << 10;
    const CFileStream file(OpenFileStream(path, "rb"));
    XML_Parser parser = XML_ParserCreate("ISO-8859-1");
    XML_SetElementHandler(
        parser, [](void *, const char *, const char **) {}, [](void *, const char *) {});
    XML_SetCharacterDataHandler(parser, [](void *, const char *, int) {});
    // A short block ends the loop and is passed as the final one: 150000 bytes come as 65536,
    // 65536 and 18928. If the size is a multiple of 65536, an empty block ends the document.
    for (int size = kBlock; size == kBlock;) {
        size = int(fread(XML_GetBuffer(parser, kBlock), 1, kBlock, file.get()));
        if (XML_ParseBuffer(parser, size, size < kBlock) != XML_STATUS_OK)
            std::abort();
    }
    XML_ParserFree(parser);
}

void ReadingXmlAgainstItsParser(benchmark::State &state) {
    CTempFile file("xml");
    CProgress progress;
    const CExportOPSXSettings settings{.m_path = file.GetName(), .m_description = {}, .m_includeContacts = FALSE};
    CXmlExport(HerdDocument(), settings, progress).Write(AllDogs());

    // Each value is destroyed on arrival, so the time covers reading without storing.
    struct CDiscard : CImportTarget {
        void AddImportValue(CRegister &, std::unique_ptr<CFieldValue>, int) override {}
    } target;
    CImportOPSXOptions options;
    options.m_path = file.GetName();
    int count = 0;
    const auto read = [&] {
        CImportOPSXReader reader(HerdDocument(), options);
        reader.OpenSource();
        // Starting again at 0 makes the count that of the last run, which is compared with kDogs
        // below.
        count = 0;
        for (int pass = 0; reader.NextPass(pass); ++pass) // of the contacts, then of the dogs
            while (reader.ReadRecord(target) == CImportReader::Result::Record)
                ++count;
    };
    MeasureRatio(state, AtMost{3.5}, read, [&] { ParseWithEmptyHandlers(options.m_path); });
    if (count != kDogs)
        state.SkipWithError("Not all dogs were read.");
}
BENCHMARK(ReadingXmlAgainstItsParser)->Iterations(3)->Unit(benchmark::kMillisecond);

// --- Text files out

void ExportingTextAgainstSqlite(benchmark::State &state) {
    // The files are declared before the database, so it is closed before its file object goes.
    CTempFile file("txt"), databaseFile("db");
    CSqlite database(databaseFile.GetName());
    database.Insert(Herd());
    CExportLayout layout;
    // The six fields match the six columns of the SELECT below, so both sides write the same kind
    // of line.
    layout.SetText(BuildExportLayoutText({"Name", "Title", "Breed", "RegNo", "FatherName", "MotherName"}));
    CTextExport lines(HerdDocument().m_animals, layout);
    const std::vector<int> recordNos = AllDogs();
    CProgress progress;

    const auto writeJoined = [&] {
        const CFileStream out(OpenFileStream(file.GetName(), "wb"));
        // The left joins keep dogs with an unknown parent; its name is then NULL, which GetText
        // turns into an empty field.
        CSqlite::CStatement rows(database, "SELECT d.name, d.title, d.breed, d.regno, f.name, m.name FROM dogs d "
                                           "LEFT JOIN dogs f ON f.id = d.father LEFT JOIN dogs m ON m.id = d.mother");
        while (rows.Step())
            for (int column = 0; column < 6; ++column) {
                fputs(rows.GetText(column), out.get());
                fputs(column < 5 ? "," : "\r\n", out.get());
            }
    };
    // Each writes a new file: one that takes the place of an older one waits for the disk. Alone this takes 1.3; after
    // the benchmarks before it, thousands of dogs are objects, which lie scattered.
    MeasureRatio(
        state, AtMost{1.6}, [&] { lines.WriteFile(file.GetName(), recordNos, progress); }, writeJoined,
        [&] { std::remove(file.GetName().GetString()); });
}
BENCHMARK(ExportingTextAgainstSqlite)->Iterations(5)->Unit(benchmark::kMillisecond);

} // namespace
