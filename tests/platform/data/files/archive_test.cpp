/*
 * Writes small object graphs, texts and numbers through an archive into memory, compares the exact
 * bytes, and reads them back. Store and Load wrap the two directions, and Load turns an exception
 * into a string so that tables can list the expected outcome. The classes at the top supply the
 * cases: an abstract-like base, a class tied to one schema, one that accepts others, an owner of
 * further objects and a chain for depth. Later tests cut and alter the bytes, vary the buffer
 * sizes and follow the progress reports.
 */
#include "platform/data/files/archive.h"

#include <gmock/gmock.h>

#include <functional>

namespace {

using Bytes = std::vector<BYTE>;

std::string Hex(const Bytes &bytes) {
    std::string text;
    for (BYTE byte : bytes) {
        // Two digits, a blank and the terminator fill the four characters exactly.
        char digits[4];
        std::snprintf(digits, sizeof digits, "%02X ", byte);
        text += digits;
    }
    return text;
}

class CAnimal : public CObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    // One method serves both directions, as SerializeValues writes or reads by the state of the
    // archive. The schema is kept so that a test can see which one came with the object.
    void Serialize(CArchive &archive) override {
        m_schema = archive.GetObjectSchema();
        SerializeValues(archive, m_mark);
    }
    BYTE m_mark = 0;
    UINT m_schema = 0;
};

class CDog : public CAnimal {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};

class CCat : public CAnimal {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};

// Owns its animals and may hold another kennel.
class CKennel : public CObject {
public:
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    // Both branches must handle the fields in the same order, since the bytes carry no field
    // names. The whole content lies in one check section, so a changed byte that still parses is
    // noticed at the end.
    void Serialize(CArchive &archive) override {
        archive.BeginCrcSection();
        SerializeValues(archive, m_name);
        SerializeTexts(archive, m_notes);
        if (archive.IsStoring()) {
            archive.WriteCount(DWORD(m_animals.size()));
            for (const auto &animal : m_animals)
                archive << animal.get();
            archive << m_inner.get();
        } else {
            // The argument is the least number of bytes one element takes, here the two bytes of
            // an object tag. A count that the rest of the file cannot hold is refused before the
            // loop starts.
            for (int count = archive.ReadCountOf(2); count > 0; --count)
                m_animals.push_back(archive.ReadOwnedObjectOf<CAnimal>());
            m_inner = archive.ReadOwnedObjectOf<CKennel>();
        }
        if (!archive.EndCrcSection())
            ThrowArchiveException(CArchiveException::generic);
    }
    CString m_name;
    CStringArray m_notes;
    std::vector<std::unique_ptr<CAnimal>> m_animals;
    std::unique_ptr<CKennel> m_inner;
};

class CChain : public CObject {
public:
    static const CRuntimeClass kClass;
    // Each link owns the next, so reading or writing the first link recurses through the whole
    // chain.
    explicit CChain(std::unique_ptr<CChain> next = nullptr) : m_next(std::move(next)) {}
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
    void Serialize(CArchive &archive) override {
        if (archive.IsStoring())
            archive << m_next.get();
        else
            m_next = archive.ReadOwnedObjectOf<CChain>();
    }
    std::unique_ptr<CChain> m_next;
};

// The members are the name, the base, the schema, the function that creates an object, and whether
// other schemas are accepted. CAnimal has no such function, so an object of exactly this class
// cannot be loaded.
const CRuntimeClass CAnimal::kClass{"CAnimal", &CObject::kClass};
const CRuntimeClass CDog::kClass{"CDog", &CAnimal::kClass, 1, &CreateObjectOf<CDog>};
const CRuntimeClass CCat::kClass{"CCat", &CAnimal::kClass, 2, &CreateObjectOf<CCat>, true};
const CRuntimeClass CKennel::kClass{"CKennel", &CObject::kClass, 0, &CreateObjectOf<CKennel>};
const CRuntimeClass CChain::kClass{"CChain", &CObject::kClass, 1, &CreateObjectOf<CChain>};
// The list ends with a null pointer, which must stay last. Class names in a file are looked up
// here, so a class left out could not be read.
const CRuntimeClass *const kStored[] = {&CDog::kClass,    &CCat::kClass,   &CAnimal::kClass,
                                        &CKennel::kClass, &CChain::kClass, nullptr};

