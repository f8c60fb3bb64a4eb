#include <gtest/gtest.h>

#include "city/scene/props/BuildingAnimationLogic.h"
#include "engine/Engine.h"

TEST(BuildingAnimationTest, EachEffectHasItsMoment) {
    Engine engine;
    Clock::SetManual(1000);
    const auto scene = Template::Parse(R"(<object>
        <BuildingAnimationLogic EndTime="1">
            <AnimationGroups Effects="dust smoke" EffectPlayTimes="0.5 2"/>
            <AnimationGroupsPrepare Effects="lamp" EffectPlayTimes="0"/>
        </BuildingAnimationLogic>
        <object name="dust" active="false"/><object name="smoke" active="false"/><object name="lamp" active="false"/>
    </object>)",
                                       "scene.xml")
                           ->Instantiate();
    bool isDone = false;
    scene->GetComponent<BuildingAnimationLogic>()->DoneAction = [&] { isDone = true; };
    const auto shown = [&] {
        std::string names;
        for (const SceneObject* child : scene->Children())
            if (child->IsActive()) names += child->Name() + " ";
        return names;
    };
    engine.Frame(0.1);
    EXPECT_EQ(shown(), "");
    for (int i = 0; i < 6; ++i) engine.Frame(0.1);
    EXPECT_EQ(shown(), "dust ");
    EXPECT_FALSE(isDone);
    for (int i = 0; i < 6; ++i) engine.Frame(0.1);
    EXPECT_TRUE(isDone) << "though an effect is still to come";
    scene->GetComponent<BuildingAnimationLogic>()->PlayPrepareAnimation();
    for (int i = 0; i < 10; ++i) engine.Frame(0.1);
    EXPECT_EQ(shown(), "dust smoke lamp ");
}
