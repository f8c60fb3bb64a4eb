#include "engine/device/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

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

    // A folder has the same name as the new file: writing fails and leaves no temporary file behind.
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
    const std::string folder = fmt::format("{}karnvelde-preferences-{}", testing::TempDir(), getpid());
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
    // A value of another type counts as missing.
    EXPECT_EQ(Preferences::GetInt("name", 5), 5);
    EXPECT_EQ(Preferences::GetText("level", "none"), "none");
}

TEST_F(PreferencesTest, ADamagedFileIsSetAsideAndWhatCanBeReadGoesOn) {
    constexpr int kCount = 4000;
    const auto nameOf = [](int i) { return fmt::format("setting {:04}", i); };
    std::string file;
    Start();
    file = Files::PersistentFolder() + "/preferences.db";
    for (int i = 0; i < kCount; ++i) Preferences::SetInt(nameOf(i), i + 1);
    engine.reset();

    std::string content = Files::ReadText(file);
    content.replace(content.size() / 2, 100, std::string(100, '\xFF'));
    for (const std::string& damaged : {content, std::string(5000, 'x')}) {
        Files::Write(file, damaged);
        Start();
        int left = 0;
        for (int i = 0; i < kCount; ++i) left += Preferences::GetInt(nameOf(i)) == i + 1;
        EXPECT_GE(left, damaged == content ? kCount * 9 / 10 : 0);
        EXPECT_EQ(Files::ReadText(file + ".damaged"), damaged);
        Preferences::SetInt("level", 2);
        engine.reset();
        Start();
        EXPECT_EQ(Preferences::GetInt("level"), 2);
        engine.reset();
    }
}

// While an object of this class exists, no file can grow, as on a full disk.
class FullDisk {
public:
    FullDisk() {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit full{0, before_.rlim_max};
        setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before_); }

private:
    rlimit before_;
};

TEST_F(PreferencesTest, AFullDiskLosesNone) {
    for (const bool isKilled : {false, true}) {
        Start();
        Preferences::SetInt("old", 1);
        Preferences::SetInt("changed", 1);
        // If the game is killed, the journal of the database stays beside its file.
        const std::string file = Files::PersistentFolder() + "/preferences.db";
        const std::string main = Files::ReadText(file), journal = Files::ReadText(file + "-wal");
        engine.reset();
        if (isKilled) Files::Write(file, main), Files::Write(file + "-wal", journal);
        int old = 0;
        {
            const FullDisk disk;
            Start();
            old = Preferences::GetInt("old");
            Preferences::SetInt("changed", 2);
            Preferences::SetInt("new", 3);
        }
        EXPECT_EQ(old, 1);
        Preferences::SetInt("later", 4);  // the disk has room again
        engine.reset();
        Start();
        EXPECT_EQ(Preferences::GetInt("old"), 1);
        EXPECT_EQ(Preferences::GetInt("changed"), 2);
        EXPECT_EQ(Preferences::GetInt("new"), 3);
        EXPECT_EQ(Preferences::GetInt("later"), 4);
        engine.reset();
    }
}

}  // namespace