class Archive : public testing::Test {
protected:
    // The list is global to the program, so the destructor takes it back and leaves nothing behind
    // for other tests.
    Archive() { CRuntimeClass::SetStoredClasses(kStored); }
    ~Archive() override { CRuntimeClass::SetStoredClasses(nullptr); }
};

Bytes Store(const std::function<void(CArchive &)> &store) {
    CMemFile file;
    CArchive archive(&file, CArchive::store);
    store(archive);
    // Closing hands over what is still buffered, so it has to come before the bytes are detached.
    archive.Close();
    return file.Detach();
}

// "done", or what was thrown.
std::string Load(const Bytes &bytes, const std::function<void(CArchive &)> &load) {
    CMemFile file(bytes.data(), UINT(bytes.size()));
    CArchive archive(&file, CArchive::load);
    try {
        load(archive);
        return "done";
    } catch (const CException &exception) {
        const auto *cause = DynamicDownCast<CArchiveException>(&exception);
        const std::string name = exception.GetRuntimeClass().name + (cause ? std::to_string(cause->m_cause) : "");
        return name;
    }
}
std::string Thrown(CArchiveException::Cause cause) { return "CArchiveException" + std::to_string(cause); }

TEST_F(Archive, StoresObjectsBehindTags) {
    CDog a, b;
    CCat c;
    a.m_mark = 0xA1, b.m_mark = 0xA2, c.m_mark = 0xB1;
    const Bytes bytes = Store([&](CArchive &archive) {
        for (const CObject *object : std::initializer_list<const CObject *>{&a, &a, &b, nullptr, &c, &b, &c})
            archive << object;
    });
    // FF FF announces a new class, followed by its schema, the length of its name and the name.
    // Classes and objects share one numbering from 1: CDog is 1, a is 2, b is 3, CCat is 4 and c
    // is 5. A known object is stored as its number, a known class as its number with the top bit
    // set, hence 01 80 before b, and null as 0.
    EXPECT_EQ(Hex(bytes), "FF FF 01 00 04 00 43 44 6F 67 A1 02 00 01 80 A2 00 00 "
                          "FF FF 02 00 04 00 43 43 61 74 B1 03 00 05 00 ");

    EXPECT_EQ(Load(bytes,
                   [](CArchive &archive) {
                       CAnimal *read[7];
                       std::string marks;
                       for (CAnimal *&animal : read) {
                           animal = archive.ReadObjectOf<CAnimal>();
                           marks += Hex({animal ? animal->m_mark : BYTE(0)});
                       }
                       EXPECT_EQ(marks, "A1 A1 A2 00 B1 A2 B1 ");
                       EXPECT_EQ(read[1], read[0]);
                       EXPECT_EQ(read[6]->m_schema, 2u);
                       // A repeated tag returns the same pointer again, so just the first sight of
                       // each animal is deleted. Indexes 1, 5 and 6 are repeats and 3 is null.
                       for (int index : {0, 2, 4})
                           delete read[index];
                   }),
              "done");
}

