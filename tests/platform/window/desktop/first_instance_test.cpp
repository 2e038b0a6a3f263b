/*
 * Checks that the first instance claims a Unix socket in a folder and that later claims fail while
 * it lives. The folder comes from the settings or, if that path is too long, from XDG_RUNTIME_DIR;
 * without a usable one each claim succeeds.
 */
#include "platform/window/desktop/first_instance.h"

#include "platform/data/system/settings_store.h"

#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <sys/socket.h>
#include <sys/un.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {

BOOL CanConnect(const std::string &path) {
    sockaddr_un address{AF_UNIX, {}};
    std::strncpy(address.sun_path, path.c_str(), sizeof address.sun_path - 1);
    const int channel = socket(AF_UNIX, SOCK_STREAM, 0);
    return connect(channel, reinterpret_cast<sockaddr *>(&address), sizeof address) == 0;
}

// The child gives up its group first, since it could no longer do so as another user. If either
// step fails the answer counts as yes, so the test can't pass by mistake.
BOOL CanAnotherUserConnect(const std::string &path) {
    constexpr int kNobody = 65534;
    const pid_t child = fork();
    if (child == 0)
        _exit(setgid(kNobody) != 0 || setuid(kNobody) != 0 || CanConnect(path));
    int result = 0;
    waitpid(child, &result, 0);
    return result != 0;
}

TEST(FirstInstance, IsReachedThroughTheUsersOwnFolderOnly) {
    const std::filesystem::path folder = testing::TempDir() + "first_instance_" + std::to_string(getpid());
    unsetenv("XDG_RUNTIME_DIR");
    CSettingsStore::Get().SetFolder(folder.c_str());
    {
        CFirstInstance first;
        EXPECT_TRUE(first.Claim(""));
        EXPECT_FALSE(CFirstInstance().Claim("Herd.sdg"));
        ASSERT_FALSE(std::filesystem::is_empty(folder));
        const std::string channel = std::filesystem::directory_iterator(folder)->path();
        EXPECT_TRUE(CanConnect(channel));
        if (geteuid() == 0) {
            EXPECT_FALSE(CanAnotherUserConnect(channel));
        }
    }
    std::filesystem::remove_all(folder);

    // A socket address on Linux holds 108 bytes, fewer than this name alone. Two settings folders
    // must still get separate channels in the shared runtime folder.
    const std::string longHome = folder / std::string(120, 'h');
    std::filesystem::create_directories(longHome);
    setenv("XDG_RUNTIME_DIR", folder.c_str(), TRUE);
    {
        CFirstInstance first, other;
        for (CFirstInstance *instance : {&first, &other}) {
            CSettingsStore::Get().SetFolder((longHome + (instance == &first ? "" : "/other")).c_str());
            EXPECT_TRUE(instance->Claim(""));
            EXPECT_FALSE(CFirstInstance().Claim("")) << "through a path that is short enough";
        }
    }
    unsetenv("XDG_RUNTIME_DIR");
    std::filesystem::remove_all(folder);

    // Nothing can be created below a device.
    CSettingsStore::Get().SetFolder("/dev/null/settings");
    CFirstInstance first;
    EXPECT_TRUE(first.Claim(""));
    EXPECT_TRUE(CFirstInstance().Claim("")) << "without a folder, each works by itself";
    CSettingsStore::Get().SetFolder(folder.c_str());
}

} // namespace
