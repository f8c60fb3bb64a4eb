#include <gtest/gtest.h>

#include "content/AppUtils.h"
#include "content/PrefabLightmapData.h"
#include "content/QualityManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"
#include "engine/render/Environment.h"
#include "engine/render/Renderer.h"

namespace {

class SceneArtTest : public testing::Test {
protected:
    SceneArtTest() {
        Clock::SetManual(1000);
        Assets::Current().AddFolder(Files::PrivateFolder());
    }
    static void Write(const std::string& name, std::string_view text) {
        Files::Write(Files::PrivateFolder() + "/" + name, text);
    }
    Engine engine;
};

TEST_F(SceneArtTest, TheDeviceDecidesHowElaborateThePictureIs) {
    struct Case {
        int memory, graphicsMemory, tier, effects;
        const char* material;
    };
    for (const Case& device :
         {Case{2000, 4096, 1, -1, "wall_low"}, Case{3500, 1536, 2, 0, "wall_mid"}, Case{5000, 1536, 3, 1, "wall"},
          Case{8000, 4096, 4, 2, "wall"}, Case{8000, 0, 1, -1, "wall_low"}}) {
        Device::Current().facts.memory = device.memory;
        Device::Current().facts.graphicsMemory = device.graphicsMemory;
        QualityManager::AutoCheck();
        EXPECT_EQ(PlayerPreferenceData::GetImageQuality.Get(), device.tier);
        EXPECT_EQ(QualityManager::GetPPRLevel(), device.effects);
        EXPECT_EQ(QualityManager::GetMaterialName("wall"), device.material);
    }
}

TEST_F(SceneArtTest, ASceneGetsItsArtAndLosesIt) {
    const auto picture = Texture(2, 2).EncodePng();
    for (const char* name : {"a", "b", "c", "color"})
        Write(fmt::format("Art/Map/Lightmap/{}.png", name), AsText(picture));
    Write("ArtPrefab/Map/Hills.xml", "<object/>");
    const auto scene = Template::Parse(
                           "<object><SceneResourceLoader LightMapDir='a|b|c' LightMapColor='color' "
                           "ResourcePrefabPath='Hills|Nowhere'/></object>",
                           "scene")
                           ->Instantiate();
    engine.Frame(0.1);
    const auto& lightmaps = Environment::Current().lightmaps;
    ASSERT_EQ(lightmaps.size(), 3u);
    EXPECT_TRUE(lightmaps[0].color && lightmaps[2].direction && !lightmaps[1].color);
    ASSERT_EQ(scene->Children().size(), 1u);
    EXPECT_EQ(scene->Child(0)->Name(), "Hills(Clone)");
}

TEST_F(SceneArtTest, ArtKnowsItsPartOfTheLightmaps) {
    const auto rock =
        Template::Parse(
            "<model><cube/><PrefabLightmapData lightmapIndex='1' lightmapOffsetScale='0.5 0.5 0 0.5'/></model>", "rock")
            ->Instantiate();
    engine.Frame(0.1);
    EXPECT_EQ(rock->GetComponent<Renderer>()->lightmap, 1);
    EXPECT_EQ(rock->GetComponent<Renderer>()->lightmapPlace, Vector4(0.5, 0.5, 0, 0.5));

    Write("Hills.asset",
          "<lightmaps><datas ObjectName='rock' LightmapIndex='2'/><datas ObjectName='tree'/></lightmaps>");
    const auto list = Assets::Current().Find<LightmapAssetData>("Hills");
    ASSERT_TRUE(list);
    ASSERT_EQ(list->datas.size(), 2u);
    EXPECT_EQ(list->datas[0].LightmapIndex, 2);
}

TEST_F(SceneArtTest, WithoutAVariantForTheDeviceTheUsualMaterialIsTaken) {
    PlayerPreferenceData::GetImageQuality.Set(1);
    Write("stone.mat", "<material/>");
    Write("glass.mat", "<material/>");
    Write("glass_low.mat", "<material/>");
    const auto art = Template::Parse(
                         "<object><LoadArtResByFrame DelayLoadGameObject='wall window' "
                         "DelayLoadMetiral='stone|glass'/><model name='wall'><cube/></model>"
                         "<model name='window'><cube/></model></object>",
                         "art")
                         ->Instantiate();
    for (int i = 0; i < 5; ++i) engine.Frame(0.1);
    EXPECT_EQ(art->Child(0)->GetComponent<Renderer>()->GetMaterial()->Name(), "stone");
    EXPECT_EQ(art->Child(1)->GetComponent<Renderer>()->GetMaterial()->Name(), "glass_low");
}

TEST_F(SceneArtTest, TheBuildKnowsItsVersions) {
    Write("System/version.asset",
          "<version><verAndroid codeVersion='45' manifestSupportVersion='678'>"
          "<appVersion major='2' minor='13' maintenance='4'/></verAndroid></version>");
    EXPECT_EQ(AppUtils::Version(), "1.0.0");
    SceneObject::Create("GameRoot")->AddComponent<AppUtils>();
    EXPECT_EQ(AppUtils::Version(), "2.13.4");
    EXPECT_EQ(AppUtils::CodeVersion(), 45u);
    EXPECT_EQ(AppUtils::ManifestSupportVersion(), 678u);
}

}  // namespace
