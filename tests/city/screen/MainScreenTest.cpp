/*
 * Drives the city's main screen and checks what it shows and plays: buffs, marches, offers, gifts,
 * music and, in the greater part of the tests, which task the player is pointed to. A test brings
 * about a state by pushing messages to the client or by changing the player on the server, gives
 * the game time to follow, and then looks at the screen or asks a model. The choice of the task is
 * read from TaskModel::GetCityTaskTips, which weighs story, main and daily tasks against marches,
 * builders, heroes and guides. Several tests push one state after another, so their steps depend
 * on their order.
 */
#include "city/scene/BlockButtonModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "city/screen/CityBuffInfoCell.h"
#include "city/screen/EffectModel.h"
#include "city/screen/OnlineRewardModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "events/shop/ShopModel.h"
#include "events/tasks/TaskModel.h"
#include "events/tutorial/GuideManager.h"
#include "events/tutorial/pointer/GuideTextDisplayUI.h"
#include "gds/DailyTask.h"
#include "gds/LibiaryTech.h"
#include "gds/MainTask.h"
#include "gds/PlayerActiveSkill.h"
#include "gds/PlotTask.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/campaign/QuickItemCell.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
#include "rules/GuideId.h"
#include "rules/ItemId.h"
#include "rules/SystemMailId.h"
#include "rules/TaskKindId.h"
#include "server/city/City.h"
#include "tests/support/FullCity.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/RewardPopup.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

namespace {

class MainScreenTest : public GameTest {
protected:
    MainScreenTest() {
        Start();
        screen = UIManager::GetCityUI();
    }
    // Hides the push of GameTest to add a short wait, so that the next line of a test already
    // finds the message handled.
    void Push(Msg::MessageView message) {
        GameTest::Push(message);
        Wait(0.2);
    }
    // Looks only inside the main screen, not in windows above it. An element that does not exist
    // counts as not shown, just like one that is inactive or has an inactive parent.
    bool Shows(const char* name) const {
        const auto element = screen->Owner().FindInside(name);
        return element && element->IsActiveInScene();
    }
    // Counts only direct children of the buff bar. Several icons share one name, so a search by
    // name, which gives a single element, would not do.
    int CountShown(const char* name) const {
        int count = 0;
        for (const auto& text : screen->Owner().FindInside("buffBg")->Children())
            if (text->Name() == name && text->IsActive()) ++count;
        return count;
    }
    // Ids run 1, 2, 3, 4, 5, 7, 8 and so on, without 6; a count of 6 thus sends 1 to 5 and 7. Each
    // buff began 10 seconds ago and has 600 left, so none ends while a test looks. A count of 0
    // sends an empty list, which clears the bar.
    void ShowBuffs(int count) {
        const auto now = static_cast<int32_t>(Clock::UnixTime());
        Msg::BuffList list;
        for (int id = 1; static_cast<int>(list.buffList.size()) < count; id == 5 ? id = 7 : ++id)
            list.buffList.push_back(MakeRef<Msg::Buff>(Msg::Buff{id, now - 10, now + 600}));
        Push(list);
    }
    // A march that sets out now and needs 300 seconds, longer than the waits of the tests that use
    // it. The id is what a later RebarDel names to remove it.
    static Msg::RaderInfo March(const char* id, RaderType type) {
        return {.raderType = static_cast<int32_t>(type),
                .starTime = static_cast<int64_t>(Clock::UnixTime()),
                .needTime = 300,
                .marchId = id};
    }
    // Fetched once, when the fixture is made. A test that loads the scene anew has to ask
    // UIManager for the current screen instead, as the last test does.
    Handle<BaseUI> screen;
};

TEST_F(MainScreenTest, IdleCrewsStayInSight) {
    constexpr int kLaboratory = 4;
    GiveRiches();
    GiveFullCity();
    Restart();
    // The upgrade occupies one crew and the laboratory itself. The entries for both building crews
    // and for research must stay visible all the same.
    Ask("UpgradeBuilding", Msg::UpgradeBuilding{.blockId = kLaboratory});
    Wait(0.5);
    for (const char* crew : {"freeBuild", "payBuild", "research"}) EXPECT_TRUE(Sees(crew)) << crew;
}

TEST_F(MainScreenTest, AnIdleCrewSaysWhatItLacks) {
    GiveFullCity();
    GiveShipLevel(12);  // milestones allow no more for now
    Restart();
    // With the ship held back by the milestones and every resource at zero, the crew can begin
    // nothing. The tap must then give the reason as a message and open the window of a building,
    // from where the milestones can be reached.
    Change([](server::Player& player) { std::ranges::fill(player.Get<Msg::ResourceInfo>().resources, 0); });
    Tap("freeBuild");
    WaitFor(Word("Tips.NoNewBuilding"));
    WaitForWindow(UIName::UI_BuildingLevelUp);
    Tap("milestones");
    WaitForWindow(UIName::UI_Milestone);
}

TEST_F(MainScreenTest, SixBuffsShowFourIconsAndHowManyMoreThereAre) {
    // The map is ordered by its keys, so the cases run as 1, 5 and 6 buffs. Up to five all get an
    // icon; with six, the counter takes the place of one, and 6 - 4 leaves the "2" that is
    // expected below.
    for (const auto& [running, icons] : std::map<int, int>{{6, 4}, {5, 5}, {1, 1}}) {
        ShowBuffs(running);
        EXPECT_EQ(CountShown("buffImgs"), icons) << running;
        EXPECT_EQ(Shows("buffMoreCount"), running > 5) << running;
    }
    ShowBuffs(6);
    EXPECT_EQ(screen->Owner().FindInside("buffMoreCount")->GetComponent<Text>()->GetText(), "2");
    ShowBuffs(0);
    EXPECT_FALSE(Shows("buffBg"));
}

TEST_F(MainScreenTest, ASkillStandsAmongTheBuffsWhileItWorks) {
    // Without other buffs the bar is there only if the skill puts it there.
    ShowBuffs(0);
    const auto now = static_cast<int32_t>(Clock::UnixTime());
    // Each skill is tried twice: used a second ago, and used one second longer ago than it lasts.
    // One that lasts 600 seconds is thus first at work and then, at 601, over. A skill with no
    // duration must not show up in either case.
    for (const auto& [id, skill] : PlayerActiveSkillManager::Instance()->GetAllDataDict()) {
        Push(Msg::PlayerActiveSkillCDS{.UsedTimes = {{id, now - 1}}});
        EXPECT_EQ(Shows("buffBg"), skill->GetLastTime() > 0) << id;
        Push(Msg::PlayerActiveSkillCDS{.UsedTimes = {{id, now - skill->GetLastTime() - 1}}});
        EXPECT_FALSE(Shows("buffBg")) << id << " cools down";
    }
}

TEST_F(MainScreenTest, TheCityHasItsOwnMusicInTheTutorialToo) {
    Model<PlayerInfoModel>()->GetPlayerInfo()->fteStep = 1;
    // The music of an attack is started by hand and the event sent without any march on the radar.
    // The screen therefore has to find out for itself that nobody attacks and go back to the sound
    // of the city, also at an early step of the tutorial.
    AudioManager::PlayBGM(AudioManager::ATTACKBGM);
    OvrenEventManager::SendMessage(EventName::PlayerAttack);
    Wait(10);  // the music follows when the result of the attack is known
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM));
    EXPECT_FALSE(AudioManager::GetSoundPlayLogicByName(AudioManager::WORLDBGM));
    EXPECT_TRUE(AudioManager::GetSoundPlayLogicByName("ambience_city"));
}