// A length up to 254 takes one byte. From 255 on, FF is followed by a word, and from 0xFFFE on, by
// FF FF and a double word. The word 0xFFFE itself cannot be a length because it marks wide text.
TEST_F(Archive, LengthPrefixes) {
    const struct {
        int length;
        const char *prefix;
    } texts[] = {
        {0, "00 "}, {254, "FE "}, {255, "FF FF 00 "}, {0xFFFD, "FF FD FF "}, {0xFFFE, "FF FF FF FE FF 00 00 "}};
    for (const auto &row : texts) {
        CString text('x', row.length), read;
        const Bytes bytes = Store([&](CArchive &archive) { archive << text; });
        EXPECT_EQ(Hex(Bytes(bytes.begin(), bytes.end() - row.length)), row.prefix);
        EXPECT_EQ(Load(bytes, [&](CArchive &archive) { archive >> read; }), "done");
        EXPECT_EQ(read, text);
    }
    // A count has no such mark, so 0xFFFE still fits into the word and the longer form begins at
    // 0xFFFF.
    EXPECT_EQ(Hex(Store([](CArchive &archive) { archive.WriteCount(0xFFFE), archive.WriteCount(0xFFFF); })),
              "FE FF FF FF FF FF 00 00 ");
    CString wide;
    // After the mark FF FE FF comes the number of characters, here 2, and then two bytes for each,
    // low byte first. Reading turns them into the code page.
    EXPECT_EQ(Load({0xFF, 0xFE, 0xFF, 2, 'a', 0, 0xE9, 0}, [&](CArchive &archive) { archive >> wide; }), "done");
    EXPECT_EQ(wide, "a\xE9");
}

// A number is stored low byte first but enters the check value high byte first. The word 0x1234
// therefore gives the same value as the bytes 12 34, although the file holds 34 12. The value is
// itself stored low byte first. In the nested case the outer section ends with 98 27 and not with
// the BF 99 of the word alone.
TEST_F(Archive, SectionsCheckNumbersHighByteFirst) {
    const struct {
        std::function<void(CArchive &)> store;
        const char *bytes;
    } cases[] = {
        {[](CArchive &) {}, "00 00 "},
        {[](CArchive &archive) { archive << BYTE(1); }, "01 89 11 "},
        {[](CArchive &archive) { archive << BYTE(16); }, "10 91 18 "},
        {[](CArchive &archive) { archive << WORD(0x1234); }, "34 12 BF 99 "},
        {[](CArchive &archive) { archive.Write("\x12\x34", 2); }, "12 34 BF 99 "},
        {[](CArchive &archive) { archive.BeginCrcSection(), archive << WORD(0x1234), archive.EndCrcSection(); },
         "34 12 BF 99 98 27 "},
    };
    for (const auto &row : cases) {
        const Bytes bytes = Store([&](CArchive &archive) {
            archive.BeginCrcSection();
            row.store(archive);
            archive.EndCrcSection();
        });
        EXPECT_EQ(Hex(bytes), row.bytes);
    }
    EXPECT_EQ(Load({},
                   [](CArchive &archive) {
                       // The loop opens one section more than the limit. Opening reads nothing, so
                       // empty data suffices and the exception comes from the limit.
                       for (int i = 0; i <= CArchive::kMaxSections; ++i)
                           archive.BeginCrcSection();
                   }),
              Thrown(CArchiveException::generic));
}

// Numbers, short runs and long runs of bytes give the value of a plain loop over them.
TEST_F(Archive, CheckValueOfManyBytes) {
    // After the six bytes fed as numbers, 997 remain. That is a prime, so any step wider than one
    // byte leaves a remainder to deal with.
    Bytes bytes(1003);
    CCheckValue plain, quick;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        plain.FeedByte(bytes[i] = BYTE(i * 37 + i / 5));
    // The bytes are joined with the first one highest, because that is the order in which a number
    // is fed.
    quick.FeedDword(DWORD(bytes[0]) << 24 | bytes[1] << 16 | bytes[2] << 8 | bytes[3]);
    quick.FeedWord(WORD(bytes[4] << 8 | bytes[5]));
    quick.FeedBytes(bytes.data() + 6, bytes.size() - 6);
    EXPECT_EQ(WORD(quick), WORD(plain));
}

