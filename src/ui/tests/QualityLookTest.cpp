#include <gtest/gtest.h>

#include "core/PlayerPreferenceData.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Renderer.h"
#include "ui/effects/MaterialAdaptation.h"

TEST(QualityLookTest, WhatIsMissingForTheQualityIsReplaced) {
    Engine engine;
    Assets::Current().AddFolder(Files::PrivateFolder());
    for (const char* name : {"wall", "wall_low", "floor"})
        Files::Write(fmt::format("{}/{}.mat", Files::PrivateFolder(), name), "<material/>");
    const auto materialOf = [](const std::string& path, int quality) {
        PlayerPreferenceData::GetImageQuality.Set(quality);
        const auto model = Template::Parse(
            "<model><cube/><MaterialAdaptation DefaultMaterialPath='" + path + "'/></model>", "model.xml");
        const auto renderer = model->Instantiate()->GetComponent<Renderer>();
        return renderer->IsEnabled() ? renderer->GetMaterial()->Name() : "";
    };
    EXPECT_EQ(materialOf("wall", 2), "wall_low");  // no material exists for the middle quality, so the low one is used
    EXPECT_EQ(materialOf("wall", 4), "wall");
    EXPECT_EQ(materialOf("floor", 1), "floor");
    EXPECT_EQ(materialOf("roof", 4), "");
}

TEST(QualityLookTest, PlainPicturesHaveNoEffects) {
    Engine engine;
    for (const auto& [quality, isOn] : {std::pair(1, false), {2, true}, {4, true}}) {
        PlayerPreferenceData::GetImageQuality.Set(quality);
        const auto camera = Template::Parse(
            "<object><ImageEffect/><BeautyController ProfileLevels='effects/CityLook'/></object>", "camera.xml");
        const auto effect = camera->Instantiate()->GetComponent<ImageEffect>();
        EXPECT_EQ(effect->IsEnabled(), isOn) << quality;
        EXPECT_EQ(bool(effect->profile), isOn) << quality;
    }
}

TEST(QualityLookTest, AMaterialThatLoadsMeanwhileFallsBackToo) {
    Engine engine;
    Assets::Current().AddFolder(Files::PrivateFolder());
    Files::Write(Files::PrivateFolder() + "/floor.mat", "<material/>");
    PlayerPreferenceData::GetImageQuality.Set(2);
    const auto model =
        Template::Parse(
            "<model><cube/><MaterialAdaptation DefaultMaterialPath='Assets/OriginAssetsBundle/floor.mat'/></model>",
            "model.xml")
            ->Instantiate();
    const auto renderer = model->GetComponent<Renderer>();
    renderer->SetMaterial(nullptr);
    model->GetComponent<MaterialAdaptation>()->LoadMaterialAsync();
    for (int i = 0; i < 10; ++i) engine.Frame(0.05);
    ASSERT_TRUE(renderer->IsEnabled());
    EXPECT_EQ(renderer->GetMaterial()->Name(), "floor");
}