TEST_F(MainScreenTest, TheMusicOfAnAttackIsAlsoHeardInTheCampaign) {
    // Gives 0 if the sound is not playing, so that the comparisons below fail instead of reaching
    // through a null handle.
    const auto volume = [] {
        const auto music = AudioManager::GetSoundPlayLogicByName(AudioManager::ATTACKBGM);
        return music ? music->GetVolume() : 0;
    };
    Tap("Missions");
    WaitForWindow(UIName::UI_Expedition);
    Wait(4);
    // Here the attack comes while the campaign is already open. The second visit below opens the
    // campaign while the attack is under way, which is the other order in which the two can meet.
    Push(March("a", RaderType::Attack));
    Wait(4);
    EXPECT_GT(volume(), 0.3f);
    Back();
    Tap("Missions");
    Wait(4);
    EXPECT_GT(volume(), 0.3f);
}

TEST_F(MainScreenTest, MarchesAreTold) {
    const auto radar = Model<RaderModel>();
    EXPECT_FALSE(Shows("AttackWarnButton"));
    Push(March("a", RaderType::Support));
    EXPECT_TRUE(Shows("ReinforceButton"));
    EXPECT_FALSE(Shows("AttackWarnButton"));
    Push(March("b", RaderType::Attack));
    EXPECT_TRUE(Shows("AttackWarnButton"));
    EXPECT_TRUE(radar->IsPlayerAttack());
    const auto isAlarm = [] { return bool(AudioManager::GetSoundPlayLogicByName(AudioManager::Alarm)); };
    EXPECT_TRUE(isAlarm());
    Wait(5);
    // A transport that comes and goes makes the radar look through its marches twice more while
    // the attack "b" is still on its way. The alarm belongs to new attacks and must not start
    // again for a known one.
    Push(March("help", RaderType::Transport));
    Push(Msg::RebarDel{.marchid = "help"});
    EXPECT_FALSE(isAlarm()) << "the attack has been announced";

    // From here on the warning is waved aside. Removing the support march "a" refreshes the
    // buttons without bringing anything new, so the warning must be gone although "b" still
    // approaches. A new hostile march ends the silence.
    radar->SetIsIgnore(true);
    Push(Msg::RebarDel{.marchid = "a"});
    EXPECT_FALSE(Shows("AttackWarnButton")) << "the player has waved it aside";
    Push(March("c", RaderType::Detect));
    EXPECT_TRUE(Shows("AttackWarnButton")) << "that one is new";
    // Only the scouting march "c" is left now. It brings up the warning button, but it does not
    // count as an attack.
    Push(Msg::RebarDel{.marchid = "b"});
    EXPECT_FALSE(radar->IsPlayerAttack());

    EXPECT_FALSE(isAlarm());
    // This is the whole list at once, not a single new march. An attack the client has not seen
    // before must sound the alarm here, too.
    Push(Msg::RaderData{.raderList = {MakeRef(March("d", RaderType::Attack))}});
    EXPECT_TRUE(isAlarm()) << "it has set out while the connection was lost";
}

TEST_F(MainScreenTest, AnOfferIsChosenByItsRankOrItsEnd) {
    // A gift without a rank is sent with rank -1 and is not marked as a Gmt gift; only ranks from
    // 0 on set that mark.
    const auto gift = [](int id, int seconds, int rank = -1) {
        return MakeRef<Msg::RechargeGiftInfo>(
            Msg::RechargeGiftInfo{.Id = id, .LeftSec = seconds, .IsGmtGift = rank >= 0, .giftLevel = rank});
    };
    // Replaces the whole list with each call and gives the id of the offer the city shows, or 0 if
    // there is none.
    const auto chosen = [&](std::vector<Ref<Msg::RechargeGiftInfo>> gifts) {
        Push(Msg::RechargeGiftListS2C{.ShopType = 2, .List = std::move(gifts)});
        const auto offer = Model<ShopModel>()->GetCityShowGiftInfo();
        return offer ? offer->Id : 0;
    };
    // A ranked gift goes before those without a rank, however soon they end. The gift with id 4
    // has the higher rank, but it stands behind the end of the list and is not considered.
    EXPECT_EQ(chosen({gift(1, 500), gift(2, 90, 1), gift(3, 100), gift(4, 90, 5)}), 2) << "the list ends at 3";
    // The highest rank wins, and of two equal ones the first. Without ranks, as in the next case,
    // the gift that ends soonest wins, again the first of equals: 100 seconds before 300, and id 2
    // before id 3.
    EXPECT_EQ(chosen({gift(1, 90, 2), gift(2, 90, 3), gift(3, 90, 3)}), 2);
    EXPECT_EQ(chosen({gift(1, 300), gift(2, 100), gift(3, 100)}), 2);
    // Gifts with no time left are passed over, even one of rank 9.
    EXPECT_EQ(chosen({gift(1, 0), gift(2, 0, 9)}), 0);
    EXPECT_EQ(chosen({gift(1, 5)}), 1);
    Pass(6);
    EXPECT_FALSE(Model<ShopModel>()->GetCityShowGiftInfo()) << "it has ended without a push";
}

TEST_F(MainScreenTest, TheSecondDayBringsAGift) {
    // Asks the server for the gift and gives its error code: 0 means that it was handed out,
    // anything above that it was refused.
    const auto take = [&] {
        return Ask<Msg::Result>(RouteName::GetSecondDayLoginReward, Msg::GetSecondDayLoginReward{}).errorCode;
    };
    EXPECT_TRUE(Shows("SecHeroNew"));
    EXPECT_GT(take(), 0);
    // Has to be read before the next push, which overwrites the client's value with 5. The server
    // keeps its own time, and that is what must pass before the gift can be taken.
    const int64_t left = Model<HeroModel>()->SecDayReardInfo()->lefttime;
    Push(Msg::SecondDayLoginRewardInfo{.lefttime = 5});
    // The client counts down by itself: of 5 seconds, 3 later about 2 are left, without a new
    // message.
    Pass(3);
    EXPECT_NEAR(Model<HeroModel>()->SecDayReardInfo()->lefttime, 2, 1);
    Pass(static_cast<double>(left));
    EXPECT_EQ(take(), 0);
    Wait(1.5);
    EXPECT_FALSE(Shows("SecHeroNew"));
    // The gift is given once; a second request is refused again.
    EXPECT_GT(take(), 0);
}

