#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

// With the sanitizers, undefined behaviour fails its test, and an abort says where it stood.
extern "C" const char *__ubsan_default_options() { return "halt_on_error=1:print_stacktrace=1"; }
extern "C" const char *__asan_default_options() { return "handle_abort=1"; }
extern "C" const char *__lsan_default_suppressions() { return "leak:libfontconfig"; } // it keeps its settings for good

// Tests run side by side, so each program writes below a temporary folder of its own.
int main(int argc, char **argv) {
    std::string folder = std::filesystem::temp_directory_path() / "stirpex-test-XXXXXX";
    if (mkdtemp(folder.data()))
        setenv("TEST_TMPDIR", folder.c_str(), 1);
    setenv("CUPS_SERVER", (folder + "/no-server").c_str(), 1); // no test reaches a real printer
    testing::InitGoogleTest(&argc, argv);
    const int result = RUN_ALL_TESTS();
    std::error_code ignored;
    std::filesystem::remove_all(folder, ignored);
    return result;
}
