#pragma once
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/forced/NewPlayerGuide.h"
#include "gds/GuideType.h"
#include "gds/InitialGuide.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "tests/support/GameTest.h"
#include "tests/support/Pupil.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

class TutorialTest : public GameTest {
protected:
    static constexpr int kIlka = 20003, kLysa = 20010;

    // The first one with these words.
    static int StepThatSays(std::string_view words) {
        const std::string key = fmt::format("Guide.{}", words);
        for (const auto& [id, step] : InitialGuideManager::Instance()->GetAllDataDict())
            if (step->GetPromptText() == key || step->GetPopPromptText() == key) return id;
        throw PlayError(fmt::format("no step says {}", words));
    }

    // Starts the game for a new player who has finished this step of the tutorial.
    void ResumeAfter(int step) {
        Change([step](server::Player& player) { player.Get<Msg::PlayerInfo>().fteStep = step; });
        LaunchAsNewPlayer();
        ReachCity();
    }

    void WaitForHand() {
        WaitUntil([] { return UIManager::GetGuideManager()->IsHaveFingerGuide(); }, "the hand");
        Wait(0.3);
    }

    // The advice must not appear over the new hero's card, because it would hide the hero's name.
    void ExpectAdviceAfterHisCard() {
        WaitForWindow(UIName::UI_GetHeroShow);
        Wait(4);
        EXPECT_FALSE(Sees(Word("Guide.NewHero")));
        Back();
        WaitFor(Word("Guide.NewHero"));
    }

    static void Begin(int guideType) { UIManager::GetGuideManager()->CheckGuide(guideType, true, nullptr); }
    void FollowToTheEnd() {
        pupil.FollowUntil([] { return !Pupil::IsLed(); }, "the guide's end");
    }

    Pupil pupil{*this};
};
