#include "app/App.h"
#include "battle/opening/VideoBattle.h"
#include "battle/opening/VideoSkill.h"
#include "battle/screen/ExpeditionPlotUI.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/scene/random/RandomEventModel.h"
#include "engine/device/Screen.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "events/tutorial/films/DialogueVideoLogic.h"
#include "events/tutorial/pointer/GuideTextTips.h"
#include "gds/PlotTask.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/GuideId.h"
#include "rules/HeroStatus.h"
#include "server/host/Handler.h"
#include "server/player/Level.h"
#include "tests/support/Pupil.h"
#include "tests/tour/Tour.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIName.h"

// The first minutes of each player: a picture of each step that waits for the player, and of some that play by
// themselves.
static void PlayFirstMinutes(Tour& tour) {
    constexpr int kLastStep = 344;
    const std::map<int, double> watched = {{2001, 6}, {2004, 2.5}, {2017, 9}, {110, 0.8}, {308, 3}};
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
    tour.TakePicture("the story waits");
}

// The skills that the player casts in the first battle.
TOUR_STOP(FirstSkills) {
    constexpr int kIlka = 20003;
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
    tour.Wait(2);
    tour.TakePicture("all are ready again");
    const auto skill = SceneObject::FindComponent<VideoBattle>()->GetSkillItemById(kIlka);
    tour.Drag(Vector2(skill->Owner().Position()), Screen::Size() * Vector2(0.6f, 0.5f));
    tour.Wait(0.5);
    tour.TakePicture("a skill of the player's choice");
    tour.Wait(3);
    tour.TakePicture("it is ready again");
    tour.Wait(5.5);
    tour.TakePicture("the leader runs away");
}

TOUR_STOP(FirstMinutes) { PlayFirstMinutes(tour); }

// The next login: the hero of the second day greets the player and joins. The news names the night's work and today's
// goal.
static void SeeSecondMorning(Tour& tour) {
    tour.Quit();
    Clock::Advance(22 * 3600);
    tour.Launch();
    tour.WaitUntil([] { return CityManager::GetInstance() && CityManager::GetInstance()->IsFilled(); }, "the city");
    tour.Wait(0.8);
    tour.TakePicture("the night's work");
    if (Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship)) {
        tour.WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
        tour.Wait(2);
        tour.TakePicture("the ship has grown");
        tour.Back();
        tour.Wait(1);
    }
    tour.Wait(2.8);
    tour.TakePicture("she is here");
    tour.WaitForWindow(UIName::UI_ExpeditionPlot);
    tour.Wait(0.5);
    tour.TakePicture("she has been up since four");
    tour.Tap("Skip");
    tour.WaitForWindow(UIName::SecDaySendHero_win);
    tour.Wait(1);
    tour.TakePicture("her gift");
    tour.Tap("Claim");
    tour.WaitForWindow(UIName::UI_GetHeroShow);
    tour.Wait(3);
    tour.TakePicture("she has come");
    tour.Back();
    tour.WaitForWindow(UIName::UI_NoticeInGame_win);
    tour.Wait(1);
    tour.TakePicture("the night's news and today's plan");
    tour.Tap(Vector2(tour.Find("What comes next")->Position()));
    tour.Wait(1);
    tour.TakePicture("the next events");
    tour.Back();
    tour.Wait(5);
    tour.WaitForWindow(UIName::UI_City);
    tour.TakePicture("the city with her");
}