// Later, her health would be doubled for weeks.
TEST_F(MainScreenTest, VictoriesThatLaterChaptersAskForAreNoDebut) {
    constexpr int kWinWithNerin = 3001, kWinWithJoric = 4071;
    // Replaces the story with this one running task, so that the answer depends on nothing else in
    // it.
    const auto isDebut = [&](int task) {
        Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = task, .State = TaskState::Running})}});
        return Model<TaskModel>()->IsDebutOpen();
    };
    Push(Msg::SecondDayLoginRewardInfo{.got = true});
    EXPECT_TRUE(isDebut(kWinWithNerin));
    // The second task is asked about at a much higher ship level, yet the victory it wants must
    // not open the debut.
    GiveShipLevel(21);
    EXPECT_FALSE(isDebut(kWinWithJoric));
}

TEST_F(MainScreenTest, ThePlayerWhoHasWonTheEveningsLastBattleExpectsTheDebut) {
    Push(Msg::SecondDayLoginRewardInfo{.got = true});
    Push(Msg::StoryTasks{.Chapter = 4});
    // The gift is taken and the chapter reached, but the debut stays closed until the guide entry
    // for the sunrise exists. That entry is the only thing that changes between the two checks.
    EXPECT_FALSE(Model<TaskModel>()->IsDebutOpen());
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::Sunrise);
    EXPECT_TRUE(Model<TaskModel>()->IsDebutOpen());
}

TEST_F(MainScreenTest, ALargerShipBringsItsButtonsAtOnce) {
    Start();
    // The button must be missing at first, or seeing it later would prove nothing about the new
    // level.
    EXPECT_FALSE(Sees("shipGrowthBtn"));
    GiveShipLevel(10);
    Wait(0.3);  // before anything tells of the new level
    EXPECT_TRUE(Sees("shipGrowthBtn"));
    EXPECT_TRUE(Sees("offersFold"));
}

TEST_F(MainScreenTest, AReadyGiftShowsUntilTheLastOneIsTaken) {
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    // The label is looked up once and read again after each push, as the button stays the same
    // object while its text changes.
    const auto countdown = screen->Owner().FindInside("onlineGo")->FindInside("label");
    Push(Msg::OnlineRewardInfo{.rewardTS = now + 500, .rewardIndex = 1, .rewardData = {{1, 1}}});
    EXPECT_NE(countdown->GetComponent<Text>()->GetText(), "");
    Push(Msg::OnlineRewardInfo{.rewardTS = now - 5, .rewardIndex = 1, .rewardData = {{1, 1}}});
    EXPECT_TRUE(Shows("onlineGo"));
    EXPECT_EQ(countdown->GetComponent<Text>()->GetText(), "Claim");
    // The time is over here as well, as in the push before. Only the index, far behind the last
    // reward, tells that nothing is left; the button then disappears and the time left is -1.
    Push(Msg::OnlineRewardInfo{.rewardTS = now - 5, .rewardIndex = 10'000});
    EXPECT_FALSE(Shows("onlineGo"));
    EXPECT_EQ(Model<OnlineRewardModel>()->GetTimeLeft(), -1);
}

TEST_F(MainScreenTest, AGiftThatIsReadyWaitsOverMidnight) {
    // The 7 serves as the mark by which the reward is recognised in the window, before and after
    // midnight.
    Change([](server::Player& player) { player.Get<Msg::OnlineRewardInfo>().rewardData = {{ItemId::Metal100K, 7}}; });
    PassUntilHour(23);
    UIManager::OpenMenuUI(UIName::UI_OnlineReward_fulltips);
    WaitFor("7");
    // From 23 to 1 o'clock the day changes while the window is open. The reward must neither
    // vanish nor be replaced by one of the new day.
    PassUntilHour(1);
    EXPECT_TRUE(Sees("7"));
    Tap("button_get");
    Settle();
    EXPECT_EQ(OnServer<Msg::OnlineRewardInfo>().rewardIndex, 1) << "the first one of the day follows";
    // The reward has been taken by hand, so it must not arrive by mail as a leftover as well.
    for (const auto& mail : OnServer<Msg::MailList>().Mails) EXPECT_NE(mail->ContentStrId, SystemMailId::LeftOver);
}

TEST_F(MainScreenTest, WorkWithoutALengthOfItsOwnCanBeSpedUp) {
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    Change([&](server::Player& player) {
        // The job carries a start and a needed time but no total length. The slider has to work
        // with these two: 500 of 1000 seconds are gone, so it stands at 0.5.
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(MakeRef<Msg::Job>(
            Msg::Job{.id = 102, .jobType = 2, .starTimeTS = now - 500, .blockId = 1, .needTime = 1000}));
    });
    Wait(1);
    const auto window = UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {1});
    Wait(1);
    ASSERT_TRUE(window);
    EXPECT_NEAR(Find("QuickUseSpeedUpItem_win(Clone)/slider")->GetComponent<Slider>()->GetValue(), 0.5, 0.01);
}

TEST_F(MainScreenTest, WhatCanBeTakenIsTheFirstTaskOfAStory) {
    const auto tasks = Model<TaskModel>();
    const auto task = [](int id, int state) {
        return MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = state});
    };
    // Sends the story anew and gives the tip that follows from it. The value() demands that there
    // is a tip at all.
    const auto tell = [&](std::vector<Ref<Msg::TaskInfo>> story, bool isRewarded = false) {
        Push(Msg::StoryTasks{.Tasks = std::move(story), .Chapter = 1, .ChapterRewardGot = isRewarded});
        return tasks->GetCityTaskTips().value();
    };
    // State 2 goes before state 1, even if it stands later in the list, and tasks in state -1 are
    // skipped. When all are at -1, the reward of the chapter is offered; once that is taken as
    // well, the story gives no tip and plotId is -1.
    EXPECT_EQ(tell({task(1001, 1), task(1002, 2)}).taskId, 1002);
    EXPECT_EQ(tell({task(1001, -1), task(1002, 1)}).taskId, 1002);
    EXPECT_TRUE(tell({task(1001, -1), task(1002, -1)}).chapterRewardFlag);
    EXPECT_EQ(tell({task(1001, -1)}, /*isRewarded=*/true).plotId, -1);
}

TEST_F(MainScreenTest, AnotherTaskIsShownWhileTheStoryOnlyTakesDays) {
    constexpr int kComeForAYear = 3215, kMainTask = 1001;
    // The story's only task is a matter of days, so nothing can be done for it now. The tip then
    // falls back to the main task.
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kComeForAYear, .State = TaskState::Running})},
                         .Chapter = 21});
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kMainTask);
}

TEST_F(MainScreenTest, TheBuildingThatAloneHoldsUpTheStoryIsWhatTheCityNeedsMost) {
    constexpr int kTurret = 3121, kHunt = 3123;
    Msg::StoryTasks story{.Chapter = 12};
    for (const int id : {kTurret, kHunt})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    UIManager::OpenMenuUI(UIName::UI_Task, {0});
    // While both tasks are open, the turret is not the only thing that holds up the story, and the
    // advice must name something else first. Once the hunt is taken, the turret alone remains and
    // moves to the top.
    Wait(1);
    EXPECT_THAT(TextOf("mainTaskItem/taskName"), Not(testing::StartsWith("Turret")));
    story.Tasks.back()->State = TaskState::Taken;
    Push(story);
    UIManager::CloseWithOutTime(false);
    UIManager::OpenMenuUI(UIName::UI_Task, {0});
    Wait(1);
    EXPECT_THAT(TextOf("mainTaskItem/taskName"), testing::StartsWith("Turret"));
}

