/*
 * Checks how assets become numbered versions for download, and how an app takes the latest of
 * them. WriteBundles turns the assets folder into Android-N folders, each with a manifest and the
 * bundles it offers. One test follows these numbers and files through a series of changes, one
 * tries BuildRecord alone with short texts as sources, and the last lets the app start beside a
 * server and looks at what it has loaded.
 */
#include "../Downloads.h"

#include <gmock/gmock.h>

#include "../BuildRecord.h"
#include "../TableScripts.h"
#include "app/App.h"
#include "content/AppManifestData.h"
#include "content/AppSaveDataManager.h"
#include "content/AssetManager.h"
#include "engine/content/Assets.h"
#include "engine/content/Scenes.h"
#include "engine/content/Template.h"
#include "engine/motion/AnimationClip.h"
#include "engine/render/Sprite.h"
#include "net/ModelManager.h"
#include "tests/support/AutoPlayer.h"
#include "tests/support/ServerBeside.h"
#include "ui/text/LocalizationMgr.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class Downloads : public testing::Test {
protected:
    // Returns the number of the latest version, which stays the same if nothing has changed since
    // the last call.
    uint32_t Build() { return WriteBundles(assets_, assets_ + "/package", folder_); }
    void Put(const std::string& file, std::string_view text) { Files::Write(assets_ + "/" + file, text); }
    std::vector<std::string> FilesOf(int version) const {
        return Files::ListAll(fmt::format("{}/prod/master/Android-{}", folder_, version));
    }

    // Declared first, so that the engine exists before the two folders below are asked for, and is
    // destroyed after them.
    Engine engine_;
    const std::string assets_ = Files::PrivateFolder() + "/assets", folder_ = ServerBeside::ContentFolder();
};

}  // namespace

TEST_F(Downloads, OnlyWhatHasChangedIsOffered) {
    Put("Prefab2/Shop.xml", R"(<window><copy of="Coin_cell"/></window>)");
    Put("Prefab2/Coin_cell.xml", "<object/>");
    Put("Prefab2/Door.xml", "<object/>");
    EXPECT_EQ(Build(), 1u);
    // The first version offers no bundles, only its manifest; later versions are measured against
    // it.
    EXPECT_THAT(FilesOf(1), ElementsAre("manifest"));
    EXPECT_EQ(Build(), 1u);

    Put("Prefab2/Shop.xml", R"(<window><copy of="Coin_cell" times="2"/></window>)");
    EXPECT_EQ(Build(), 2u);
    Put("Prefab2/Coin_cell.xml", "<object name='coin'/>");
    EXPECT_EQ(Build(), 3u);
    EXPECT_EQ(Build(), 3u);
    EXPECT_THAT(FilesOf(2), ElementsAre("manifest", "resource/prefab2/shop.prefab"));
    // The shop copies this cell but isn't offered again: its bundle refers to the cell's instead
    // of containing it.
    EXPECT_THAT(FilesOf(3), ElementsAre("manifest", "resource/prefab2/coin_cell.prefab"));
    const auto manifest = AppManifestData::Read(Files::Read(folder_ + "/prod/master/Android-3/manifest"));
    // The door is missing because it hasn't changed since version 1. The cell comes first with
    // version 3; the shop keeps version 2, in which it last changed, and names the cell by its
    // index 0.
    ASSERT_EQ(manifest.assets.size(), 2u);
    EXPECT_EQ(manifest.assets[0].version, 3u);
    EXPECT_EQ(manifest.assets[1].version, 2u);
    EXPECT_THAT(manifest.assets[1].dependencies, ElementsAre(0u));

    Put("Prefab2/Coin_cell.xml", "<object/>");
    EXPECT_EQ(Build(), 4u);
    // The cell is again what it was in version 1, so there is a new number but no bundle to load.
    EXPECT_THAT(FilesOf(4), ElementsAre("manifest"));

    Files::Delete(folder_ + "/prod/master/Android-4");  // withdrawn, but some devices have it
    // Nothing has changed, yet 4 is not given out a second time, so the number must be known from
    // elsewhere than the deleted folder.
    EXPECT_EQ(Build(), 5u);
    EXPECT_EQ(Build(), 5u);

    Put("Prefab2/shop.xml", "<window/>");
    // Bundles have names in lower case, so Shop.xml and shop.xml would both become shop.prefab.
    EXPECT_THROW(Build(), std::runtime_error);
}