// What a newcomer meets in the first hour, also after the good night, and on the second morning: the player taps the
// next task, follows the hand, and otherwise uses the button that leads on.
TOUR_STOP(FirstEvening) {
    constexpr double kLatest = 75 * 60, kHour = 60 * 60;  // seconds after the first film
    const auto isNight = [&] {
        return tour.TopWindow() == UIName::SecDaySendHero_win &&
               Model<PlayerInfoModel>()->IsHaveGuide(GuideId::GoodNight);
    };
    constexpr const char* kLeadOn[] = {"Pia, who heals her friends",
                                       "Train with Maren",
                                       "Let him train",
                                       "chooseATxt",
                                       "answerText",
                                       "knowBtn",
                                       "okTxt",
                                       "Use now",
                                       "speedBtn",
                                       "Join any",
                                       "Help everyone",
                                       "Open the building",
                                       "TouchObj",
                                       "Build_btn",
                                       "startFinishBtn",
                                       "finishNowBtn",  // while it is free, there is no other one
                                       "march",
                                       "Attack",
                                       "Gather",
                                       "Go",
                                       "Claim",
                                       "appoint",
                                       "Confirm",
                                       "Into battle",
                                       "Fight",
                                       "backBtn"};
    const std::string_view kStayOpen[] = {UIName::UI_SignIn7Days_win, UIName::SecDaySendHero_win, UIName::UI_TitanInfo};
    const auto chooseName = [&] {
        tour.Type("FieldText", "Adalind");
        tour.Tap("button_confirm");
        tour.WaitForWindow(UIName::UI_City);
    };
    std::set<std::string> taken;
    // A job can end in the moment in which the player speeds it up.
    tour.AllowError(fmt::format("error code ==== {}", server::Refusal("ErrorCode_NoJob").code));
    // The next husk may come onto the tile on which the last one's defeat is still shown.
    tour.AllowError("data already die!!");
    Pupil pupil(tour);
    tour.LaunchAsNewPlayer();
    pupil.FollowUntil([] { return Pupil::Step() > 0; }, "the opening");
    const double begin = Clock::RealTime();
    pupil.FollowUntil([&] { return tour.TopWindow() == UIName::UI_Chapter_fulltips; }, "the story");
    pupil.beforeTouch = [&] {
        const int minute = static_cast<int>(Clock::RealTime() - begin) / 60;
        const auto task = Model<TaskModel>()->GetCityTaskTips();
        const std::string name =
            fmt::format("minute {} {} {} {}", minute, tour.TopWindow(), task ? task->taskId : 0, Pupil::Step());
        if (!taken.insert(name).second) return;
        // Cards and rewards appear one by one.
        if (tour.TopWindow() == UIName::UI_ShipLevelUp_fulltips || tour.TopWindow() == UIName::UI_GetHeroShow ||
            tour.Sees("Victory"))
            tour.Wait(2.5);
        tour.TakePicture(name);
    };
    constexpr int kStuck = 10;
    bool isWished = false;
    for (int misses = 0; !isWished || Clock::RealTime() - begin < kHour;) {
        if (!isWished && isNight()) {
            isWished = true;
            tour.Wait(0.5);
            tour.TakePicture("what will be ready tomorrow");
            tour.Back();
        }
        if (!isWished && Clock::RealTime() - begin > kLatest) throw PlayError("nobody says good night");
        if (pupil.Act()) continue;
        tour.Wait(1.5);
        if (pupil.Act()) continue;
        if (OvrenTaskManager::IsInGuide()) tour.Wait(1.5);  // "Go" has opened a window, and the hand is about to come
        if (pupil.Act()) continue;
        pupil.beforeTouch();
        const auto next = std::ranges::find_if(kLeadOn, [&](const char* button) { return tour.Sees(button); });
        const bool staysOpen = std::ranges::count(kStayOpen, tour.TopWindow()) > 0;
        try {
            if (tour.TopWindow() == UIName::UI_ChangeName_win)
                chooseName();
            else if (tour.TopWindow() == UIName::UI_City && tour.Sees("waitGo"))
                tour.Wait(5);  // the countdown says that the task has to wait
            else if (tour.TopWindow() == UIName::UI_City && !tour.Sees("Attack") && !tour.Sees("Gather"))
                tour.Tap("taskTipsGo");
            else if (next != std::end(kLeadOn))
                tour.Tap(*next);
            else
                tour.Back();
            if (staysOpen) tour.Back();
            misses = 0;
        } catch (const PlayError&) {  // something has opened over the button
            if (++misses == kStuck) throw;
            if (tour.TopWindow() != UIName::UI_City) tour.Back();
        }
    }
    SeeSecondMorning(tour);
}