TEST_F(Archive, RefusesDamagedData) {
    // The temporary string lives until the end of the statement, which is long enough to receive
    // the text and drop it.
    const auto readText = [](CArchive &archive) { archive >> *std::make_unique<CString>(); };
    const auto readDog = [](CArchive &archive) { archive.ReadOwnedObjectOf<CDog>(); };
    const auto readAny = [](CArchive &archive) { delete archive.ReadObjectOf<CObject>(); };
    // Each row holds the bytes of one damaged or unusual file. A length of 0xFFFFFFFF before three
    // letters must fail without reserving that much memory's worth of text, and index 5 fails
    // because nothing has been numbered yet. CDog with schema 2 is refused, since its own is 1,
    // while CCat with schema 1 loads, as its class accepts others.
    const struct {
        const char *what;
        Bytes bytes;
        std::function<void(CArchive &)> load;
        std::string thrown;
    } cases[] = {
        {"length beyond the file",
         {0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 'a', 'b', 'c'},
         readText,
         Thrown(CArchiveException::endOfFile)},
        {"count beyond the file",
         {3, 0, 1, 1},
         [](CArchive &archive) { archive.ReadCountOf(1); },
         Thrown(CArchiveException::endOfFile)},
        {"unknown index", {5, 0}, readAny, Thrown(CArchiveException::badIndex)},
        {"unknown class index", {5, 0x80}, readAny, Thrown(CArchiveException::badIndex)},
        {"long index", {0xFF, 0x7F, 0xFF, 0xFF, 0xFF, 0xFF}, readAny, Thrown(CArchiveException::badIndex)},
        {"unknown class", {0xFF, 0xFF, 1, 0, 2, 0, 'C', 'X'}, readAny, Thrown(CArchiveException::badClass)},
        {"long class name", {0xFF, 0xFF, 1, 0, 64, 0, 'C', 'X'}, readAny, Thrown(CArchiveException::badClass)},
        {"wrong class", {0xFF, 0xFF, 2, 0, 4, 0, 'C', 'C', 'a', 't', 1}, readDog, Thrown(CArchiveException::badClass)},
        {"other schema",
         {0xFF, 0xFF, 2, 0, 4, 0, 'C', 'D', 'o', 'g', 1},
         readAny,
         Thrown(CArchiveException::badSchema)},
        {"schema of a versionable class", {0xFF, 0xFF, 1, 0, 4, 0, 'C', 'C', 'a', 't', 1}, readAny, "done"},
        {"never stored",
         {0xFF, 0xFF, 1, 0, 7, 0, 'C', 'A', 'n', 'i', 'm', 'a', 'l'},
         readAny,
         "CNotSupportedException"},
    };
    for (const auto &row : cases)
        EXPECT_EQ(Load(row.bytes, row.load), row.thrown) << row.what;
}

TEST_F(Archive, NestingHasALimit) {
    // The first depth is just allowed and the second is one too deep, so a shifted comparison in
    // the archive shows up on either side.
    for (int depth : {CArchive::kMaxObjectNesting, CArchive::kMaxObjectNesting + 1}) {
        // The first link spells out its class, which gets number 1. Every further link is the tag
        // 0x8001 and nothing else, and the two zero bytes added at the end are the null behind the
        // last link.
        Bytes bytes = {0xFF, 0xFF, 1, 0, 6, 0, 'C', 'C', 'h', 'a', 'i', 'n'};
        auto chain = std::make_unique<CChain>();
        for (int i = 1; i < depth; ++i) {
            bytes.insert(bytes.end(), {1, 0x80});
            chain = std::make_unique<CChain>(std::move(chain));
        }
        bytes.insert(bytes.end(), {0, 0});
        const std::string outcome = depth > CArchive::kMaxObjectNesting ? Thrown(CArchiveException::generic) : "done";
        EXPECT_EQ(Load(bytes, [](CArchive &archive) { archive.ReadOwnedObjectOf<CChain>(); }), outcome);
        // Storing obeys the same limit. Load is given no bytes and serves to catch what Store
        // throws; within the limit, the inner check compares the bytes written.
        EXPECT_EQ(Load({}, [&](CArchive &) { EXPECT_EQ(Store([&](CArchive &a) { a << chain.get(); }), bytes); }),
                  outcome);
    }
}

