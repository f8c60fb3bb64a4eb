#include "app/SceneName.h"
#include "battle/opening/VideoSkill.h"
#include "engine/content/Scenes.h"
#include "engine/media/VideoPlayer.h"
#include "protocol/RouteName.h"
#include "tests/support/BattlePlayer.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

namespace {

class OpeningTest : public GameTest {
protected:
    OpeningTest() {
        Start();
        UIManager::LoadSceneForName(SceneName::VIDEO_NAME);
        WaitForWindow(UIName::UI_VIDEOBattle);
    }
    void WaitForCity() {
        WaitUntil([] { return Scenes::Current().ActiveName() == SceneName::MainPlain; }, "the city");
    }
};

TEST_F(OpeningTest, ThreeLessonsThenTheFilmAndTheCity) {
    const auto units = SceneObject::FindComponent<OvrenRTSManager>()->GetUnitManager();
    for (int lesson = 0; lesson < 3; ++lesson) {
        WaitUntil([] { return Clock::TimeScale() == 0; }, "a lesson");
        const auto slot = SceneObject::FindComponent<VideoSkill>();
        const auto hero = slot->skillItem->CurController();
        WaitFor(Word(fmt::format("Guide.CastBy{}", slot->heroId)));
        Wait(lesson == 0 ? 40 : 1);  // longer than the film
        Drag(Handle(&slot->Owner()), Vector2(300, 800));
        EXPECT_EQ(Clock::TimeScale(), 1);
        EXPECT_TRUE(hero->SkillStatus) << lesson;
    }
    WaitFor(Word("Guide.CastFreely"));
    const auto skill = SceneObject::FindComponent<VideoSkill>();
    Drag(Handle(&skill->Owner()), Vector2(300, 800));
    EXPECT_TRUE(skill->skillItem->CurController()->SkillStatus);
    EXPECT_FALSE(skill->Owner().IsActive());
    Wait(3);
    EXPECT_TRUE(skill->Owner().IsActive()) << "it can be cast again";
    WaitFor("Skip");
    const auto clock = SceneObject::Find("battleTime")->GetComponent<Text>();
    const std::string duration = clock->GetText();
    Wait(3);
    EXPECT_EQ(clock->GetText(), duration) << "the clock stands while they talk";
    Tap("Skip");
    EXPECT_TRUE(
        std::ranges::any_of(units->DefenderUnitList(), [](const auto& unit) { return !unit || !unit->IsLive(); }));
    EXPECT_TRUE(std::ranges::any_of(units->DefenderUnitList(), [](const auto& unit) {
        return unit && unit->isHero && unit->IsLive();
    })) << "their leader has run away";
    WaitUntil([] { return bool(SceneObject::Find("videoGUI")); }, "the film");
    EXPECT_FALSE(Sees("battleTime"));
    Tap("Skip");
    WaitForCity();
    EXPECT_EQ(CountSent(RouteName::EndPve), 0);
}

TEST_F(OpeningTest, WithoutItsFilmTheLastWordsLeadToTheCity) {
    SceneObject::Find("Script")->Destroy();  // no lessons
    SceneObject::FindComponent<VideoPlayer>()->Open("no such film.mp4");
    patience = 35;
    Tap("Skip");
    Wait(2);
    EXPECT_FALSE(SceneObject::Find("videoGUI"));
    Tap("Skip");
    WaitForCity();
}

TEST_F(OpeningTest, OnASlowDeviceTheLastWordsStillComeBeforeTheCity) {
    frameTime = 1;
    patience = 60;
    for (int lesson = 0; lesson < 3; ++lesson) {
        WaitUntil([] { return Clock::TimeScale() == 0; }, "a lesson");
        Drag(Handle(&SceneObject::FindComponent<VideoSkill>()->Owner()), Vector2(300, 800));
    }
    WaitFor(Word("Guide.CastFreely"));
    Wait(12);
    EXPECT_FALSE(Sees("Skip")) << "the enemies stay for the player's own skill";
    WaitUntil([] { return Clock::TimeScale() == 0; }, "the last lesson, because the player has cast nothing");
    Drag(Handle(&SceneObject::FindComponent<VideoSkill>()->Owner()), Vector2(300, 800));
    Tap("Skip");
    WaitFor("They'll be back, Captain.");
    Wait(20);
    EXPECT_EQ(Scenes::Current().ActiveName(), SceneName::VIDEO_NAME);
    Tap("Skip");
    WaitForCity();
}

TEST_F(OpeningTest, HeroesWhoComeTooLateLeaveTheirPlacesEmpty) {
    Wait(1.5);
    UIManager::LoadSceneForName(SceneName::MainPlain);
    Pass(60);
    WaitForCity();
}

TEST_F(OpeningTest, TwoTapsOfferToSkipToTheLastWords) {
    Wait(1.5);
    Tap(Vector2(900, 700));
    EXPECT_FALSE(Sees("Skip film"));
    Tap(Vector2(900, 700));
    Tap("Skip film");
    WaitFor("They'll be back, Captain.");
    Wait(10);
    Tap("Skip");
    WaitForCity();
}

}  // namespace
