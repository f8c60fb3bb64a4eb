#include "city/screen/City.h"
#include "events/tutorial/pointer/GuideTextTips.h"
#include "events/tutorial/pointer/MoveHandAnimationLogic.h"
#include "rules/TaskGoal.h"
#include "tests/events/guidance/Finger.h"
#include "tests/tour/Tour.h"

// The player follows the guidance.

static void TakeRewardOf(Tour& tour, int task) {
    tour.GiveFullCity();
    tour.Start();
    tour.Change([=](server::Player& player) {
        player.Get<Msg::StoryTasks>() = {
            .Tasks = {MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = task, .State = TaskState::Done})}, .Chapter = 4};
    });
    tour.Wait(1);
    tour.Tap("taskTipsGo");
}

TOUR_STOP(Guidance) {
    tour.Start();
    tour.Tap("taskTipsGo");
    for (const char* picture : {"the finger on a plot", "the finger in a list", "the finger on the last button"}) {
        Finger::Await(tour);
        tour.TakePicture(picture);
        Finger::Tap(tour);
    }
}

TOUR_STOP(Raid) {
    TakeRewardOf(tour, 3043);
    tour.WaitUntil([] { return bool(SceneObject::Find("NPC_mod_ChaosR3")); }, "the raiders");
    tour.Wait(1);
    tour.TakePicture("raiders come");
    tour.Tap("Skip");
    tour.Wait(3.5);
    tour.TakePicture("the shield rises");
}

TOUR_STOP(GateFight) {
    TakeRewardOf(tour, 3007);
    tour.WaitUntil([] { return bool(SceneObject::Find("GateFight")); }, "the fight");
    tour.Wait(3);
    tour.TakePicture("the watch fights");
    tour.Wait(7);
    tour.TakePicture("the watch has won");
}

TOUR_STOP(MorningAfter) {
    TakeRewardOf(tour, 3005);
    tour.Wait(5);
    for (const char* picture : {"what the night has left", "the titan on guard", "the sun over the city"}) {
        tour.TakePicture(picture);
        tour.Wait(3);
    }
    tour.WaitForWindow(UIName::UI_ExpeditionPlot);
    tour.Wait(1);
    tour.TakePicture("everything still stands");
}

TOUR_STOP(PointerExhibition) {
    tour.Start();
    const auto guide = UIManager::GetGuideManager();
    const auto button = tour.Find("bag button");
    guide->PointAt(button);
    guide->CheckMaskHight(button->Position());
    guide->GuideTextTips()->TextDisplay("Guide.Gathering");
    guide->GetGuideTextDesc()->TextDisplay("Dialogue.9001.1");
    guide->GetGuideTextDesc()->InitUiEffect();
    const auto hand = MoveHandAnimationLogic::Create(&guide->Owner());
    hand->PlayHandAnimation(&guide->Owner(), {0, 0, 60}, 400);
    tour.Wait(0.6);
    tour.TakePicture("all that guides show");
    hand->OnClick();
    guide->ClearGuide();
    guide->HidePoint();
    guide->GuideTeamTips()->TextDisplay({"Guide.Offices", "Guide.Gathering", "Guide.RewardWaits"}, button);
    tour.Wait(2);
    tour.TakePicture("lines of advice");
    guide->GuideTeamTips()->EneShow();
    UIManager::OpenMenuUI("StoryTaskGuide", {Handle(&OvrenTaskManager::GetCity()->Owner())});
    tour.Wait(1);
    tour.TakePicture("the finger on the story");
}
