#include "city/scene/CityManager.h"
#include "city/screen/ResourceModel.h"
#include "core/PlayerPreferenceData.h"
#include "player/NoticeModel.h"
#include "protocol/RouteName.h"
#include "rules/BuildType.h"
#include "rules/GuideId.h"
#include "rules/ItemId.h"
#include "rules/ResourcesType.h"
#include "rules/SystemMailId.h"
#include "server/alliance/Alliance.h"
#include "server/city/Buffs.h"
#include "server/city/City.h"
#include "server/city/Troops.h"
#include "server/social/Mail.h"
#include "server/world/map/Homes.h"
#include "tests/support/GameTest.h"
#include "tests/support/MapSetup.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"

namespace {

class GreetingTest : public GameTest {
protected:
    // On the second morning, the new hero greets the player in the street, and then shows her gift.
    void MeetNewHero() {
        WaitForWindow(UIName::UI_ExpeditionPlot);
        EXPECT_TRUE(CityManager::GetInstance()->IsFilled()) << "she would stand before the loading screen";
        Tap("Skip");
        WaitForWindow(UIName::SecDaySendHero_win);
    }
};

TEST_F(GreetingTest, AfterANightItSaysWhatHasHappened) {
    constexpr int kMine = 101, kReactor = 102, kLaboratory = 20, kGrowth = 101;
    GiveRiches();
    GiveShipLevel(8);
    GiveBuilding(kMine, BuildType::MineralFactory, 3);
    GiveBuilding(kReactor, BuildType::Refined, 3);
    GiveBuilding(kLaboratory, BuildType::Library, 3);
    Start();
    EXPECT_FALSE(Model<NoticeModel>()->isForce) << "the first login";
    EXPECT_EQ(Ask(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}).errorCode, 0);
    EXPECT_EQ(Ask(RouteName::Research, Msg::Research{.techId = kGrowth}).errorCode, 0);
    EXPECT_EQ(Ask(RouteName::ReNameC2S, Msg::ReNameC2S{.NewName = "AdaFrost1"}).errorCode, 0);
    Change([](server::Player& player) {
        server::SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, 70}});
    });
    Quit();
    Clock::Advance(22 * 3600);
    Launch();
    MeetNewHero();
    Back();
    Wait(3);
    EXPECT_EQ(TopWindow(), UIName::UI_City) << "the news waits behind its button";
    Tap("Activity4");
    WaitFor("While you were away");
    EXPECT_THAT(Model<NoticeModel>()->GetNotices().front()->notice->content,
                testing::AllOf(testing::HasSubstr("AdaFrost1"), testing::HasSubstr("Metal Mine, level 4"),
                               testing::HasSubstr("Learnt: "), testing::HasSubstr("K metal"),
                               testing::HasSubstr("at your side")));
    Tap("collectBtn");
    WaitUntil([] { return UIManager::IsShowingRewards(); }, "the present that came with a mail");
    Back();
    WaitForWindow(UIName::UI_City);
    Wait(3);
    for (const auto& [mine, output] : Model<ResourceModel>()->GetResProducts()) EXPECT_LT(output, 10) << mine;
    Tap("SecHeroNew");
    WaitForWindow(UIName::SecDaySendHero_win);
    Tap("BtnObj");
    for (int i = 0; i < 300 && TopWindow() != UIName::UI_GetHeroShow; ++i) {
        Press("Escape");
        ASSERT_FALSE(Sees("Quit the game?")) << "the hero's card would cover the question";
        Wait(0.1);
    }
    Wait(3);  // she introduces herself
    Back();
    WaitForWindow(UIName::UI_NoticeInGame_win);
    EXPECT_THAT(Describe(), testing::HasSubstr("Here's today's plan"));
    Restart();
    EXPECT_FALSE(Model<NoticeModel>()->isForce) << "the player was away for a moment only";
}

TEST_F(GreetingTest, OnlyTheShipsNewLevelAndTheNewHeroComeByThemselves) {
    GiveShipLevel(10);
    Start();
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::MainPlainExpand, 9);  // no flights over new land
    Quit();
    Clock::Advance(22 * 3600);
    GiveShipLevel(11);
    Launch();
    WaitForWindow(UIName::UI_ShipLevelUp_fulltips);
    Back();
    MeetNewHero();
    Back();
    WaitForWindow(UIName::UI_City);
    Wait(5);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    Tap("StarMapBtn");
    Tap("CityMapBtn");
    Wait(5);
    EXPECT_EQ(TopWindow(), UIName::UI_City) << "the gifts of the day wait in their building";
}