// Ship level 7 uncovers the titan's hangar. The player's tap wakes him.
TOUR_STOP(TitanWakes) {
    tour.GiveShipLevel(6);
    tour.Start();
    Pupil pupil(tour);
    tour.GiveShipLevel(7);
    tour.WaitForWindow(UIName::UI_BaseLevelUp_fulltips);
    tour.Wait(1);
    tour.Back();
    bool hasSeenFilm = false;
    pupil.FollowUntil(
        [&] {
            if (tour.TopWindow() == UIName::UI_ShipLevelUp_fulltips) tour.Back();
            if (SceneObject::FindComponent<DialogueVideoLogic>() && !std::exchange(hasSeenFilm, true)) {
                tour.Wait(10);
                tour.TakePicture("he wakes");
            }
            return tour.TopWindow() == UIName::UI_GetHeroShow;
        },
        "the titan");
    tour.Wait(0.8);
    tour.TakePicture("he gets up");
    tour.Wait(3);
    tour.TakePicture("he introduces himself");
    tour.Back();
    tour.WaitForWindow(UIName::UI_City);
}

// What the hero of the second day says on the first evening.
TOUR_STOP(Tomorrow) {
    constexpr int kToSecondLevel = 60;
    tour.GiveShipLevel(5);
    tour.Start();
    tour.Change([](server::Player& player) { server::GainExperience(player, kToSecondLevel); });
    tour.WaitForWindow(UIName::UI_ExpeditionPlot);
    tour.Wait(0.5);
    tour.TakePicture("she has written enough lists");
    tour.Tap("Skip");
    tour.WaitForWindow(UIName::SecDaySendHero_win);
    tour.TakePicture("she comes tomorrow");
    tour.Back();
    tour.WaitForWindow(UIName::UI_City);
    tour.Tap("Missions");  // nothing leads the player any more
    tour.WaitForWindow(UIName::UI_Expedition);
}

// After the first evening's last battle, the school paints the titan.
TOUR_STOP(PaintedTitan) {
    tour.GiveFullCity();
    tour.Start();
    tour.Ask(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {GuideId::Sunrise}});
    tour.Settle();
    Model<RandomEventModel>()->OpenEvent();
    tour.WaitFor("A bee, please");
    tour.Wait(1);
    tour.TakePicture("a bee or a whale");
    tour.Tap("A bee, please");
    tour.Wait(1);
    tour.TakePicture("it takes nine ladders");
    tour.Tap("Claim");
    tour.WaitForWindow(UIName::UI_TitanInfo);
    tour.Wait(1.5);
    tour.TakePicture("he is a bee now");
    tour.ScrollTo("loopScrollRect/Whale", "loopScrollRect");
    tour.Tap("loopScrollRect/Whale");
    tour.Wait(1);
    tour.TakePicture("what the others wanted");
    tour.Tap("Back");
    tour.Tap("Back");
    tour.WaitForWindow(UIName::UI_City);
}

// The first evening ends when all tasks have to wait. Nerin reminds the player that she comes tomorrow, but not before:
// while the builders work, the story goes on.
TOUR_STOP(GoodNight) {
    constexpr int kExplore = 3041, kExploration = 1, kMine = 101;
    tour.GiveShipLevel(10);
    tour.GiveBuilding(kMine, BuildType::MineralFactory, 9);
    tour.GiveRiches();
    tour.Change([](server::Player& player) { player.Get<Msg::GuidTypeData>().guidType.push_back(GuideId::Sunrise); });
    tour.Start();
    tour.Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine});
    tour.Tap("Tasks");
    tour.Back();
    tour.Wait(3);
    tour.Tap("Tasks");
    tour.Push(Msg::MainTasks{});
    tour.Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kExplore, .State = TaskState::Running})},
                              .Chapter = 5});
    tour.Push(Msg::ArchaeologysTaskList{
        .Tasks = {MakeRef(Msg::ArchaeologysTask{.TaskId = kExploration,
                                                .State = ArchaeologysTaskState::progressing,
                                                .EndTime = static_cast<int32_t>(Clock::UnixTime()) + 3600})}});
    tour.Back();
    tour.WaitForWindow(UIName::UI_ExpeditionPlot);
    tour.Wait(1);
    tour.TakePicture("good night");
    tour.Tap("Skip");
    tour.WaitForWindow(UIName::SecDaySendHero_win);
    tour.Wait(0.5);
    tour.TakePicture("what will be ready tomorrow");
    tour.Back();
    tour.WaitForWindow(UIName::UI_City);
    tour.Wait(1);
    tour.TakePicture("the task waits");
}