TEST_F(MainScreenTest, TheNextTaskIsShownWhileAllMarchesAreAwayToFight) {
    constexpr int kBeatHusks = 3013, kBuild = 3014, kMainTask = 1001;
    Msg::StoryTasks story{.Chapter = 1};
    for (const int id : {kBeatHusks, kBuild})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    EXPECT_EQ(shown(), kBeatHusks);
    Msg::S2CWorldMarchRecords marches;
    // Fills every march the player may have, so that no further one can set out for the husks. The
    // limit comes from the model and not from a number here, since effects can raise it.
    for (int i = 0; i < Model<EffectModel>()->GetMaxMarchingQueue(); ++i)
        marches.records.push_back(
            MakeRef<Msg::MarchRecord>(Msg::MarchRecord{.id = std::to_string(i), .march_type = Msg::MarchType::Battle}));
    Push(marches);
    EXPECT_EQ(shown(), kBuild);
    marches.records.front()->march_state = Msg::MarchState::March;
    // The first march is still on its way and arrives in 6 seconds. Until then the tip stays with
    // the husks; the wait of 7 seconds passes that moment and the building task takes over.
    marches.records.front()->endTime = static_cast<int32_t>(OvrenUtils::GetCurrentSeverTime()) + 6;
    Push(marches);
    EXPECT_EQ(shown(), kBeatHusks) << "the player should see the first fight";
    Wait(7);
    EXPECT_EQ(shown(), kBuild);
    // Without the building task only the one that waits for a march is left, so a main task fills
    // in. As soon as no march is away, the story's task returns.
    story.Tasks.pop_back();
    Push(story);
    EXPECT_EQ(shown(), kMainTask) << "the story only waits";
    Push(Msg::S2CWorldMarchRecords{});
    EXPECT_EQ(shown(), kBeatHusks);
}

TEST_F(MainScreenTest, NoMarchIsAskedForWhileAllSoldiersAreAway) {
    constexpr int kBeatHusks = 3043, kMainTask = 1001, kLancer = 10101;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kBeatHusks, .State = TaskState::Running})},
                         .Chapter = 2});
    // One more march is allowed than at the start and only one is away, so the limit does not
    // stand in the way. What decides between the next two checks is whether any soldiers are at
    // home.
    Push(Msg::EffectList{.effects = {{EffectId::MarchQueue, 1}}});
    Push(Msg::S2CWorldMarchRecords{
        .records = {MakeRef<Msg::MarchRecord>(Msg::MarchRecord{.id = "1", .march_type = Msg::MarchType::Battle})}});
    Push(Msg::SoldierList{});
    EXPECT_EQ(shown(), kMainTask);
    Push(Msg::SoldierList{.soldiers = {{kLancer, 50}}});
    EXPECT_EQ(shown(), kBeatHusks) << "a second march can begin";
}

TEST_F(MainScreenTest, OnTheFirstEveningOneMissionAndTwoHusksWaitForTheGoodNightAndLaterMissionsForTheSecondDay) {
    constexpr int kWinFifth = 2209, kWinSeventh = 2205, kWinEighth = 2206, kWinNinth = 2207, kHunt = 2982,
                  kWinTenth = 3054;
    GiveShipLevel(8);
    // Strong heroes keep the strength of the team from being the reason why a mission is not
    // offered.
    for (const int hero : {20001, 20007, 20008}) GiveHero(hero, 60);
    Wait(1);
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::Sunrise);
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWinTenth, .State = TaskState::Running})},
                         .Chapter = 5});
    // Sets the current mission and offers two main tasks with it, the hunt and the one for that
    // mission. The hunt always stands first in the list, so a mission that is shown has been
    // preferred to it.
    const auto shownAt = [this](int mission, int task) {
        Push(Msg::ExpeditionList{.curExpeditionId = mission});
        Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kHunt, .State = TaskState::Running}),
                                      MakeRef(Msg::TaskInfo{.TaskId = task, .State = TaskState::Running})}});
        return Model<TaskModel>()->GetCityTaskTips().value().taskId;
    };
    EXPECT_EQ(shownAt(205, kWinFifth), kWinFifth);
    EXPECT_EQ(shownAt(207, kWinSeventh), kWinSeventh);
    // Before the good night both tasks have to wait, the mission and the hunt, so the tip must be
    // something else. It does not matter here what takes their place.
    EXPECT_THAT(shownAt(208, kWinEighth), testing::AllOf(testing::Ne(kWinEighth), testing::Ne(kHunt)));
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::GoodNight);
    EXPECT_EQ(shownAt(208, kWinEighth), kWinEighth);
    // After the good night the hunt is allowed, but this mission still waits for the gift of the
    // second day. Taking the gift is all that changes before the last check.
    EXPECT_EQ(shownAt(209, kWinNinth), kHunt);
    Push(Msg::SecondDayLoginRewardInfo{.got = true});
    EXPECT_EQ(shownAt(209, kWinNinth), kWinNinth);
}

TEST_F(MainScreenTest, IdleBuildersGetWorkAtTheBarracksIfAllElseHasToWait) {
    constexpr int kWinTenth = 3054, kUpgradeMarksmen = 2991, kPlot = 20;
    GiveShipLevel(8);
    GiveBuilding(kPlot, BuildType::Shooting);
    // The upgrade must be affordable, or the task for the barracks could not be carried out and
    // the request below would be refused.
    GiveRiches();
    Wait(1);
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::Sunrise);
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWinTenth, .State = TaskState::Running})},
                         .Chapter = 5});
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kUpgradeMarksmen, .State = TaskState::Running})}});
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    // The story only offers a mission that has to wait, and the builders are idle, so the barracks
    // come first. Once their upgrade has begun there is no work left to give, and the tip returns
    // to the story.
    EXPECT_EQ(shown(), kUpgradeMarksmen);
    EXPECT_EQ(Ask<Msg::Result>(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kPlot}).errorCode, 0);
    EXPECT_EQ(shown(), kWinTenth);
}

TEST_F(MainScreenTest, OnTheFirstDayPlayersWhoLeaveReadWhoComesTomorrow) {
    // Goes through the question about quitting and back to the city. The text has to be read
    // before Cancel closes the question.
    const auto leave = [this] {
        Back();
        WaitFor("Quit the game?");
        const std::string text = TextOf("content");
        Tap("Cancel");
        WaitForWindow(UIName::UI_City);
        return text;
    };
    EXPECT_THAT(leave(), testing::HasSubstr("Nerin Quill joins you tomorrow"));
    Push(Msg::SecondDayLoginRewardInfo{.got = true});
    // Compared as a whole, not only searched: once the gift is taken, nothing may be added to the
    // question.
    EXPECT_EQ(leave(), "Quit the game?");
}

