#include "battle/screen/BattleLander.h"
#include "events/tasks/TaskModel.h"
#include "gds/DailyTask.h"
#include "gds/ExpeditionMission.h"
#include "hero/campaign/GameChapter.h"
#include "rules/TaskKindId.h"
#include "tests/support/BattlePlayer.h"
#include "tests/tour/Tour.h"
#include "ui/windows/UIManager.h"

// The player travels over the map of the campaign. All missions are won up to the end of its first chapter.

// Marks all missions before this one as won.
static void ComeTo(Tour& tour, int mission) {
    tour.Change([mission](server::Player& player) {
        auto& campaign = player.Get<Msg::ExpeditionList>();
        campaign.curExpeditionId = mission;
        campaign.expeditions.clear();
        for (const auto& [id, row] : ExpeditionMissionManager::Instance()->GetAllDataDict())
            if (id < mission && row->GetPart() <= 10)
                campaign.expeditions.push_back(MakeRef<Msg::Expedition>(Msg::Expedition{
                    .id = id, .star = {1, id % 3 != 0, id % 7 != 2}, .count = row->GetChallengelimit()}));
        player.Push(campaign);
    });
    tour.Wait(1);
}

// A mission on the map, also while another one is shown beside it.
static void TapMission(Tour& tour, int mission) {
    for (const auto& node : SceneObject::FindComponents<GameChapter>())
        if (node->Eid() == mission) tour.Tap(Vector2(node->Owner().Position()));
    tour.Wait(1);
}

TOUR_STOP(CampaignMap) {
    tour.Start();
    ComeTo(tour, 108);
    tour.Tap("Missions");
    tour.Wait(3);
    tour.TakePicture("the map of the campaign");
    tour.Tap("strength");
    tour.Wait(1);
    tour.TakePicture("more strength");
    tour.Back();
    TapMission(tour, 108);
    tour.TakePicture("a mission");
    tour.Back();
    TapMission(tour, 110);
    tour.TakePicture("a mission that is still closed");
    tour.Back();
    TapMission(tour, 102);
    tour.TakePicture("a mission that lacks a star");
    tour.Back();
    TapMission(tour, 106);
    tour.TakePicture("a mission that has been won");

    tour.Tap("Win at once");
    tour.Wait(1);
    tour.TakePicture("clearing a mission without a fight");
    tour.Tap("tenTimes");
    tour.Wait(1.5);
    tour.TakePicture("what clearing has brought");
    tour.Tap("MoppingUp_win(Clone)/close");
    tour.Wait(1);

    TapMission(tour, 108);
    tour.Tap("Fight");
    tour.Wait(1);
    tour.TakePicture("a team for a mission");
    tour.Tap("Maren Voss");
    tour.Wait(1);
    tour.TakePicture("two heroes are ready");
    tour.Tap("ExpeditionChooseHero(Clone)/?");
    tour.Wait(1);
    tour.TakePicture("how missions are fought");
    tour.Back();
    tour.Tap("ExpeditionChooseHero(Clone)/close");
    tour.Wait(1);
}

// Takes a picture of each of these chapters. The first one is that of the mission.
static void Travel(Tour& tour, int ship, int mission, std::initializer_list<const char*> chapters) {
    tour.GiveShipLevel(ship);
    tour.Start();
    ComeTo(tour, mission);
    tour.Tap("Missions");
    tour.Wait(2);
    for (const char* chapter : chapters) {
        tour.TakePicture(chapter);
        if (tour.Sees("ButtonRight")) tour.Tap("ButtonRight");
        tour.Wait(2);
    }
}

TOUR_STOP(OtherChapters) {
    Travel(tour, 14, 205, {"the silent ridge", "the glass wood", "the sunken works", "the gate of husks"});
}

TOUR_STOP(BehindTheGate) {
    Travel(tour, 25, 607,
           {"the port of night", "the ridge of fires", "the winter wood", "the court of dawn", "the far shore",
            "the long table", "the night line"});
}

// The game itself opens neither.
TOUR_STOP(EarlierCampaignWindows) {
    tour.Start();
    ComeTo(tour, 105);
    for (const char* window : {"Expedition", "QuickUseExpeditionItem_win"}) {
        UIManager::OpenMenuUI(window);
        tour.Wait(3);
        tour.TakePicture(window == std::string("Expedition") ? "the earlier map" : "the small window of strength");
    }
}

// From the map into the battle, and back with a star.
TOUR_STOP(AMissionIsFought) {
    tour.Start();
    ComeTo(tour, 101);
    tour.Tap("Missions");
    tour.Wait(2);
    TapMission(tour, 101);
    tour.Tap("Fight");
    tour.Wait(1);
    tour.TakePicture("the first team");
    tour.Tap("Into battle");
    tour.Tap("Skip");
    tour.Wait(8);
    tour.TakePicture("a battle begins");
    // The player lands every card that the energy allows.
    const auto isOver = [&] { return tour.Sees("Skip") || tour.Sees("vicitoryGo") || tour.Sees("failedGo"); };
    const auto units = SceneObject::FindComponent<OvrenRTSManager>()->GetUnitManager();
    const auto strikes = [](const auto& unit) { return unit && unit->IsLive() && unit->IsInReach(); };
    for (int i = 0, clashes = 0; i < 60 && !isOver(); ++i) {
        for (const auto& card : SceneObject::FindComponents<BattleLander>())
            if (!isOver() && card->Candown->IsActive()) tour.Drag(Vector2(card->Owner().Position()), Vector2(900, 560));
        tour.Wait(2);
        if (std::ranges::any_of(units->AttackUnitList(), strikes) && ++clashes == 2)
            tour.TakePicture("a battle goes on");
    }
    if (tour.Sees("Skip")) tour.Tap("Skip");
    tour.Wait(5);
    tour.TakePicture("a mission has been won");
    tour.Tap("Continue");
    tour.WaitFor("The landing field");
    tour.Wait(4);
    tour.TakePicture("the way to the next mission");
}

