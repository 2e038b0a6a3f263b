/*
 * Checks that the program's first window widens with the desktop's font. Each measurement starts
 * the program on a desktop with a home folder of its own, where the font already stands in the KDE
 * settings, and asks for the focused window's width.
 */
#include "tests/day/desktop.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>

namespace fs = std::filesystem;

namespace {

// The width of the first window on a desktop whose texts have that many points.
int MeasureFirstWindow(int points) {
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "watched_stirpex";
    CDesktop desktop(fs::path(testing::TempDir()) / "hands" / ("points_" + std::to_string(points)));
    fs::create_directories(desktop.Home() / ".config");
    // The stream is a temporary, so the file is closed and complete before the program starts.
    std::ofstream(desktop.Home() / ".config/kdeglobals")
        << "[General]\nfont=Liberation Sans," << points << ",-1,5,50,0,0,0,0,0\n";
    desktop.Start("/usr/bin/env", {"XDG_CURRENT_DESKTOP=KDE", "KDE_SESSION_VERSION=5", program});
    desktop.WaitForWindow("New Database");
    const std::string place = desktop.RunTool({"xdotool", "getwindowfocus", "getwindowgeometry", "--shell"});
    int width = 0;
    // Without WIDTH= the scan begins at the closing null and width stays 0, which fails the check
    // for more than 0.
    std::sscanf(place.c_str() + std::min(place.find("WIDTH="), place.size()), "WIDTH=%d", &width);
    return width;
}

TEST(Sizes, GrowWithTheDesktopsFont) {
    const int usual = MeasureFirstWindow(10);
    EXPECT_GT(usual, 0);
    EXPECT_EQ(MeasureFirstWindow(11), usual);
    EXPECT_EQ(MeasureFirstWindow(15), usual * 3 / 2);
}

} // namespace
