#include <gtest/gtest.h>

#include "city/scene/CityManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"
#include "engine/render/MeshRenderer.h"

TEST(ShipBodyTest, AllOfItWearsWhatFitsTheDevice) {
    Engine engine;
    Assets::Current().AddFolder(Files::PrivateFolder());
    const auto write = [](const std::string& name, std::string_view text) {
        Files::Write(Files::PrivateFolder() + "/" + name, text);
    };
    const std::string folder = "ArtPrefab/Map/MainMap_Maincity/loading/";
    write("steel.mat", "<material/>");
    write("steel_low.mat", "<material/>");
    write(folder + "hull.xml", "<model><cube/></model>");
    write(folder + "crew.xml", "<object><object times='2'><SkinnedMeshRenderer/></object></object>");
    PlayerPreferenceData::GetImageQuality.Set(1);
    for (const auto& [name, parts] : {std::pair("hull", 1u), {"crew", 2u}}) {
        const auto body = CityManager::LoadShipBodyData(name, nullptr, "steel");
        EXPECT_EQ(body->Name(), name);
        const auto seen = body->GetComponentsInChildren<MeshRenderer>();
        EXPECT_EQ(seen.size(), parts);
        for (const auto& part : seen) EXPECT_EQ(part->GetMaterial()->Name(), "steel_low");
    }
}