TEST_F(MainScreenTest, TheLastMissionOfTheEveningWaitsForItsPreparations) {
    constexpr int kBeatHusks = 3043, kSecondNight = 3005, kMainTask = 1001;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    Msg::StoryTasks story{.Chapter = 2};
    for (const int id : {kBeatHusks, kSecondNight})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    EXPECT_EQ(shown(), kBeatHusks);
    Msg::S2CWorldMarchRecords marches;
    for (int i = 0; i < Model<EffectModel>()->GetMaxMarchingQueue(); ++i)
        marches.records.push_back(
            MakeRef<Msg::MarchRecord>(Msg::MarchRecord{.id = std::to_string(i), .march_type = Msg::MarchType::Battle}));
    Push(marches);
    // With all marches away the husks cannot be asked for, but their task is still open. The
    // second night must not move up in its place, so a main task is shown.
    EXPECT_EQ(shown(), kMainTask) << "the husks are still being beaten";
    // Only when the husks are done with is the way free. The marches are still away, which shows
    // that they do not hold back the mission itself.
    story.Tasks[0]->State = TaskState::Taken;
    Push(story);
    EXPECT_EQ(shown(), kSecondNight);
}

TEST_F(MainScreenTest, AHeroWhoJoinsAfterAMissionComesBeforeTheStorysNextMission) {
    constexpr int kNextMission = 3044, kBringsAHero = 2203;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kNextMission, .State = TaskState::Running})},
                         .Chapter = 2});
    EXPECT_EQ(shown(), kNextMission);
    // The main task is done and only its reward waits, while the story's mission is still to be
    // fought. The reward goes first.
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kBringsAHero, .State = TaskState::Done})}});
    EXPECT_EQ(shown(), kBringsAHero);
}

TEST_F(MainScreenTest, PlayersWhoGoOnAfterTheGoodNightAreOfferedMoreToDo) {
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::Sunrise);
    Push(Msg::StoryTasks{.Chapter = 4});
    EXPECT_FALSE(Model<TaskModel>()->IsEveningOver()) << "missions and a new hero fill the time until the next chapter";
    Push(Msg::StoryTasks{.Chapter = 5});
    // The chapter alone makes the difference to the check above. The guide entry for the good
    // night then ends this state, so the evening is over only between reaching chapter 5 and
    // having said good night.
    ASSERT_TRUE(Model<TaskModel>()->IsEveningOver());
    Model<PlayerInfoModel>()->AddGuideTypeData(GuideId::GoodNight);
    EXPECT_FALSE(Model<TaskModel>()->IsEveningOver());
}

TEST_F(MainScreenTest, AfterTheGoodNightTheDaysTasksFillTheTimeOfWaiting) {
    constexpr int kComeForAYear = 3215;
    for (const int guide : {GuideId::HeroOfTomorrow, GuideId::GoodNight})
        Model<PlayerInfoModel>()->AddGuideTypeData(guide);
    // An empty list of main tasks and a story that only counts days leave nothing but the tasks of
    // the day to choose from.
    Push(Msg::MainTasks{});
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kComeForAYear, .State = TaskState::Running})},
                         .Chapter = 4});
    const auto today = Model<TaskModel>()->GetCityTaskTips().value().ofToday;
    ASSERT_TRUE(today);
    EXPECT_EQ(today->dailyTask->GetTaskType(), TaskKindId::LogIn);
    // The second tap comes before the reward has been shown. Still only one request may go out,
    // which CountSent checks below.
    TapTwice("taskTipsGo");
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the reward");
    Back();
    EXPECT_EQ(CountSent(RouteName::GetDailyTaskReward), 1);
    const auto next = Model<TaskModel>()->GetCityTaskTips();
    // There may be another tip or none at all, but not a second reward waiting at once.
    EXPECT_FALSE(next && next->state == TaskState::Done) << "each reward comes once";
}

TEST_F(MainScreenTest, WhileEverythingElseHasToWaitMinesAreEmptiedOnceTheyHoldEnough) {
    constexpr int kComeForAYear = 3215, kCollectMetal = 2, kMine = 101;
    GiveBuilding(kMine, BuildType::MineralFactory);
    Restart();
    for (const int guide : {GuideId::HeroOfTomorrow, GuideId::GoodNight})
        Model<PlayerInfoModel>()->AddGuideTypeData(guide);
    Push(Msg::MainTasks{});
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kComeForAYear, .State = TaskState::Running})},
                         .Chapter = 4});
    Push(Msg::DailyTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kCollectMetal, .State = TaskState::Running})}});
    // Sets what the mine holds and tells whether the tip comes from the tasks of the day. A mine
    // with 100 is not worth the way yet, one with 1000 is; the threshold lies somewhere between.
    const auto isAskedFor = [&](int output) {
        Push(Msg::ResourceBuildingInfoList{
            .infos = {MakeRef(Msg::ResourceBuildingInfo{.blockid = kMine, .count = output})}});
        return bool(Model<TaskModel>()->GetCityTaskTips().value().ofToday);
    };
    EXPECT_FALSE(isAskedFor(100));
    EXPECT_TRUE(isAskedFor(1000));
}

TEST_F(MainScreenTest, TheShipComesFirstWhileNoBuilderWorks) {
    constexpr int kExplore = 3041, kShip = 3045;
    Msg::StoryTasks story{.Chapter = 4};
    // The ship stands second in the list, so it is shown for its own sake and not for its place.
    for (const int id : {kExplore, kShip})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kShip);
    // A task that is done goes before the ship, as its reward only has to be collected.
    story.Tasks[0]->State = TaskState::Done;
    Push(story);
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kExplore) << "a reward waits";
}

TEST_F(MainScreenTest, ATaskForABuildingNamesTheWorkThatComesFirst) {
    constexpr int kThirdLevelOfShip = 1012;
    GiveShipLevel(2);
    // An empty story leaves the tip to the main task. The ship's third level cannot be started
    // yet, so the description has to name the building that is missing and its level.
    Push(Msg::StoryTasks{});
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kThirdLevelOfShip, .State = TaskState::Running})}});
    EXPECT_THAT(Describe(), testing::HasSubstr("First: Metal Mine, level 1"));
}

