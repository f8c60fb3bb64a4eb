#include <gmock/gmock.h>

#include "ContentService.h"
#include "KilledGame.h"

namespace {

using testing::ElementsAre;

class UpdateTest : public ContentServiceTest {
protected:
    // Starts the game again after it was killed.
    void Restart() { content.LoadStorageManifest(); }
};

TEST_F(UpdateTest, OnlyWhatHasChangedIsNeededAndOldFilesStayUntilThen) {
    service.PutText("ui/a", "first a");
    service.PutText("ui/b", "first b");
    service.PutText("ui/c", "first c");
    service.Publish();
    Restart();
    EXPECT_TRUE(content.IsLocalOnly);
    ASSERT_TRUE(Update());
    EXPECT_FALSE(content.GetNeedUpdateBundleList());  // there was no older manifest to compare with
    for (const char* key : {"ui/a", "ui/b", "ui/c"}) AppResourceManager::Download(key, "Test", nullptr);
    ASSERT_TRUE(Wait([&] { return !content.IsDownload(); }));

    service.PutText("ui/a", "second a");
    service.PutText("ui/b", "second b");
    service.manifest.assets.pop_back();
    service.Publish();
    content.DownloadManifest();
    ASSERT_TRUE(Wait([&] { return !content.IsDownload(); }));
    EXPECT_THAT(*content.GetNeedUpdateBundleList(), ElementsAre("ui/a", "ui/b"));
    EXPECT_FALSE(content.IsDownloaded("ui/a"));
    AppResourceManager::Download("ui/a", "Test", {service.content, &AppAssetManager::RecordUpdateDone});
    ASSERT_TRUE(Wait([&] { return !content.IsDownload(); }));

    // The game is killed during the update and started again. The update then begins anew.
    Restart();
    EXPECT_EQ(content.Version(), 1u);
    EXPECT_FALSE(content.IsLocalOnly || content.IsDownloaded("ui/a"));
    EXPECT_TRUE(content.IsDownloaded("ui/b") && content.IsDownloaded("ui/c"));
    content.DownloadManifest();
    ASSERT_TRUE(Wait([&] { return !content.IsDownload(); }));
    EXPECT_THAT(*content.GetNeedUpdateBundleList(), ElementsAre("ui/b"));

    ASSERT_TRUE(Update());
    Restart();
    EXPECT_EQ(content.Version(), 2u);
    EXPECT_EQ(Stored("ui/a") + Stored("ui/b") + Stored("ui/c"), "second asecond b");
}

TEST_F(UpdateTest, AManifestThatWasTamperedWithIsNotUsed) {
    service.PutText("ui/a", "a");
    service.Publish();
    ASSERT_TRUE(Update());
    Files::Append(AppAssetManager::PathManifest(), "!");
    Restart();
    EXPECT_TRUE(content.IsLocalOnly);
    EXPECT_FALSE(Files::Exists(AppAssetManager::PathManifest()) || content.IsManifestChecksum());
}

TEST_F(UpdateTest, FilesOfTheAppsPackageCanBeCopiedForOtherLibraries) {
    for (const char* key : {"sound/tap.ogg", "sound/sound004.ogg", "string/strings.sqlite3", "ui/a"}) {
        service.PutText(key, key);
        service.manifest.assets.back().localStreaming = true;
        service.manifest.assets.back().version = 0;
        Files::Write(Files::PackageFolder() + "/AssetBundle/" + key, key);
    }
    service.Publish();
    ASSERT_TRUE(Update());
    const auto resources = AppResourceManager::Instance();
    resources->StartRoutine(resources->CopyBaniry());
    resources->StartRoutine(resources->CopyStringSqlite3());
    ASSERT_TRUE(Wait([&] { return !Stored("sound/tap.ogg").empty(); }));
    EXPECT_EQ(Stored("sound/tap.ogg") + Stored("string/strings.sqlite3"), "sound/tap.oggstring/strings.sqlite3");
    EXPECT_EQ(Stored("sound/sound004.ogg") + Stored("ui/a"), "");
}

TEST_F(UpdateTest, EverythingDownloadedCanBeDeleted) {
    service.PutText("ui/a", "a");
    service.Publish();
    ASSERT_TRUE(Update());
    AppResourceManager::Download("ui/a", "Test", nullptr);
    ASSERT_TRUE(Wait([&] { return content.IsDownloaded("ui/a"); }));
    content.DeleteStorage();
    EXPECT_FALSE(content.IsDownloaded("ui/a") || Files::FolderExists(AppAssetManager::PathPrivate()));
}

// ---- A game that is killed again and again while it updates its content and saves ----

const std::pair<const char*, size_t> kBundles[] = {{"ui/small", 1000}, {"ui/other", 8000}, {"sound/large", 60'000}};

std::string TextOf(size_t size, uint32_t version) {
    return fmt::format("{}:", version) + std::string(size, static_cast<char>('a' + version % 26));
}

// Updates the game's content to one version after the other, without end.
template <class Report>
[[noreturn]] void KeepUpdating(Engine& engine, ContentService& service, const Report& report) {
    service.manifest.version = AppResourceManager::Version();
    while (true) {
        for (const auto& [key, size] : kBundles) service.PutText(key, TextOf(size, service.manifest.version + 1));
        service.Publish();
        service.Update(engine, [&] { report(0); });
    }
}

TEST(KilledGameTest, AnUpdateLeavesEveryFileOldOrNew) {
    constexpr int kKills = 60;
    const DeviceFolder folder;
    Files::Write(folder + "/package/AssetBundle/manifest", AppManifestData().Write());
    std::mt19937 random(7);
    uint32_t version = 0, longest = 20'000;  // `longest`: microseconds after which a game is killed at the latest
    for (int kills = 0; kills <= kKills && !HasFailure(); ++kills) {
        SCOPED_TRACE(fmt::format("after {} kills", kills));
        Engine engine;
        Files::SetDeviceFolder(folder);
        Files::SetPackageFolder(folder + "/package");
        ContentService service;
        AppResourceManager::Setup();
        EXPECT_GE(AppResourceManager::Version(), version);
        // On a busy machine an update takes longer. The games then run longer, so that some updates are completed.
        longest = AppResourceManager::Version() > version ? 20'000 : std::min(longest * 5 / 4, 2'000'000u);
        version = AppResourceManager::Version();
        for (const auto& [key, size] : kBundles) {
            const std::string path = AppAssetManager::PathOf(key);
            if (version == 0 && !Files::Exists(path)) continue;
            const std::string text = Files::ReadText(path);
            EXPECT_TRUE(text == TextOf(size, version) || text == TextOf(size, version + 1)) << key;
        }
        PlayAndKill(random() % longest, [&](const auto& report) { KeepUpdating(engine, service, report); });
    }
    EXPECT_GT(version, 2u) << "hardly any update came to its end";
}

}  // namespace
