#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/content/Assets.h"
#include "engine/motion/Figure.h"

namespace {

constexpr const char* kFlag = R"(<figure size="100 200" cloth="#FF0000">
    <part name="pole"><box at="0 100" size="10 200" color="#808080"/>
        <part name="flag" at="5 180"><polygon points="0 0 40 0 40 20 0 20" color="cloth"/></part>
    </part>
    <clip name="wave" length="1"><turn part="flag" keys="0: 0; 1: 90" ease="Linear"/></clip>
    <clip name="fly" length="0.5" loop="true"><move part="pole" keys="0: 0 100"/></clip>
</figure>)";

class FigureTest : public testing::Test {
protected:
    FigureTest() {
        Clock::SetManual(1000);
        const auto object = SceneObject::Create("figure");
        object->GetOrAddComponent<UIRect>()->SetSize({100, 200});
        figure = object->AddComponent<Figure>();
        figure->blend = 0;
        figure->SetModel(FigureModel::Parse(kFlag, "flag.xml"));
    }
    // Returns the bounds of everything that is drawn in pure red.
    Rect RedArea() const {
        UIMesh mesh;
        figure->BuildMesh(mesh);
        Vector2 low(1e9f), high(-1e9f);
        for (const UIVertex& vertex : mesh.vertices) {
            if (vertex.color.g > 0.01f || vertex.color.a < 1) continue;
            low = glm::min(low, Vector2(vertex.position));
            high = glm::max(high, Vector2(vertex.position));
        }
        return {low.x, low.y, high.x - low.x, high.y - low.y};
    }

    Engine engine;
    Handle<Figure> figure;
};

TEST_F(FigureTest, PartsTurnAroundTheirJoints) {
    // The origin is the middle of the figure's rectangle. Soft edges make the red area a little smaller.
    EXPECT_NEAR(RedArea().x, 5, 1);
    EXPECT_NEAR(RedArea().width, 40, 2);
    figure->SetMirrored(true);
    EXPECT_NEAR(RedArea().Right(), -5, 1);
    figure->SetMirrored(false);

    EXPECT_TRUE(figure->Play("wave"));
    EXPECT_FALSE(FigureModel::Parse(kFlag, "flag.xml")->FindClip("sink"));
    figure->isLoop = false;
    engine.Frame(2);
    EXPECT_NEAR(RedArea().height, 40, 2);
    EXPECT_NEAR(RedArea().Right(), 5, 1);
    EXPECT_NEAR(RedArea().y, 80, 1);
}

TEST_F(FigureTest, TheEndOfEachClipIsToldAndAnotherCanFollow) {
    int ends = 0;
    figure->onClipEnd.Add([&] { ++ends; });
    figure->Play("wave");
    for (int i = 0; i < 25; ++i) engine.Frame(0.1);
    EXPECT_EQ(ends, 2);
    figure->isLoop = false;
    figure->Play("fly");
    for (int i = 0; i < 25; ++i) engine.Frame(0.1);
    EXPECT_EQ(ends, 3);

    figure->onClipEnd.Add([&] { figure->Play(figure->clip == "wave" ? "fly" : "wave"); });
    figure->Play("wave");
    engine.Frame(1.1);
    EXPECT_EQ(figure->clip, "fly");
    EXPECT_EQ(figure->ClipNames(), (std::vector<std::string>{"wave", "fly"}));
}

TEST_F(FigureTest, OneIsMadeLikeAnother) {
    const auto elder = Assets::Current().Get<FigureModel>("elder"), human = Assets::Current().Get<FigureModel>("human");
    ASSERT_TRUE(elder && human);
    EXPECT_GE(elder->FindPart("beard"), 0);
    EXPECT_LT(human->FindPart("beard"), 0);
    EXPECT_TRUE(elder->FindClip("walk"));
    const auto hair = [](const FigureModel& model) {
        return model.Parts()[model.FindPart("hairBack")].mesh.vertices.back().color;
    };
    EXPECT_NE(hair(*elder), hair(*human));
}

TEST_F(FigureTest, SharedClothesArePutOnAndChanged) {
    const auto guard = FigureModel::Parse(R"(<figure like="human" wears="beard staff">
        <part name="staff" hidden="true"/></figure>)",
                                          "guard.xml");
    EXPECT_GE(guard->FindPart("beard"), 0);
    EXPECT_LT(guard->FindPart("staff"), 0);
}

}  // namespace
