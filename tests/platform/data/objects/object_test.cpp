/*
 * Makes an object from the name of its class and checks that thrown errors carry the right cause
 * and text. Two small classes form a chain below CObject through their kClass records, which are
 * handed to CRuntimeClass as a list, searched by name and cleared again. The exception test walks
 * through a table and needs no such preparation.
 */
#include "platform/data/base/exceptions.h"

#include <gtest/gtest.h>

namespace {

struct CAnimal : CObject {
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};
struct CDog : CAnimal {
    static const CRuntimeClass kClass;
    const CRuntimeClass &GetRuntimeClass() const override { return kClass; }
};
// CAnimal is given no creator, so CreateObject yields null for it; CDog names one.
const CRuntimeClass CAnimal::kClass{"CAnimal", &CObject::kClass};
const CRuntimeClass CDog::kClass{"CDog", &CAnimal::kClass, 1, &CreateObjectOf<CDog>};

} // namespace

TEST(Objects, KnowTheirClassAndAreMadeByItsName) {
    // The null ends the list, and static storage keeps it alive while CRuntimeClass refers to it.
    static const CRuntimeClass *const kStored[] = {&CAnimal::kClass, &CDog::kClass, nullptr};
    CRuntimeClass::SetStoredClasses(kStored);
    EXPECT_EQ(CRuntimeClass::FromName("CCat"), nullptr);
    EXPECT_EQ(CAnimal::kClass.CreateObject(), nullptr);

    const std::unique_ptr<CObject> dog(CRuntimeClass::FromName("CDog")->CreateObject());
    // The dog has to be made before this, since FromName finds nothing afterwards; the object
    // still knows its class.
    CRuntimeClass::SetStoredClasses(nullptr);
    EXPECT_TRUE(dog->IsKindOf(CAnimal::kClass));
    EXPECT_EQ(DynamicDownCast<CException>(dog.get()), nullptr);
    EXPECT_EQ(CRuntimeClass::FromName("CDog"), nullptr);
}

TEST(Exceptions, TellTheirCause) {
    static const struct {
        int error;
        CFileException::Cause cause;
        const char *text;
    } kCases[] = {
        {ENOENT, CFileException::fileNotFound, "/p/x.sdg was not found."},
        {ENOSPC, CFileException::diskFull, "/p/x.sdg could not be written because the disk is full."},
        {EEXIST, CFileException::alreadyExists, "/p/x.sdg already exists."},
        {ENOMEM, CFileException::generic, "/p/x.sdg could not be used."},
    };
    for (const auto &row : kCases) {
        try {
            ThrowFileException(CFileException::CauseOfErrno(row.error), row.error, "/p/x.sdg");
        } catch (const CException &e) {
            EXPECT_EQ(e.GetErrorMessage(), row.text);
            EXPECT_EQ(dynamic_cast<const CFileException &>(e).m_cause, row.cause);
        }
    }
    EXPECT_EQ(CArchiveException(CArchiveException::badSchema).GetErrorMessage(),
              "The file was written by a newer version of the program.");
}