// The ship's next level wakes the titan.
TEST_F(MainScreenTest, InTheThirdChapterTheShipComesFirstIfItsWorkCanBeFinishedNow) {
    constexpr int kMission = 3033, kShip = 3047, kMainTask = 1001, kPlot = 1;
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    // Together the speed-ups must cover the 1000 seconds of the job below; otherwise the ship
    // would not be offered before the mission.
    GiveItem(ItemId::SpeedUpBuilding1M, 20);
    Change([&](server::Player& player) {
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(MakeRef<Msg::Job>(
            Msg::Job{.id = 102, .jobType = 2, .starTimeTS = now, .blockId = kPlot, .needTime = 1000}));
    });
    Wait(1);
    Msg::StoryTasks story{.Chapter = 3};
    for (const int id : {kMission, kShip})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    // This is the client's own job. Its time is changed further down without a message, so the tip
    // has to be worked out anew from it at each call.
    const auto job = Model<JobModel>()->GetJobOperationByBlockId(kPlot);
    ASSERT_TRUE(job);
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kShip);
    EXPECT_THAT(Describe(), testing::HasSubstr("Your speed-ups can finish it"));
    // Opening the window and leaving it without using anything counts as a decision against the
    // speed-ups. The tip then no longer relies on them and goes back to the mission.
    UIManager::OpenMenuUI(UIName::UI_QuickUseSpeedUp, {kPlot});
    Wait(1);
    Back();
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kMission) << "the player saves speed-ups";
    // With 100 seconds left the job can be finished at no cost, so the refusal of the speed-ups
    // does not matter any more.
    job->needTime = 100;
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kShip) << "the last minutes are free";
    // Only the ship remains of the story, and it could still be finished at once. A main task
    // whose reward waits goes before it nevertheless.
    story.Tasks.erase(story.Tasks.begin());
    Push(story);
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kMainTask, .State = TaskState::Done})}});
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kMainTask) << "a reward waits";
}

TEST_F(MainScreenTest, SpeedUpsFinishTheLastWorkBeforeTheSecondNight) {
    constexpr int kRampart = 3007, kSecondNight = 3005, kExplore = 3041, kPlot = 2, kLevel = 207;
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    GiveItem(ItemId::SpeedUpBuilding1M, 20);
    Change([&](server::Player& player) {
        // The job is long enough that it would not end by itself during the test. Only the
        // speed-ups given above make it something the player can finish now.
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(MakeRef<Msg::Job>(
            Msg::Job{.id = kLevel, .jobType = 2, .starTimeTS = now, .blockId = kPlot, .needTime = 1000}));
    });
    Wait(1);
    Msg::StoryTasks story{.Chapter = 4};
    for (const int id : {kRampart, kSecondNight, kExplore})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    // Three tasks of the story are open. The one for the building under work is shown, ahead of
    // the second night and of the exploration.
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kRampart);
}

TEST_F(MainScreenTest, ItFadesInAgainAlsoIfWindowsHaveCoveredItMeanwhile) {
    constexpr int kRampart = 2, kNextLevel = 202, kShipLevel = 4;
    UIManager::GetCityUI()->PlayLeaveAnimation();  // as for an upgrade
    Wait(1);
    // Two windows open one above the other while the main screen is faded out. When they are
    // closed, the screen has to come back in full and not stay in its faded state, which the
    // visible task bar shows.
    UIManager::OpenMenuUI(UIName::UI_ShipLevelUp_fulltips, {kShipLevel});
    Wait(1);
    UIManager::OpenMenuUI(UIName::UI_BuildingLevelUp, {kRampart, kNextLevel});
    Wait(1);
    BackToMainScreen();
    Wait(1);
    EXPECT_TRUE(Sees("taskTips"));
}

TEST_F(MainScreenTest, TrainedSoldiersWhoWaitInTheBarracksDontHoldUpTheTask) {
    constexpr int kTrain = 3012, kBeatAHusk = 3013, kRecruit = 10101, kPlot = 12, kSeconds = 600;
    GiveBuilding(kPlot, BuildType::Assault);
    const auto now = static_cast<int64_t>(Clock::UnixTime());
    Change([&](server::Player& player) {
        // The training job runs for 600 seconds, during which the player can do nothing for its
        // task. The tip therefore moves on to the next one.
        player.Get<Msg::TrainingTroopList>().jobList.push_back(MakeRef<Msg::Job>(Msg::Job{
            .id = kRecruit, .jobType = 3, .starTimeTS = now, .blockId = kPlot, .count = 30, .needTime = kSeconds}));
    });
    Wait(1);
    Msg::StoryTasks story{.Chapter = 1};
    for (const int id : {kTrain, kBeatAHusk})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kBeatAHusk);
    // Five seconds beyond the end of the training, so that it is surely over. The soldiers now
    // only have to be collected, and that task comes first again.
    Pass(kSeconds + 5);
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kTrain) << "the next tap collects them";
}

TEST_F(MainScreenTest, TheWardenWaitsUntilTheShipWakesTheTitan) {
    constexpr int kWarden = 110, kBeatTheWarden = 3048, kMainTask = 1001;
    // Sends the mission and the story anew at each call, so that the two answers differ only by
    // the level of the ship.
    const auto shown = [this] {
        Push(Msg::ExpeditionList{.curExpeditionId = kWarden});
        Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kBeatTheWarden, .State = TaskState::Running})},
                             .Chapter = 2});
        return Model<TaskModel>()->GetCityTaskTips().value().taskId;
    };
    EXPECT_EQ(shown(), kMainTask);
    GiveShipLevel(7);
    Wait(1);
    EXPECT_EQ(shown(), kBeatTheWarden);
}

TEST_F(MainScreenTest, TheTitansFirstBattleComesBeforeWorkForIdleBuilders) {
    constexpr int kWarden = 110, kBeatTheWarden = 3048;
    GiveShipLevel(7);
    Wait(1);
    Push(Msg::ExpeditionList{.curExpeditionId = kWarden});
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kBeatTheWarden, .State = TaskState::Running})},
                         .Chapter = 3});
    // No job is running, so the builders are idle and would normally be given work. The titan is
    // there now, and the battle it is meant for goes first.
    Push(Msg::TitanInfo{.level = 1, .energy = 100, .power = 30000});
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kBeatTheWarden);
}

TEST_F(MainScreenTest, AnIdleSecondCrewGetsWorkBeforeTheNextMission) {
    constexpr int kMission = 201, kWinMission = 3006, kRaiseBarracks = 3059, kMine = 101, kPlot = 20, kPost = 6,
                  kLargerMarches = 2081;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    GiveRiches();
    GiveShipLevel(7);
    GiveBuilding(kMine, BuildType::MineralFactory, 6);
    GiveBuilding(kPlot, BuildType::Assault, 4);
    // Raising the mine takes the only crew. The story's task for the barracks then cannot be
    // begun, and the mission comes first.
    Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine});
    Settle();
    Push(Msg::ExpeditionList{.curExpeditionId = kMission});
    Msg::StoryTasks story{.Chapter = 4};
    for (const int id : {kWinMission, kRaiseBarracks})
        story.Tasks.push_back(MakeRef<Msg::TaskInfo>(Msg::TaskInfo{.TaskId = id, .State = TaskState::Running}));
    Push(story);
    EXPECT_EQ(shown(), kWinMission) << "the only crew is at work";
    Change([](server::Player& player) {
        const auto now = static_cast<int>(player.Now());
        // An entry without a building or a needed time is an idle crew, bought now and hired for
        // 24 hours. Nothing else changes on the server, so the task for the barracks moves up
        // because of this crew alone.
        player.Get<Msg::UpgradeBuildingList>().jobList.push_back(
            MakeRef<Msg::Job>(Msg::Job{.expire = now + 24 * 3600, .queue_buy_time = now}));
    });
    Settle();
    Push(story);
    EXPECT_EQ(shown(), kRaiseBarracks);
    GiveBuilding(kPost, BuildType::Monastery, 3);
    Settle();
    // Removes the task for the barracks from the story. The work for the second crew now has to be
    // found among the main tasks, and it still goes before the mission.
    story.Tasks.pop_back();
    Push(story);
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kLargerMarches, .State = TaskState::Running})}});
    EXPECT_EQ(shown(), kLargerMarches) << "a side task has work, too";
}