// The second morning of a player who went to bed while the builders were at work.
TOUR_STOP(SecondMorning) {
    constexpr int kMine = 101, kReactor = 102;
    tour.GiveShipLevel(8);
    tour.GiveBuilding(kMine, BuildType::MineralFactory, 3);
    tour.GiveBuilding(kReactor, BuildType::Refined, 3);
    tour.GiveRiches();
    tour.Start();
    tour.TakePicture("the evening before");
    tour.Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine});
    SeeSecondMorning(tour);
    Model<RandomEventModel>()->OpenEvent();
    tour.WaitFor("Pia, who heals her friends");
    tour.Wait(1);
    tour.TakePicture("a choice in the street");
    tour.BackToMainScreen();
    tour.Tap("StarMapBtn");
    tour.Tap("CityMapBtn");
    tour.WaitForWindow(UIName::UI_SignIn7Days_win);
    tour.Wait(1);
    tour.TakePicture("the gifts of the day");
}

// The second morning of a player who went to bed after the sunrise: the ship has grown, which ends the chapter.
TOUR_STOP(MorningAfterTheSunrise) {
    constexpr int kShip = 1, kShipGrows = 3009;
    constexpr const char* kLeadOn[] = {"Claim", "Skip", "goOn"};
    tour.GiveFullCity();
    tour.GiveShipLevel(7);
    tour.GiveRiches();
    tour.Change([](server::Player& player) {
        auto& guides = player.Get<Msg::GuidTypeData>().guidType;
        for (const int guide : {GuideId::Sunrise, GuideId::HeroOfTomorrow}) guides.push_back(guide);
        auto& story = player.Get<Msg::StoryTasks>() = {.Chapter = 4};
        for (const int task : PlotTaskManager::Instance()->GetDataByID(story.Chapter)->GetChapterTask())
            story.Tasks.push_back(MakeRef(
                Msg::TaskInfo{.TaskId = task, .State = task == kShipGrows ? TaskState::Running : TaskState::Taken}));
    });
    tour.Start();
    tour.TakePicture("the evening before");
    tour.Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kShip});
    SeeSecondMorning(tour);
    std::set<std::string> taken;
    for (int taps = 0; taps < 30 && tour.TopWindow() != UIName::UI_Plot_win; ++taps) {
        tour.Wait(1.5);
        if (taken.insert(tour.TopWindow()).second) tour.TakePicture(tour.TopWindow());
        const auto next = std::ranges::find_if(kLeadOn, [&](const char* button) { return tour.Sees(button); });
        if (tour.TopWindow() == UIName::UI_City && !tour.Sees("taskTipsGo"))
            tour.Wait(3);  // the city shows something
        else if (tour.TopWindow() == UIName::UI_City)
            tour.Tap("taskTipsGo");
        else if (next != std::end(kLeadOn))
            tour.Tap(*next);
        else
            tour.Back();
    }
    tour.Wait(1);
    tour.TakePicture("the next chapter");
}

TOUR_STOP(FirstMinutesInArabic) {
    LocalizationMgr::SetCode("ar");
    LocalizationMgr::StartLoad();
    PlayFirstMinutes(tour);
}
