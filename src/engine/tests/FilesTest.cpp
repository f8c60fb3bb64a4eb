#include "engine/device/Files.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>

#include "engine/Engine.h"
#include "engine/device/Preferences.h"

namespace {

class FilesTest : public testing::Test {
protected:
    Engine engine;
    std::string folder = Files::PrivateFolder();
};

TEST_F(FilesTest, AFileIsReplacedAsAWhole) {
    const std::string path = folder + "/maps/world.txt";
    Files::Write(path, "\xEF\xBB\xBFlong ago");
    EXPECT_EQ(Files::ReadText(path), "long ago");
    Files::Write(path, "now");
    Files::Append(path, " and then");
    EXPECT_EQ(Files::Size(path), 12);
    EXPECT_EQ(Files::ReadText(path), "now and then");
    EXPECT_EQ(Files::ListAll(folder), std::vector<std::string>{"maps/world.txt"});
    EXPECT_FALSE(Files::Exists(folder + "/maps"));

    // A folder stands in the way of the new content: the write fails and leaves nothing behind.
    Files::CreateFolder(folder + "/taken/inner");
    EXPECT_THROW(Files::Write(folder + "/taken", "x"), FileError);
    EXPECT_TRUE(Files::List(folder).empty());
    EXPECT_THROW(Files::Read(folder + "/missing"), FileError);
    EXPECT_THROW(Files::Read(folder + "/maps"), FileError);
    Files::Delete(folder + "/missing");
}

TEST_F(FilesTest, NamesFromOutsideStayInTheFolder) {
    EXPECT_EQ(Files::Inside("/a", "b/c..d.txt"), "/a/b/c..d.txt");
    for (const char* name : {"", "../b", "b/../../c", "/etc/passwd", "..\\b", "b/", ".", "./b", ".."})
        EXPECT_FALSE(Files::Inside("/a", name)) << name;
    EXPECT_FALSE(Files::Inside("/a", std::string_view("b\0c", 3)));
}

TEST_F(FilesTest, PackagedFilesAreFoundByBothOfTheirNames) {
    Files::SetPackageFolder(folder);
    Files::Write(folder + "/AssetBundle/ui", "bundle");
    EXPECT_EQ(Files::ReadText(Files::PackageFolder() + "!assets/AssetBundle/ui"), "bundle");
    EXPECT_EQ(Files::ReadText("jar:file://" + Files::PackageFolder() + "!/assets/AssetBundle/ui"), "bundle");
    EXPECT_TRUE(Files::Exists(Files::PackageFolder() + "!assets/AssetBundle/ui"));
}

TEST(DeviceFolderTest, WithoutASettingEverythingGoesWithTheEngine) {
    std::string folder;
    {
        Engine engine;
        folder = Files::PersistentFolder();
        Preferences::SetInt("a", 1);
        EXPECT_TRUE(std::filesystem::exists(folder));
    }
    EXPECT_FALSE(std::filesystem::exists(folder));
}

class PreferencesTest : public testing::Test {
protected:
    ~PreferencesTest() override { std::filesystem::remove_all(folder); }
    void Start() {
        engine.emplace();
        Files::SetDeviceFolder(folder);
    }
    const std::string folder = testing::TempDir() + "karnvelde-preferences";
    std::optional<Engine> engine;
};

TEST_F(PreferencesTest, TheySurviveAKill) {
    EXPECT_EXIT(
        {
            Start();
            Preferences::SetInt("level", -7);
            Preferences::SetFloat("SystemMusic", 33.3f);
            Preferences::SetText("name", "Ánna_");
            Preferences::SetText("gone", "x");
            Preferences::Delete("gone");
            std::raise(SIGKILL);
        },
        testing::KilledBySignal(SIGKILL), "");
    Start();
    EXPECT_EQ(Preferences::GetInt("level"), -7);
    EXPECT_EQ(Preferences::GetFloat("SystemMusic"), 33.3f);
    EXPECT_EQ(Preferences::GetText("name"), "Ánna_");
    EXPECT_FALSE(Preferences::Has("gone"));
    EXPECT_FALSE(Preferences::Has("Level"));
    // Another kind than the stored one reads as missing.
    EXPECT_EQ(Preferences::GetInt("name", 5), 5);
    EXPECT_EQ(Preferences::GetText("level", "none"), "none");
}

TEST_F(PreferencesTest, ADamagedFileStartsAnew) {
    Start();
    Files::Write(Files::PersistentFolder() + "/preferences.db", std::string(5000, 'x'));
    const auto before = SetLogSink([](LogLevel, std::string_view) {});
    Preferences::SetInt("level", 2);
    SetLogSink(before);
    EXPECT_EQ(Preferences::GetInt("level"), 2);
}

}  // namespace