TEST_F(MainScreenTest, InTheFirstChaptersGoldenTicketsAreUsedBeforeTheNextMission) {
    constexpr int kCall = 2051, kMission = 2202, kNextMission = 203;
    // Sends a story with this chapter but no tasks, so the choice is among the main tasks. Gives 0
    // if there is no tip.
    const auto shownIn = [this](int chapter) {
        Push(Msg::StoryTasks{.Chapter = chapter});
        const auto task = Model<TaskModel>()->GetCityTaskTips();
        return task ? task->taskId : 0;
    };
    GiveShipLevel(7);
    GiveItem(ItemId::GoldenTicket);
    Wait(1);
    Push(Msg::ExpeditionList{.curExpeditionId = kNextMission});
    Push(Msg::MainTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kCall, .State = TaskState::Running}),
                                  MakeRef(Msg::TaskInfo{.TaskId = kMission, .State = TaskState::Running})}});
    EXPECT_EQ(shownIn(4), kCall);
    EXPECT_NE(shownIn(6), kMission) << "the heroes are too weak";
    // The same two chapters are asked about again with strong heroes. In chapter 4 the ticket
    // still goes first; in chapter 6 it does not, and now the mission is shown.
    for (const int hero : {20001, 20007, 20008}) GiveHero(hero, 60);
    Wait(1);
    EXPECT_EQ(shownIn(4), kCall);
    EXPECT_EQ(shownIn(6), kMission);

    // Counts a task as one the player has gone to, without opening anything.
    const auto goTo = [](int task) { Model<TaskModel>()->CountStep(*MainTaskManager::Instance()->GetDataByID(task)); };
    goTo(kCall);
    // One step to the call is not enough for a change; after the second the mission has its turn.
    // Going to the mission starts the count again, and the call is back.
    EXPECT_EQ(shownIn(4), kCall);
    goTo(kCall);
    EXPECT_EQ(shownIn(4), kMission) << "after two other tasks, a mission comes first";
    goTo(kMission);
    EXPECT_EQ(shownIn(4), kCall);
}

TEST_F(MainScreenTest, AMissionWithTheHeroOfTomorrowIsAnnouncedButNotAskedFor) {
    constexpr int kWinWithNerin = 3001, kMainTask = 1001, kNerin = 20005;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kWinWithNerin, .State = TaskState::Running})},
                         .Chapter = 4});
    // The hero this mission needs is not there yet, so the story's task is left out of the tip.
    EXPECT_EQ(shown(), kMainTask);
    UIManager::OpenMenuUI(UIName::UI_Plot_win);
    // The window of the story still names the task and says that the hero comes tomorrow, but
    // without a button that would lead to a mission the player cannot fight. With the hero, it
    // becomes the tip like any other.
    WaitFor(Word("Task.1511.Tomorrow", {Word("Hero.5")}));
    EXPECT_FALSE(Sees("goBtn"));
    UIManager::CloseAllUi();
    GiveHero(kNerin);
    Wait(1);
    EXPECT_EQ(shown(), kWinWithNerin);
}

TEST_F(MainScreenTest, ALargeCityIsAskedForTheFightOfTheDayUntilItIsWon) {
    constexpr int kLargeShip = 20, kMainTask = 1001;
    // The number of chapters comes from the data, so the story counts as finished however many
    // there are.
    const auto chapters = static_cast<int>(PlotTaskManager::Instance()->GetAllDataDict().size());
    Change([=](server::Player& player) {
        player.Get<Msg::StoryTasks>() = {.Chapter = chapters, .ChapterRewardGot = true};
    });
    GiveShipLevel(kLargeShip);
    Wait(1);
    // A full day passes, so that the tasks of a new day are drawn up for the large ship.
    Pass(24 * 3600);
    BackToMainScreen();
    const auto fight = Model<TaskModel>()->GetCityTaskTips().value().ofToday;
    ASSERT_TRUE(fight);
    // The mission is worked out from the goal of the daily task in the same way as for the tip, so
    // the text can be compared without naming a fixed mission.
    const int mission = ChapterChooseHero::FindMissionForFight(TaskGoal(*fight->dailyTask));
    EXPECT_EQ(TextOf("taskTips"), TaskModel::DescribeFight(*fight->dailyTask, mission));
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ExpeditionDetail);
    BackToMainScreen();
    Change([](server::Player& player) {
        // All tasks of the day are marked as done on the server, whichever of them was the fight.
        for (const auto& task : player.Get<Msg::DailyTasks>().Tasks) task->State = TaskState::Done;
    });
    Settle();
    // Waits first, as the sound begins only after the client has learned of the change.
    const auto sounds = [this] {
        Wait(2);
        return bool(AudioManager::GetSoundPlayLogicByName("goal_reached"));
    };
    EXPECT_TRUE(sounds());
    // By now the first sound has died away, so the next check can only hear a new one. The event
    // makes the screen look at its tasks again with nothing changed.
    Wait(10);
    OvrenEventManager::SendMessage(EventName::Refresh_CityTask);
    EXPECT_FALSE(sounds()) << "once is enough";
    Tap("taskTipsGo");
    WaitUntil([] { return bool(SceneObject::FindComponent<RewardPopup>()); }, "the reward");
    // Once the reward is taken, the tasks of the day no longer claim the place, even with the
    // popup still open.
    EXPECT_EQ(Model<TaskModel>()->GetCityTaskTips().value().taskId, kMainTask);
}

// The map of missions shows the current task, too, if a reward waits when it opens.
TEST_F(MainScreenTest, TheMapOfMissionsLeadsToTheFightOfTheDay) {
    constexpr int kLargeShip = 20;
    GiveShipLevel(kLargeShip);
    Change([](server::Player& player) {
        // The last chapter's first task is set to done with the chapter reward already taken. One
        // reward therefore waits when the map opens, which is what brings the task bar onto it.
        const auto last = static_cast<int>(PlotTaskManager::Instance()->GetAllDataDict().size());
        const int task = PlotTaskManager::Instance()->GetDataByID(last)->GetChapterTask().at(0);
        player.Get<Msg::StoryTasks>() = {.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = task, .State = TaskState::Done})},
                                         .Chapter = last,
                                         .ChapterRewardGot = true};
    });
    Wait(1);
    Pass(24 * 3600);
    BackToMainScreen();
    UIManager::OpenMenuUI(UIName::UI_Expedition, {-1});
    Wait(2);
    // The reward is gone while the map stays open. The bar has to follow and offer the fight of
    // the day, and its button must work from there as it does in the city.
    Change([](server::Player& player) { player.Get<Msg::StoryTasks>().Tasks.front()->State = TaskState::Taken; });
    Settle();
    Model<TaskModel>()->SetLevelOpen(false);
    ASSERT_TRUE(Model<TaskModel>()->GetCityTaskTips().value().ofToday);
    Tap("taskTipsGo");
    WaitForWindow(UIName::UI_ExpeditionDetail);
}