TEST_F(GreetingTest, AGiftOpensInTheCityAndNotOverTheMap) {
    GiveShipLevel(GuideId::kArrivalUntilShip);  // the news and the gift open by themselves
    Start();
    Quit();
    Clock::Advance(22 * 3600);
    Launch();
    WaitForWindow(UIName::UI_NoticeInGame_win);
    Press("Escape");
    WaitUntil([] { return TopWindow() == UIName::UI_City; }, "the main screen");
    Tap("StarMapBtn");  // before the gift has opened
    Tap("Bag");
    Back();
    Wait(3);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    Tap("CityMapBtn");
    WaitForWindow(UIName::SecDaySendHero_win);
}

TEST_F(GreetingTest, ItNamesRaiders) {
    GiveShipLevel(6);
    Start();
    std::string raider;
    Change([&](server::Player& player) {
        const int64_t uid = MapSetup::PutStranger(player, 2000);
        raider = server::NameOf(player.world, uid);
        server::DropShield(player);
        MapSetup::Send(server::Player(player.world, uid), Msg::MarchType::Battle,
                       server::HomeOf(player.world, player.uid), 2000);
    });
    Settle();
    Quit();
    Clock::Advance(8 * 3600);
    Launch();
    ReachCity();
    WaitForWindow(UIName::UI_NoticeInGame_win);
    EXPECT_THAT(Model<NoticeModel>()->GetNotices().front()->notice->content, testing::HasSubstr(raider));
}

// The greeting comes each morning. What comes next is always listed.
TEST_F(GreetingTest, ItBringsTheNewsOfEachDay) {
    GiveFullCity();
    GiveShipLevel(20);
    Start();
    Ask(RouteName::FinishGuideType, Msg::FinishGuidType{.guidType = {GuideId::Arrival}});
    int days = 1;
    const auto greetingAfter = [&](int more) {
        Quit();
        Clock::Advance(more * 24 * 3600);
        days += more;
        Launch();
        ReachCity();
        return Model<NoticeModel>()->isForce ? Model<NoticeModel>()->GetNotices().front()->notice->content : "";
    };
    const auto presents = [this] {
        return std::ranges::count(OnServer<Msg::MailList>().Mails, SystemMailId::BackAgain, &Msg::Mail::ContentStrId);
    };
    Change([](server::Player& player) {
        constexpr int kRecruit = 10101;
        server::City(player).Resources().resources[ResourcesType::Energy] = 50'000'000;
        server::AddTroops(player, kRecruit, 300'000);  // they eat 60,000 an hour
        player.Get<Msg::ExpeditionList>().curExpeditionId = 501;  // so that former enemies come back
    });
    const std::string second = greetingAfter(1);
    EXPECT_THAT(second, testing::HasSubstr("The troops have eaten 1.4M energy"));
    WaitForWindow(UIName::UI_NoticeInGame_win);
    EXPECT_THAT(Describe(), testing::HasSubstr("\n\nHere's today's plan.\nWin "));
    EXPECT_NE(greetingAfter(1), second);
    EXPECT_THAT(greetingAfter(6), testing::HasSubstr("Season of embers begins!")) << "yesterday";
    EXPECT_THAT(greetingAfter(13),
                testing::AllOf(testing::HasSubstr("So many days!"), testing::HasSubstr("New today: ")));
    EXPECT_EQ(presents(), 1);
    WaitForWindow(UIName::UI_NoticeInGame_win);
    EXPECT_THAT(Describe(), testing::ContainsRegex("And for this week: Win the mission .*, from .* on"));
    EXPECT_THAT(greetingAfter(1), testing::StartsWith("There you are, ")) << "day " << days;
    EXPECT_EQ(presents(), 1) << "only after a week or more";
    EXPECT_TRUE(Model<NoticeModel>()->CheckRedPoint()) << "the news of the new week";
    const auto ahead = Model<NoticeModel>()->GetNotices().at(1)->notice->content;
    EXPECT_THAT(
        ahead, testing::AllOf(testing::HasSubstr("Season of embers is on! Days left: 13"),
                              testing::HasSubstr("another plating: Season of frost"),
                              testing::HasSubstr("Contest of the plain"), testing::Not(testing::HasSubstr("Shopping"))))
        << "the guide doesn't ask players to buy";
}

}  // namespace