TEST_F(Downloads, FilesAreMadeAgainWhenTheirSourceChanges) {
    std::string made;
    const auto build = [&](std::initializer_list<std::pair<const char*, const char*>> files) {
        made.clear();
        // Each call starts with a new record that is given only the folder, as a separate run of
        // the tool would be.
        BuildRecord record(folder_);
        for (const auto& [file, text] : files)
            record.Make(file, text, [&, file = file] {
                made += file;
                return Bytes{1};
            });
        record.Finish();
        return made;
    };
    EXPECT_EQ(build({{"a", "1"}, {"b", "1"}, {"c", "1"}}), "abc");
    EXPECT_EQ(build({{"a", "1"}, {"b", "2"}}), "b");
    // The second call didn't name c, so its file is gone once the record is finished.
    EXPECT_FALSE(Files::Exists(folder_ + "/c"));
    Files::Delete(folder_ + "/a");
    // The text of a is the same as before; it is made again because its file is missing.
    EXPECT_EQ(build({{"a", "1"}, {"b", "2"}}), "a");
}

TEST_F(Downloads, AnInstalledAppTakesThemFromTheServer) {
    const auto put = [this](const char* color, const char* size) {
        Put("Prefab2/Shop.xml", fmt::format("<object><object name='{}'/></object>", color));
        Put("scenes/Port.xml", fmt::format("<scene><object name='{} pier'/></scene>", color));
        Put("sprites/port.xml", fmt::format("<sprites><sprite name='boat' width='{}'/></sprites>", size));
        Put("motion/Keeper.xml", fmt::format("<clips><clip name='nod' length='{}'/></clips>", size));
    };
    put("old", "10");
    ASSERT_EQ(Build(), 1u);
    // Changes all four kinds of files, so that version 2 offers each of them and "old" or 10 below
    // would mean that the app still uses version 1.
    put("new", "20");
    ASSERT_EQ(Build(), 2u);

    Clock::SetManual(1'767'258'000);
    LocalizationMgr::StartLoad();
    // Called only to have the server there before the loading scene needs it; the result isn't
    // used.
    Engine::Get<ServerBeside>();
    Scenes::Current().Load("Loading");
    AutoPlayer player{.patience = 60};
    player.WaitUntil([] { return Scenes::Current().ActiveName() == "OpeningAnimation"; }, "the opening");
    EXPECT_EQ(AppSaveDataManager::GetInt("ManifestVersion", 0), 2);
    AssetManager& assets = *AssetManager::Instance();
    EXPECT_EQ(assets.LoadPrefab("Shop")->Instantiate()->Child(0)->Name(), "new");
    EXPECT_EQ(assets.LoadSpriteFromAtlas("boat", "port")->area.width, 20);
    // The same sprite as above, but found by its path in the engine's assets instead of through
    // the AssetManager.
    EXPECT_EQ(Assets::Current().Find<Sprite>("port/boat")->area.width, 20);
    EXPECT_EQ(Assets::Current().Find<ClipSet>("Keeper")->Find("nod")->length, 20);
    Scenes::Current().Load("Port");
    player.WaitUntil([] { return Scenes::Current().ActiveName() == "Port"; }, "the port");
    EXPECT_TRUE(SceneObject::Find("new pier"));
    // Mode and models are reached through static calls and don't belong to the fixture, so the
    // test puts them back itself.
    App::SetGameMode(GameMode::StartLoading);
    ModelManager::GetInstance().UnRegisterModel();
}