// Whatever happens to the bytes, reading ends in an exception or in a sound object.
TEST_F(Archive, SurvivesAnyDamage) {
    CKennel kennel;
    kennel.m_name = "Far Oaks";
    kennel.m_notes = {"one", "two"};
    // Dog, cat, dog: this order brings in a second class and then a class already numbered, so
    // damage also hits tags that refer back.
    for (int i = 0; i < 3; ++i)
        kennel.m_animals.push_back(i == 1 ? std::unique_ptr<CAnimal>(new CCat) : std::unique_ptr<CAnimal>(new CDog));
    kennel.m_inner = std::make_unique<CKennel>();
    const Bytes whole = Store([&](CArchive &archive) { archive << &kennel; });
    const auto read = [](CArchive &archive) { archive.ReadOwnedObjectOf<CKennel>(); };
    ASSERT_EQ(Load(whole, read), "done");
    // Every shorter piece, the empty one included, must be seen as cut off. The last bytes are
    // check values, so even a loss of one byte leaves something to read.
    for (std::size_t length = 0; length < whole.size(); ++length)
        EXPECT_EQ(Load(Bytes(whole.begin(), whole.begin() + length), read), Thrown(CArchiveException::endOfFile));
    for (std::size_t i = 0; i < whole.size(); ++i)
        for (int value = 0; value < 256; ++value) {
            Bytes damaged = whole;
            damaged[i] = BYTE(value);
            // The outcome is not compared, because some values still load, among them the original
            // byte. What counts is that nothing crashes or throws a foreign exception.
            Load(damaged, read);
        }
}

// The same bytes through every way of buffering.
TEST_F(Archive, BuffersNeverShow) {
    // The same steps store and load, in runs of 4, 3 and 1000 bytes. They fit into some of the
    // buffers below and exceed others, so both short and direct transfers have to keep their
    // order.
    const auto exchange = [](CArchive &archive, std::string &log) {
        std::string large(1000, 'L'), small = "abc";
        DWORD number = 0x01020304;
        archive.BeginCrcSection();
        for (int i = 0; i < 100; ++i) {
            SerializeValues(archive, number);
            for (std::string *run : {&small, &large})
                if (archive.IsStoring())
                    archive.Write(run->data(), UINT(run->size()));
                else
                    archive.ReadExactly(run->data(), UINT(run->size()));
        }
        // On loading, this compares the value computed over all 100 rounds with the stored one, so
        // a lost or doubled byte gives "differs".
        log += archive.EndCrcSection() ? "fits " : "differs ";
        log += std::to_string(number) + small + large.substr(998);
    };
    const std::string path = testing::TempDir() + "/archive_test";
    std::string log;
    const Bytes inMemory = Store([&](CArchive &archive) { exchange(archive, log); });
    {
        CFile file(path.c_str(), CFile::modeCreate | CFile::modeReadWrite);
        CArchive archive(&file, CArchive::store, 128);
        exchange(archive, log);
        // The file length is right only after the archive has handed over its last buffer. The
        // file itself stays open and is read back from the start.
        archive.Close();
        ASSERT_EQ(file.GetLength(), std::int64_t(inMemory.size()));
        file.SeekToBegin();
        Bytes onDisk(inMemory.size());
        file.Read(onDisk.data(), UINT(onDisk.size()));
        EXPECT_EQ(onDisk, inMemory);
    }
    for (int bufferSize : {1, 200, 4096}) {
        CFile file(path.c_str(), CFile::modeRead);
        // The memory belongs to the test. It is declared before the archive so that it is
        // destroyed after it.
        Bytes buffer(bufferSize);
        CArchive archive(&file, CArchive::load, bufferSize, buffer.data());
        log.clear();
        exchange(archive, log);
        EXPECT_EQ(log, "fits 16909060abcLL");
        BYTE beyond;
        // Read answers 0 at the end of the data instead of throwing, which also shows that nothing
        // was left over.
        EXPECT_EQ(archive.Read(&beyond, 1), 0u);
    }
    {
        CFile file(path.c_str(), CFile::modeRead);
        CArchive archive(&file, CArchive::load);
        WORD first;
        archive >> first;
        archive.Close(); // gives back what nobody read
        EXPECT_EQ(file.GetPosition(), 2);
    }
    CFile::Remove(path.c_str());
}

