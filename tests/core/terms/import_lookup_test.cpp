/*
 * Checks that an import lookup table is read from its file once and kept until
 * ClearImportLookupTables, even when opening failed.
 */
#include "core/terms/import_lookup.h"

#include "tests/core/program/message_script.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace {

TEST(ImportLookup, EachFileIsReadOnce) {
    const std::string path = testing::TempDir() + "lookup_" + std::to_string(getpid()) + ".txt";
    const CString name(path);
    CMessageScript messages;
    messages.Expect("Failed to open");
    EXPECT_EQ(GetImportLookupTable(name).GetCount(), 0);
    std::ofstream(path) << "rd, Red \nBlk,Black\n";
    // The file exists by now, but the empty table of the failed attempt is still served.
    EXPECT_EQ(GetImportLookupTable(name).GetCount(), 0);

    ClearImportLookupTables();
    // Keys are found whatever their case, and blanks around a value are dropped.
    const CString *colour = GetImportLookupTable(name).Lookup("RD");
    ASSERT_TRUE(colour);
    EXPECT_EQ(*colour, "Red");
    std::filesystem::remove(path);
    EXPECT_EQ(&GetImportLookupTable(name), &GetImportLookupTable(name));
    ClearImportLookupTables();
}

} // namespace