// The fight of the day, on a day on which only two heroes may go.
TOUR_STOP(TheFightOfTheDay) {
    constexpr int kLeast = 10;  // level of the ship
    BattlePlayer battle{tour};
    for (const int hero : {20001, 20003, 20007}) tour.GiveHero(hero, 20);
    tour.GiveShipLevel(kLeast);
    tour.Start();
    ComeTo(tour, 104);
    const auto hasTask = [&](int state) {
        return std::ranges::any_of(Model<TaskModel>()->GetDailyTaskDatas(), [&](const auto& task) {
            return task->dailyTask->GetTaskType() == TaskKindId::WinInPairs && task->state == state;
        });
    };
    for (int day = 0; day < 10 && !hasTask(TaskState::Running); ++day) tour.Pass(86400);
    tour.Wait(2);
    tour.BackToMainScreen();
    for (const char* step : {"Tasks", "Today"}) tour.Tap(step);
    tour.Wait(1);
    tour.TakePicture("the first task of the day");
    tour.Tap("Go");
    tour.Wait(3);
    TapMission(tour, 101);
    tour.Tap("Fight");
    tour.Wait(1);
    tour.TakePicture("three heroes are too many");
    tour.Tap("Ilka Sorren");
    tour.Wait(1);
    tour.TakePicture("two may go");
    tour.Tap("Into battle");
    tour.WaitForWindow(UIName::UI_Battle);
    battle.WaitForFight();
    tour.Wait(10);  // the server believes in no faster victory
    battle.field->GetUnitManager()->GetEnemyGoal()->Damage({.damage = 1e9f});
    tour.WaitUntil([&] { return hasTask(TaskState::Done); }, "the task to be done");
}

// From the fourth month on, enemies return for a week, and wait where they were beaten.
TOUR_STOP(AnOldEnemyReturns) {
    constexpr int kDays = 105;
    BattlePlayer battle{tour};
    for (const int hero : {20001, 20003, 20007}) tour.GiveHero(hero, 80);
    tour.GiveShipLevel(25);
    tour.Start();
    ComeTo(tour, 705);
    tour.Pass(kDays * 86400);
    tour.Wait(2);
    tour.BackToMainScreen();
    tour.Tap("activity");
    tour.ScrollTo("loopScrollRect/The Warden's round", "loopScrollRect");
    tour.Tap("loopScrollRect/The Warden's round");
    tour.Wait(1);
    tour.TakePicture("an old enemy is back");
    tour.Tap("Go");
    tour.Wait(3);
    tour.TakePicture("the first rematch");
    tour.Tap("Fight");
    tour.Wait(1);
    tour.TakePicture("the rule and a way to more power");  // the heroes have no stars yet
    for (const char* step : {"Into battle", "Confirm"}) tour.Tap(step);
    tour.WaitForWindow(UIName::UI_Battle);
    battle.WaitForFight();
    tour.Wait(10);  // the server believes in no faster victory
    tour.TakePicture("the rematch");
    battle.field->GetUnitManager()->GetEnemyGoal()->Damage({.damage = 1e9f});
    tour.Wait(5);
    tour.TakePicture("the rematch is won");
    tour.Tap("Continue");
    tour.Wait(5);
    tour.TakePicture("the next one comes tomorrow");
}

TOUR_STOP(TheFirstChapterIsWon) {
    BattlePlayer battle{tour};
    tour.GiveHero(20003, 10);
    tour.Start();
    ComeTo(tour, 110);
    tour.Tap("Missions");
    tour.Wait(3);
    TapMission(tour, 110);
    for (const char* step : {"Fight", "Into battle", "Confirm", "Skip"}) tour.Tap(step);
    battle.WaitForFight();
    tour.Wait(10);  // the server believes in no faster victory
    battle.field->GetUnitManager()->GetEnemyGoal()->Damage({.damage = 1e9f});
    tour.Tap("Skip");
    tour.WaitFor("The whole map is free");
    tour.Wait(2);
    tour.TakePicture("the end of the first chapter");
    tour.WaitFor("vicitoryGo");
    tour.Wait(2);
    tour.TakePicture("its rewards");
}

// Nothing in the game opens them: it has no side stories.
TOUR_STOP(SideStories) {
    tour.Start();
    for (const auto& [window, picture] : {std::pair(UIName::UI_SubStoryAmbush_win, "an ambush"),
                                          {UIName::UI_SubStoryGround_win, "a place to explore"},
                                          {"StoryReview", "the side stories so far"}}) {
        UIManager::OpenMenuUI(window);
        tour.Wait(1);
        tour.TakePicture(picture);
        tour.BackToMainScreen();
    }
}
