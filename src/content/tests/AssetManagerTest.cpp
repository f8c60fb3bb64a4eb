/*
 * Checks how AssetManager finds content by short names. The fixture adds the private folder as a
 * source of content and collects the log in a string. Each test writes its files there, loads them
 * by name and then compares the log, so an unexpected complaint fails the test too.
 */
#include <gtest/gtest.h>

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/content/SpriteAtlas.h"
#include "engine/content/TextAsset.h"
#include "engine/device/Files.h"

namespace {

class AssetManagerTest : public testing::Test {
protected:
    AssetManagerTest() {
        OvrenDebug::EnableLog = true;
        // The sink writes to a member of this fixture, so the destructor has to put the earlier
        // sink back.
        before_ = SetLogSink([this](LogLevel, std::string_view line) { log.append(line).append("\n"); });
        Assets::Current().AddFolder(Files::PrivateFolder());
    }
    ~AssetManagerTest() override {
        SetLogSink(before_);
        OvrenDebug::EnableLog = false;
    }
    static void Write(const std::string& name, const std::string& text) {
        Files::Write(Files::PrivateFolder() + "/" + name, text);
    }

    std::string log;
    // Members are built in this order, so the engine exists before AssetManager is asked for its
    // instance.
    Engine engine;
    AssetManager& assets = *AssetManager::Instance();

private:
    LogSink before_;
};

TEST_F(AssetManagerTest, ContentIsFoundByNameAndFolder) {
    Write("Prefab2/Shop.xml", "<object/>");
    Write("Model/Unit/Tank.xml", "<object/>");
    Write("GameDll/HotFix.dll.bytes", "patches");
    // Without a folder, a prefab is looked up in Prefab2.
    EXPECT_EQ(assets.LoadPrefab("Shop")->Name(), "Prefab2/Shop");
    EXPECT_TRUE(assets.LoadPrefab("Tank", AssetManager::Model_ParentPrefab_Path));
    EXPECT_TRUE(assets.LoadPrefab("Tank", "Model/Unit"));
    EXPECT_EQ(assets.LoadTextAsset(AssetManager::GameDll_filename, AssetManager::GameDll_path)->text, "patches");
    EXPECT_TRUE(assets.LoadGrayMat());
    EXPECT_FALSE(assets.LoadPrefab("Nowhere"));
    // Even the missing prefab leaves no line in the log, unlike the missing sprites in the next
    // test.
    EXPECT_EQ(log, "");
}

TEST_F(AssetManagerTest, PicturesWithoutADescriptionLookLikeTheOthersOfTheirKind) {
    // An `other` entry stands in for names that the list lacks: "bow" and "head_7" get a picture
    // through it. The list for titan has no such entry.
    Write("sprites/item_icon.xml", "<sprites><sprite name='axe'/><other glyph='help'/></sprites>");
    Write("sprites/heads.xml", "<sprites folder='UISprite/Avatar/'><other glyph='account'/></sprites>");
    Write("sprites/titan.xml", "<sprites><sprite name='claw'/></sprites>");
    const auto axe = assets.LoadSpriteFromAtlas("axe", AssetManager::Atlas_Item);
    const auto bow = assets.LoadSpriteFromAtlas("bow", AssetManager::Atlas_Item);
    EXPECT_TRUE(axe && bow && axe != bow);
    EXPECT_TRUE(assets.LoadSprite("head_7", AssetManager::UISprite_Path_Avatar));
    EXPECT_EQ(log, "");

    EXPECT_FALSE(assets.LoadSpriteFromAtlas("tail", AssetManager::Atlas_Titan));
    EXPECT_FALSE(assets.LoadSprite("king", AssetManager::UISprite_Path_Boss));
    EXPECT_EQ(log, "tail:不存在于Atlas :titan\nking 不存在，查一下：UISprite/other/\n");
}

}  // namespace
