#include "app/App.h"
#include "battle/opening/VideoBattle.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "events/tutorial/pointer/GuideTextTips.h"
#include "player/PlayerInfoModel.h"
#include "tests/support/Pupil.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"

// The first minutes of each player: a picture of each step that waits for the player, and of some that play by
// themselves.
static void PlayFirstMinutes(Tour& tour) {
    constexpr int kLastStep = 345;
    const std::map<int, double> watched = {{2001, 6}, {2004, 2.5}, {2017, 9}, {110, 0.8}, {308, 3}, {324, 3.5}};
    std::set<int> seen;
    std::set<std::string> taken;
    Pupil pupil(tour);
    const auto photograph = [&] {
        seen.insert(Pupil::Step());
        const bool isTalk = bool(SceneObject::FindComponent<ExpeditionPlotUI>());
        const std::string name = Pupil::IsLed() ? fmt::format("step {}", Pupil::Step()) : tour.TopWindow();
        if (const auto [whole, isNew] = taken.insert(isTalk ? name + " talks" : name); isNew) tour.TakePicture(*whole);
    };
    pupil.beforeTouch = photograph;

    tour.LaunchAsNewPlayer();
    pupil.FollowUntil(
        [&] {
            if (const auto step = watched.find(Pupil::Step()); step != watched.end() && !seen.contains(step->first)) {
                tour.Wait(step->second);
                photograph();
            }
            if (SceneObject::FindComponent<GuideTextForTeamTips>() &&
                !taken.contains(fmt::format("step {}", Pupil::Step()))) {
                tour.Wait(2);
                photograph();
            }
            return seen.contains(kLastStep) && !Pupil::IsLed();
        },
        "his own game");
    tour.Wait(3);
    tour.TakePicture("the story begins");
}

// The skills that the player casts in the first battle.
TOUR_STOP(FirstSkills) {
    int lessons = 0;
    Pupil pupil(tour);
    pupil.beforeTouch = [&] {
        if (tour.Sees("Skip") || !SceneObject::FindComponent<VideoBattle>()) return;
        tour.TakePicture(fmt::format("skill {}", ++lessons));
    };
    tour.LaunchAsNewPlayer();
    pupil.FollowUntil([&] { return lessons == 3; }, "the third skill");
    tour.Wait(0.8);
    tour.TakePicture("what the third one does");
}

TOUR_STOP(FirstMinutes) { PlayFirstMinutes(tour); }

TOUR_STOP(FirstMinutesInArabic) {
    LocalizationMgr::SetCode("ar");
    LocalizationMgr::StartLoad();
    PlayFirstMinutes(tour);
}