TEST_F(MainScreenTest, OfficesAreAskedForWhileAHeroIsFree) {
    constexpr int kHoldOffices = 3042, kMainTask = 1001, kOffice = 1;
    const auto shown = [] { return Model<TaskModel>()->GetCityTaskTips().value().taskId; };
    GiveShipLevel(8);
    GiveHero(20005);
    Wait(1);
    Push(Msg::StoryTasks{.Tasks = {MakeRef(Msg::TaskInfo{.TaskId = kHoldOffices, .State = TaskState::Running})},
                         .Chapter = 2});
    EXPECT_EQ(shown(), kHoldOffices);
    Msg::HeroOfficial office{.Id = kOffice};
    // Puts every hero the player owns into one office, so none is free. The task itself is still
    // running; it is left out because nothing can be done for it.
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas()) office.Heros.push_back(id);
    Push(Msg::HeroOfficialsS2C{.Officials = {MakeRef(office)}});
    EXPECT_EQ(shown(), kMainTask);
}

TEST_F(MainScreenTest, WhereThingsComeFromIsToldWithTheWayThere) {
    constexpr int kAllianceShop = 7, kEvents = 8;
    // OpenItemSource gives back whether the source can be used and fills in the action that leads
    // there. The two are separate answers: a source may be closed and still have an action that
    // explains why.
    const auto wayTo = [](int source) {
        struct {
            bool isUsable;
            BlockButtonModel::Action open;
        } way;
        way.isUsable = BlockButtonModel::OpenItemSource(*ItemSourceManager::Instance()->GetDataByID(source), way.open);
        return way;
    };
    // For this source there is no way to go, so the action stays empty.
    EXPECT_FALSE(wayTo(kEvents).open);
    EXPECT_FALSE(wayTo(kAllianceShop).isUsable) << "the player is in no alliance";
    EXPECT_TRUE(wayTo(kAllianceShop).open) << "and is told so";
}

TEST_F(MainScreenTest, ACellOffersToUseAnItemOrToBuyIt) {
    int calls = 0;
    const auto cell =
        AssetManager::Instance()->LoadPrefab("QuickItem_cell")->Instantiate()->GetComponent<QuickItemCell>();
    cell->handlerItemData = [&](const Handle<BaseItemData>&) { ++calls; };
    cell->ChangeData(ItemId::Shield8H);
    const auto offersToBuy = [&] { return cell->Owner().FindInside("buyBtn")->IsActive(); };
    // The player has none of this item yet, so the cell offers to buy it.
    EXPECT_TRUE(offersToBuy());
    Model<ResourceModel>()->GameMoney = 10;
    cell->OnClickUseMoney();
    EXPECT_EQ(calls, 0) << "that is too little";
    // With the check switched off, the same click goes through with the same 10 coins and reaches
    // the handler exactly once.
    cell->IsNotCheckMoney = true;
    cell->OnClickUseMoney();
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(cell->IsQuickBuy);
    GiveItem(ItemId::Shield8H);
    Settle();
    // The cell does not watch the number of items here; it has to be asked to count again before
    // the button changes from buying to using.
    cell->UpdateItemCount();
    EXPECT_FALSE(offersToBuy());
}

TEST_F(MainScreenTest, ACellTellsTheTimeOfOneBuffAndLeadsToItsItems) {
    constexpr int kWarDrums = 2;
    const auto cell =
        AssetManager::Instance()->LoadPrefab("CityBuffInfo_cell")->Instantiate()->GetComponent<CityBuffInfoCell>();
    cell->Init(kWarDrums);
    const auto time = cell->Owner().FindInside("OverTime");
    EXPECT_FALSE(time->IsActive());
    const auto now = static_cast<int32_t>(Clock::UnixTime());
    // 3723 seconds are 1 hour, 2 minutes and 3 seconds. Some of the seconds pass before the text
    // is read, so only the part "01:02:" is compared.
    Push(Msg::BuffList{.buffList = {MakeRef<Msg::Buff>(Msg::Buff{kWarDrums, now, now + 3723})}});
    Wait(1);
    EXPECT_TRUE(time->IsActive());
    EXPECT_EQ(time->GetComponent<Text>()->GetText().substr(0, 6), "01:02:");
    cell->PropOpenButton();
    WaitForWindow(UIName::UI_UseBuffItem);
}

TEST_F(MainScreenTest, AFingerShowsTheTaskToAnIdlePlayer) {
    // Opening the bag and coming back is the player's last action, from which the idle time is
    // counted. After 5 seconds there is no finger yet, after 10 there is one.
    Tap("bag button");
    BackToMainScreen();
    Wait(5);
    EXPECT_FALSE(UIManager::GetGuideManager()->IsHaveFingerGuide());
    Wait(5);
    EXPECT_TRUE(UIManager::GetGuideManager()->IsHaveFingerGuide());
    UIManager::OpenMenuUI(UIName::UI_BagView);
    // Checked without a wait: opening a window has to take the finger away at once.
    EXPECT_FALSE(UIManager::GetGuideManager()->IsHaveFingerGuide());
}

TEST_F(MainScreenTest, NoFingerLiesOverThePictureOfTheLoadingCity) {
    const auto& guides = UIManager::GetGuideManager();
    UIManager::LoadSceneForName("MainPlain");
    // Stops as soon as the city and its screen exist, which is before the city is filled. The test
    // needs just this gap, in which the picture of loading still covers everything.
    WaitUntil([] { return CityManager::GetInstance() && UIManager::GetCityUI(); }, "the main screen");
    // Looks up the screen at each call, since loading the scene has replaced the one the fixture
    // knows.
    const auto pointAtTask = [&] { guides->PointAt(UIManager::GetCityUI()->Owner().FindInside("taskGo")); };
    for (int i = 0; i < 2; ++i) {  // the second one finds a hidden finger
        pointAtTask();
        Wait(0.05);
        // Makes sure that the gap is still open; if the city were filled already, the check of the
        // scale would mean nothing.
        ASSERT_FALSE(CityManager::GetInstance()->IsFilled());
        EXPECT_EQ(guides->GetGuideTextDesc()->Owner().LocalScale(), Vector3(0));
    }
    WaitUntil([] { return CityManager::GetInstance()->IsFilled(); }, "the whole city");
    // The finger has been hidden by a scale of 0. Pointing once more after loading must bring it
    // back to full size.
    pointAtTask();
    Wait(0.05);
    EXPECT_EQ(guides->GetGuideTextDesc()->Owner().LocalScale(), Vector3(1));
}

}  // namespace