class CCountedObject : public CObject {
public:
    explicit CCountedObject(int size) : m_size(size) {}
    // In the counting pass an object announces its size through AddProgress, and the sum becomes
    // the total that later reports show.
    void CountArchiveSize(CArchive &archive) override { archive.AddProgress(m_size); }
    int m_size;
};

class CReportingArchive : public CArchive {
public:
    using CArchive::CArchive;
    void OnBeginProgress(int done, int total) override { m_log += Line(done, total); }
    void OnProgress(int done, int total) override { m_log += Line(done, total); }
    static std::string Line(int done, int total) { return std::to_string(done) + "/" + std::to_string(total) + " "; }
    std::string m_log;
};

// A report follows when the amount since the last one exceeds a step that grows with the total.
// With 1000 the step is 2, so seven single units report at 3 and 6 and the seventh stays silent.
// With 499, and with nothing to count, the reports come at every second unit.
TEST_F(Archive, ReportsProgressInSteps) {
    const struct {
        int total, amount, times;
        const char *log;
    } cases[] = {
        {1000, 1, 7, "0/1000 3/1000 6/1000 "},
        {499, 1, 5, "0/499 2/499 4/499 "},
        {0, 1, 2, "0/0 2/0 "},
    };
    for (const auto &row : cases) {
        CMemFile file;
        CReportingArchive archive(&file, CArchive::store);
        CCountedObject object(row.total);
        archive.BeginProgress(object);
        for (int i = 0; i < row.times; ++i)
            archive.AddProgress(row.amount);
        EXPECT_EQ(archive.m_log, row.log);
    }
}

TEST_F(Archive, ReadsClassesWithoutObjects) {
    const Bytes bytes = Store([](CArchive &archive) {
        for (int i = 0; i < 3; ++i)
            archive.WriteClass(CCat::kClass);
    });
    Load(bytes, [](CArchive &archive) {
        EXPECT_EQ(archive.ReadClass(), &CCat::kClass);
        UINT schema = 0;
        // The schema is delivered here although the class was already met in the first read. CCat
        // passes as a kind of CAnimal but is refused as a CDog below.
        EXPECT_EQ(archive.ReadClass(&CAnimal::kClass, &schema), &CCat::kClass);
        EXPECT_EQ(schema, 2u);
        EXPECT_THROW(archive.ReadClass(&CDog::kClass), CArchiveException);
    });
}

TEST_F(Archive, ValuesFedByHandCheckLikeStoredOnes) {
    const Bytes stored = Store([](CArchive &archive) {
        archive.BeginCrcSection();
        archive << BYTE(1) << WORD(0x0203) << DWORD(0x04050607);
        archive.EndCrcSection();
    });
    const Bytes fed = Store([](CArchive &archive) {
        archive.BeginCrcSection();
        archive.UpdateCrcByte(1);
        archive.UpdateCrcWord(0x0203);
        archive.UpdateCrcDword(0x04050607);
        archive.EndCrcSection();
    });
    // Feeding by hand writes nothing, so fed holds just the two bytes of the check value, and they
    // must equal the last two of the stored section.
    EXPECT_EQ(fed, Bytes(stored.end() - 2, stored.end()));
}

} // namespace
