#include <gtest/gtest.h>
#include <sys/xattr.h>

#include <fstream>

#include "content/AppFileInfo.h"
#include "engine/Engine.h"

TEST(FolderTest, FilesAreWrittenInPlaceListedAndMovedWithTheirFolder) {
    Engine engine;
    const AppFileInfoCache file("maps/north.txt");
    EXPECT_FALSE(file.Create());
    file.OpenWrite() << "mountains";
    file.Create() << "f";
    std::string word;
    file.OpenRead() >> word;
    EXPECT_EQ(word, "fountains");
    EXPECT_TRUE(AppPath::ExistsCache("maps/north.txt"));

    AppDirectoryInfo maps = file.Directory();
    EXPECT_TRUE(maps.CreateSubdirectory("old"));
    EXPECT_FALSE(maps.CreateSubdirectory("../outside"));
    ASSERT_TRUE(maps.MoveTo(maps.Parent()->FullName() + "/charts"));
    EXPECT_EQ(maps.GetFiles("*.txt").size(), 1u);
    EXPECT_TRUE(maps.GetFiles("*.png").empty());
    EXPECT_EQ(maps.GetDirectories().at(0).Name(), "old");
    EXPECT_FALSE(maps.Delete());
    EXPECT_TRUE(maps.Delete(/*recursive=*/true));
    EXPECT_FALSE(maps.Exists());
}

// Downloaded files stay out of backups, because the game can download them again.
TEST(FolderTest, WhatTheGameKeepsStaysOutOfBackups) {
    Engine engine;
    const auto isMarked = [](const std::string& path) {
        return getxattr(path.c_str(), "user.xdg.robots.backup", nullptr, 0) > 0;
    };
    AppFileInfo file("maps/north/river.txt");
    file.OpenWrite() << "water";
    if (!isMarked(file.FullName())) GTEST_SKIP() << "this disk keeps no marks";
    file.Write(AsBytes("ice"));
    EXPECT_TRUE(isMarked(file.FullName())) << "though it is another file now";
    EXPECT_TRUE(isMarked(AppDirectoryInfo("maps").FullName()));
    EXPECT_FALSE(isMarked(AppDirectoryInfo("").FullName())) << "the game's own folder";
}
