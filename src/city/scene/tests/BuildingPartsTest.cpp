#include <gtest/gtest.h>

#include "city/scene/props/BuildingParts.h"
#include "engine/Engine.h"
#include "engine/render/MeshRenderer.h"

TEST(BuildingPartsTest, PaintReachesAllButPeopleAndStaysUnderTheHighlightOfAChosenBuilding) {
    Engine engine;
    const auto building = Template::Parse(R"(<object>
        <model name="wall"><cube/></model>
        <object name="people"><model name="guard"><cube/></model></object>
    </object>)",
                                          "building.xml")
                              ->Instantiate();
    const auto wall = building->FindInside("wall")->GetComponent<MeshRenderer>();
    const auto slate = MakeRef<Material>(), copper = MakeRef<Material>(), highlight = MakeRef<Material>();
    BuildingParts parts;
    parts.Paint(*building, slate);
    wall->AddMaterial(highlight);
    parts.Paint(*building, copper);
    EXPECT_EQ(wall->Materials(), (std::vector{copper, highlight}));
    wall->RemoveLastMaterial();
    EXPECT_EQ(wall->GetMaterial(), copper);
    EXPECT_FALSE(building->FindInside("guard")->GetComponent<MeshRenderer>()->GetMaterial());
}
