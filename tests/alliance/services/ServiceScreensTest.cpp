#include "city/screen/ResourceModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "gds/LeagueGiftLevel.h"
#include "rules/ResourcesType.h"
#include "rules/TaskKindId.h"
#include "rules/TerritoryRules.h"
#include "server/alliance/Depot.h"
#include "server/alliance/territory/Estate.h"
#include "server/social/Mail.h"
#include "social/chat/ChatModel.h"
#include "tests/alliance/AllianceGame.h"
#include "tests/events/guidance/Finger.h"
#include "tests/support/Bubbles.h"
#include "ui/widgets/LoopScrollRect.h"

namespace {

class ServiceScreensTest : public AllianceGame {
protected:
    void PayTax(int type, int amount) {
        Change([=](server::Player& player) {
            server::Player payer(player.world, Loners(player.world, 1).at(0));
            server::PayTax(payer, server::Alliance::Of(player).Id(), type, amount);
        });
    }
    int CountMails(MailSubType kind) {
        return static_cast<int>(std::ranges::count_if(OnServer<Msg::MailList>().Mails, [=](const auto& mail) {
            return mail->MailSubType == static_cast<int>(kind);
        }));
    }
    static Ref<Msg::SupplyData> Box(int number, int64_t owner, int64_t published = 0) {
        return MakeRef<Msg::SupplyData>(
            Msg::SupplyData{.id = std::to_string(number), .tempId = 1, .ownerId = owner, .publishTime = published});
    }
    void RestartWithHallInReach() {
        Quit();
        GiveShipLevel(5);
        Start();
    }
    void OpenFirstTechnology() {
        Tap(Word("Service.Technology"));
        Tap("AllianceTech_cell(Clone)");
        WaitForWindow(UIName::UI_AllianceTechResearch_win);
    }
};

TEST_F(ServiceScreensTest, AFounderHandsOutTheTaxes) {
    FoundByTaps();
    Admit(1);
    PayTax(1, 30'000);
    PayTax(2, 9'999);
    PayTax(ResourcesType::Money, 100);
    UseRight("Depot");
    WaitFor("AllianceDepot_cell(Clone)#3");
    Tap(Word("Btn.Receivers"));
    Tap(Word("AllianceCommander.R2"));
    Tap("AllianceDepotSetting_win(Clone)/close");
    Wait(1);
    const int money = Model<ResourceModel>()->GameMoney;
    const int64_t metal = OnServer<Msg::ResourceInfo>().resources.at(ResourcesType::Metal);
    EXPECT_GT(Send(RouteName::SetOutResource, Msg::SetOutResource{.target = {4}, .resource = {1, 2}}), 0);
    Tap("PlaceButton");
    WaitForWindow(UIName::UI_Alliance);
    const auto request = Sent<Msg::SetOutResource>(RouteName::SetOutResource).back();
    EXPECT_EQ(request->resource, (std::vector{1, -1})) << "there is too little energy";
    EXPECT_EQ(request->target, (std::vector{0, 2, 3, 4}));
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, money + 50);
    EXPECT_EQ(OnServer<Msg::ResourceInfo>().resources.at(ResourcesType::Metal), metal + 15'000);
    EXPECT_EQ(CountMails(MailSubType::MailSubtypeAllianceTax), 1);

    PayTax(1, 30'000);
    UseRight("Depot");
    Wait(1);
    EXPECT_NE(TextOf("CdText"), "");
    Tap("PlaceButton");
    EXPECT_EQ(CountSent(RouteName::SetOutResource), 2) << "the officer has to wait";
    EXPECT_GT(Send(RouteName::SetOutResource, *request), 0);
}

TEST_F(ServiceScreensTest, AlliesComeWhenThePlayerCallsForAid) {
    RestartWithHallInReach();
    FoundByTaps();  // some neighbours like to join new alliances
    BackToMainScreen();
    Pass(125);
    ASSERT_TRUE(Model<AllianceModel>()->HasAidEvents());
    TapBubble(*this, kHallBlock);
    WaitForWindow(UIName::UI_AllianceEvent_win);
    const std::string name = TextOf("titleText");
    Tap(Word("Btn.CallForAid"));
    WaitFor(Word("Tips.AllianceAid"));
    WaitUntil(&UIManager::CurrentUI, "the window to close");
    EXPECT_THAT(Model<ChatModel>()->GetChatMsg(ChatChannelType::ChatTypeAlliance),
                testing::EndsWith(Word("UI.SupplyBoxText2", {name})));
    OpenAlliance();
    Tap(Word("Btn.Help"));
    WaitFor(name);
    Pass(120);
    EXPECT_TRUE(std::ranges::any_of(OnServer<Msg::MailList>().Mails,
                                    [](const auto& mail) { return mail->ContentStrId == 1002; }));
}

TEST_F(ServiceScreensTest, ThePlayersRequestCountsTheHelpers) {
    BeMember();
    UpgradeShip();
    AllianceModel::CallHelpForJob(1);
    Settle();
    OpenAlliance();
    Tap(Word("Btn.Help"));
    WaitFor("CountText");
    const std::string before = TextOf("CountText");
    Pass(20);
    WaitUntil([&] { return !Sees("CountText") || TextOf("CountText") != before; }, "the next helper");
}

TEST_F(ServiceScreensTest, OnASlowLineTheShopDoesNotLookEmpty) {
    BeMember();
    DelayServer(1);
    Tap(Word("Service.Goods"));
    Wait(0.5);
    EXPECT_FALSE(Sees(Word("UI.EmptyShop")));
    WaitFor("AllianceShop_cell(Clone)");
}

TEST_F(ServiceScreensTest, AidEventsArePagedOldestFirst) {
    RestartWithHallInReach();
    BeMember();
    const auto push = [&](std::vector<int> kinds) {
        Msg::AllianceAidEventList list;
        for (const int kind : kinds)
            list.event.push_back(MakeRef<Msg::AllianceAidEvent>(Msg::AllianceAidEvent{"x", kind, kind * 10}));
        Push(list);
    };
    push({3, 1, 2});
    BackToMainScreen();
    TapBubble(*this, kHallBlock);
    WaitFor(Word("Aid.Storm"));
    Tap("leftGo");
    EXPECT_EQ(TextOf("processText"), "3/3");
    push({1, 2});
    WaitFor(Word("Aid.Lost"));
    push({1});
    WaitUntilGone("rightGo");
}

TEST_F(ServiceScreensTest, ARemovedMemberCannotCallForAid) {
    RestartWithHallInReach();
    BeMember();
    BackToMainScreen();
    Change([](server::Player& player) {
        player.Get<Msg::AllianceAidEventList>().event = {MakeRef<Msg::AllianceAidEvent>(Msg::AllianceAidEvent{"1", 1})};
    });
    const auto isCalling = [] {
        return CityManager::GetInstance()->GetBuildTipsStatusByBlockId(kHallBlock) == BuildTipsStatus::AidEventHelp;
    };
    EXPECT_TRUE(isCalling());
    Push(Msg::NoticeKickOutAlliance{});
    Push(Msg::AllianceAidEventList{});
    EXPECT_FALSE(isCalling());
}

TEST_F(ServiceScreensTest, TheBestGiverAndALeaderWhoDisbandsGetMails) {
    BeLeader();
    GiveRiches();
    Send(RouteName::DonateAllianceTech, Msg::DonateAllianceTech{.useType = 1, .techId = 101});
    Send(RouteName::SetOpen, Msg::SetOpen{.open = false});
    const int64_t honour = OnServer<Msg::PlayerInfo>().allianceScore;
    Pass(7 * 24 * kHour);
    EXPECT_EQ(CountMails(MailSubType::MailSubtypeAllianceContributeRank), 1);
    EXPECT_EQ(OnServer<Msg::PlayerInfo>().allianceScore, honour + 1000) << "as the mail says";
    OpenAlliance();
    UseRight("Disband");
    Tap("normalGroup");
    WaitUntil(&UIManager::CurrentUI, "the city");
    EXPECT_EQ(CountMails(MailSubType::MailSubtypeAllianceDismiss), 1);
}

TEST_F(ServiceScreensTest, ThePriceOfADonationIsLookedAtAgainAfterAPopup) {
    BeMember();
    GiveRiches();
    OpenFirstTechnology();
    EXPECT_FALSE(TextOf("CostResourceText").starts_with("<color"));
    GiveRiches(0, 1000);  // looted while the window is open
    Settle();
    EXPECT_TRUE(TextOf("CostResourceText").starts_with("<color"));
    Tap("CostResourceText");
    WaitUntil([] { return TopWindow() != UIName::UI_AllianceTechResearch_win; }, "the offer of resources");
    Wait(1);
    GiveRiches();
    Back();
    EXPECT_FALSE(TextOf("CostResourceText").starts_with("<color"));
    Tap("CostResourceText");
    Wait(1);
    EXPECT_EQ(TextOf("ExpText").substr(0, 4), fmt::format("{}/", Model<AllianceModel>()->GetTechState(101).exp));
    Back();
    EXPECT_EQ(TextOf("playerScoreText"), "220");
    EXPECT_EQ(TextOf("allianceScoreText"), OvrenUtils::GetStrForNumber(int64_t{Mine().Score}));
}

TEST_F(ServiceScreensTest, AHeldButtonGivesUntilNothingMoreCanBeGiven) {
    BeLeader();
    GiveRiches();
    OpenFirstTechnology();
    const auto left = [] { return Model<AllianceModel>()->GetAllianceTechInfo().DonateRssCount; };
    const int all = left();
    for (int presses = 0; left() > 0 && presses < 4; ++presses) Hold("UseResource", 10);  // a new level ends the press
    Wait(1);
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(CountSent(RouteName::DonateAllianceTech), all) << "and none was refused";
}

TEST_F(ServiceScreensTest, AHeldButtonStopsGivingWhenTheServerRefuses) {
    BeLeader();
    GiveRiches();
    OpenFirstTechnology();
    ExpectError("error code");
    AllowError("ServerPrompt");
    RefuseNext(RouteName::DonateAllianceTech, 1);
    Hold("UseResource", 5);
    EXPECT_EQ(CountSent(RouteName::DonateAllianceTech), 1);
}

TEST_F(ServiceScreensTest, ADonationThatAlliesHaveMadeDearerIsAskedAbout) {
    BeLeader();
    GiveRiches();
    OpenFirstTechnology();
    PlayerPreferenceData::IsOpenPaymentTips.Set(true);
    auto known = Model<AllianceModel>()->GetAllianceTechInfo();
    known.tech.Set(101, MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = 101, .level = 8}));
    Push(known);
    Tap("CostMoneyText");
    WaitFor(Word("Tips.PriceHasRisen"));
    EXPECT_EQ(CountSent(RouteName::DonateAllianceTech), 0);
}

TEST_F(ServiceScreensTest, ARecommendedTechnologyMovesUpOnlyWhenThePageIsShownAgain) {
    BeLeader();
    Tap(Word("Service.Technology"));
    const std::string first = TextOf("NameText"), second = TextOf("NameText#2");
    Tap("RecommendBtn");
    Tap("RecommenBtn#2");
    WaitFor("CancleRecommenBtn");
    EXPECT_EQ(TextOf("NameText"), first);
    Tap("RecommenBtn");
    WaitFor(Word("Tips.RecommendedPrompts"));
    Tap("RecommendBtn");
    EXPECT_EQ(TextOf("NameText"), second);
    Tap("PlaceButton");
    WaitForWindow(UIName::UI_Alliance);
    WaitFor("allianceScoreText");
}

TEST_F(ServiceScreensTest, AMemberBuysWhatHeCanAffordAndRemindsOfTheRest) {
    BeMember();
    Change([](server::Player& player) { player.Get<Msg::PlayerInfo>().allianceScore = 700; });
    Tap(Word("Service.Goods"));
    Tap("AllianceShop_cell(Clone)");
    for (int tap = 0; tap < 2; ++tap) Tap("more");
    EXPECT_EQ(TextOf("MaxCount"), "2/3");
    EXPECT_EQ(TextOf("AllianceShopBuyItem_win(Clone)/Money"), "600");
    Tap("confirm");
    WaitForWindow(UIName::UI_Alliance);
    EXPECT_EQ(TextOf("playerScoreText"), "100");

    Tap("orderButton");
    for (int time = 0; time < 2; ++time) {
        Tap("AllianceShopSupplement_cell(Clone)");
        Tap(Word("Btn.RemindOfficers"));
        WaitForWindow(UIName::UI_AllianceStoreAddItem_win);
    }
    EXPECT_EQ(CountSent(RouteName::SendChat), 1) << "once a minute";
}

TEST_F(ServiceScreensTest, AnOfficerWithoutFundsIsLedToTheTechnologies) {
    BeLeader();
    Tap(Word("Service.Shop"));
    Tap("orderButton");
    Tap("AllianceShopSupplement_cell(Clone)");
    Tap("confirm");
    Tap(Word("Btn.go"));
    WaitForWindow(UIName::UI_AllianceTech);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_AllianceStoreAddItem_win));
}

TEST_F(ServiceScreensTest, RewardsOfTasksAreCountedAndTaken) {
    GiveShipLevel(10);  // the main screen shows newcomers no marks
    BeLeader();
    const auto model = Model<AllianceModel>();
    Change([](server::Player& player) { server::CountForAlliance(player, TaskKindId::BeatMonsters, 1000); });
    EXPECT_EQ(model->CheckTaskRedPointCount(), 4) << "three tasks and a chest";
    BackToMainScreen();
    EXPECT_NE(Describe().find(R"("Alliance", "5")"), std::string::npos) << "and one for all other marks";
    OpenAlliance();
    Tap(Word("Service.Tasks"));
    Tap("btnSend");
    WaitFor(Word("Tips.AllianceSupplySharing"));
    const std::string first = TextOf("taskName");
    Tap("btnOneKey");
    Settle();
    EXPECT_EQ(model->CheckTaskRedPointCount(), 0);
    Wait(1);
    EXPECT_NE(TextOf("taskName"), first) << "a group that is done goes to the end";
}

TEST_F(ServiceScreensTest, SuppliesKeepTheirPlaceAndLapse) {
    BeLeader();
    Tap(Word("Service.Supplies"));
    WaitFor("btnOpen");
    Settle();
    Msg::AllianceSupplyList list{.lastRefreshTime = Now()};
    for (int number = 0; number < 12; ++number) list.playerSupplyList.push_back(Box(number, 0));
    Push(list);
    Wait(0.5);
    EXPECT_TRUE(Sees("btnOpen")) << "without an owner it belongs to the player";
    const auto scroll = Find("scrollSupply")->GetComponent<LoopScrollRect>();
    Swipe("scrollSupply", {0, 400});
    Wait(2);
    const int place = scroll->ItemTypeStart();
    ASSERT_GT(place, 0);
    Push(list);
    Wait(0.5);
    EXPECT_EQ(scroll->ItemTypeStart(), place);

    list.playerSupplyList = {Box(1, Uid(), Now() - 4 * kHour + 3), Box(2, Uid())};
    Push(list);
    WaitFor(Word("UI.SupplyWaits"));
    Wait(4);
    EXPECT_EQ(scroll->totalCount, 1);
    Push(list);
    Wait(2);
    EXPECT_EQ(scroll->totalCount, 1);
    EXPECT_TRUE(Sees("btnOpen"));
}

TEST_F(ServiceScreensTest, TheChatLeadsToTheSuppliesOfOthers) {
    BeMember();
    Tap(Word("Service.Supplies"));
    Tap("btnOpen");
    BackToMainScreen();
    Tap("chat button");
    WaitForWindow(UIName::UI_Chat);
    Tap("Alliance");
    Tap(Word("UI.SupplyBoxText1"));
    WaitForWindow(UIName::UI_AllianceSupply);
    WaitFor("helpDesc");
}

TEST_F(ServiceScreensTest, SuppliesAreAskedForOnceWhenTheirTimeIsUp) {
    BeLeader();
    Tap(Word("Service.Supplies"));
    Wait(1);
    Push(Msg::AllianceSupplyList{.lastRefreshTime = Now() - 4 * kHour + 3});
    const int before = CountSent(RouteName::LoadAllianceSupplyList);
    DelayServer(4);
    Wait(1);
    EXPECT_EQ(CountSent(RouteName::LoadAllianceSupplyList), before);
    Wait(5);
    EXPECT_EQ(CountSent(RouteName::LoadAllianceSupplyList), before + 1);
    WaitFor("btnOpen");
    const std::string countdown = TextOf("myDesc");
    Wait(2);
    EXPECT_NE(TextOf("myDesc"), countdown) << "it runs again";
}

TEST_F(ServiceScreensTest, AnEmptySupplyShowsNoRewards) {
    BeMember();
    Tap(Word("Service.Supplies"));
    Tap("btnOpen");
    Settle();
    Pass(4 * kHour + 1);
    Change([](server::Player& player) {
        for (const int64_t id : player.world.Ids<Msg::SupplyData>()) player.world.Get<Msg::SupplyData>(id).rewards = {};
    });
    Send(RouteName::LoadAllianceSupplyList, Msg::LoadAllianceSupplyList{});
    Tap("btnGain");
    Wait(2);
    EXPECT_FALSE(UIManager::IsShowingRewards());
    EXPECT_FALSE(Model<AllianceModel>()->CheckMyReward());
}

TEST_F(ServiceScreensTest, DonationsComeBackWhileTheWindowIsOpen) {
    BeLeader();
    OpenFirstTechnology();
    for (const auto& [held, shown, goesOn] : {std::tuple(2, "3/5", true), {4, "5/5", false}}) {
        Push(Msg::AllianceTecInfo{.DonateRssCount = held, .time = Now() + 3});
        Wait(1);
        EXPECT_EQ(TextOf("ResourceTimeText"), fmt::format("{}/5", held));
        Wait(4);
        EXPECT_EQ(TextOf("ResourceTimeText"), shown);
        EXPECT_EQ(Sees("CdText") && !TextOf("CdText").empty(), goesOn);
    }
}

TEST_F(ServiceScreensTest, ANewcomerWaitsBeforeHeGivesCrystals) {
    BeMember();
    OpenFirstTechnology();
    EXPECT_FALSE(Sees("SliderEffect")) << "no member has given anything yet";
    Tap("UseMoneybj");
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_AllianceTechResearch_win);
    EXPECT_GT(Send(RouteName::DonateAllianceTech, Msg::DonateAllianceTech{.techId = 101}), 0);
    Pass(kHour);
    Tap("UseMoneybj");
    Tap("Confirm");
    WaitFor("SliderEffect");  // the bar shines while it grows
    WaitUntil([&] { return TextOf("MoneyTimesTxt") == "2/3"; }, "the donation");
}

// A donation for the next level costs more, which the player has to see first.
TEST_F(ServiceScreensTest, QuickDonationsEndWithTheLevel) {
    GiveRiches();
    BeLeader();
    Change([](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        player.world.Get<Msg::AllianceTecInfo>(alliance.Id())
            .tech.Set(101, MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = 101, .exp = 80}));
        alliance.Tell();
    });
    OpenFirstTechnology();
    Wait(1);
    Tap("CostResourceText");
    const Vector2 place = Input::Current().PointerPosition();
    for (int tap = 1; tap < 8; ++tap) {
        Wait(0.1);
        Hold(place, 0.06);
    }
    Settle();
    EXPECT_EQ(TextOf("TechCurrentLevelText"), Word("UI.Level", {1}));
    EXPECT_EQ(CountSent(RouteName::DonateAllianceTech), 3);
}

TEST_F(ServiceScreensTest, ATechnologyMayBeCompletedWhileTheDonorDecides) {
    BeLeader();
    OpenFirstTechnology();
    Tap("UseMoneybj");
    WaitFor("Confirm");
    Change([](server::Player& player) {
        auto& techs = player.world.Get<Msg::AllianceTecInfo>(server::Alliance::Of(player).Id());
        techs.tech.Set(101, MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = 101, .level = 15}));
        player.Push(techs);
    });
    Tap("Confirm");
    WaitFor(Word("UI.ReachedMaxLevel", {15}));
    EXPECT_EQ(CountSent(RouteName::DonateAllianceTech), 0);
    Settle();
    EXPECT_FALSE(Sees("UseMoneybj"));
}

TEST_F(ServiceScreensTest, ThePageOfAFallenFortressCountsDownToItsReturn) {
    BeLeader();
    Change([](server::Player& player) {
        player.world.Get<server::Structures>(0).gone.push_back({.alliance = server::Alliance::Of(player).Id(),
                                                                .id = TerritoryRules::kHeadquarters,
                                                                .returns = player.Now() + 8});
    });
    const std::string fortress = Word("AllianceBuilding.Fortress");
    Tap(Word("Service.Technology"));
    Tap(Word("UI.AllianceLand"));
    for (const int left : {4, 3})
        WaitFor(Word("UI.GraduateSchoolDestory", {fortress, OvrenUtils::GetHoursString(left)}));
    WaitFor(Word("UI.DevelopmentTechNotBuilt", {fortress}));
}

TEST_F(ServiceScreensTest, GoShowsTheWayForEveryGroupOfTasks) {
    BeLeader();
    for (const char* group : {"Helping", "Research", "Training", "Husks", "Gathering"}) {
        SCOPED_TRACE(group);
        OpenAlliance();
        Tap(Word("Service.Tasks"));
        const std::string name = Word(fmt::format("AllianceTask.{}", group));
        if (group == std::string("Training") || group == std::string("Research")) Swipe("scroll", {0, 400});
        Wait(2);
        for (const auto& part : Find(name)->Parent()->Children())
            if (part->Name() == "goBtn") Tap(Handle(part));
        ASSERT_TRUE(Finger::Await(*this));
        EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_Alliance));
        EXPECT_NE(Finger::Follow(*this), "");
        Restart();
    }
}

TEST_F(ServiceScreensTest, TheBubbleGoesAlsoWhenNoAllyNeedsHelpAnyMore) {
    RestartWithHallInReach();
    BeLeader();
    BackToMainScreen();
    Push(Msg::AllianceCanHelp{.help = true});
    TapBubble(*this, kHallBlock);
    Settle();
    EXPECT_EQ(CountSent(RouteName::AllianceHelpAll), 1);
    EXPECT_FALSE(Model<AllianceModel>()->GetShowHelpOtherTips());

    Send(RouteName::SetOpen, Msg::SetOpen{.open = false});  // no new member joins and needs help
    Push(Msg::AllianceCanHelp{.help = true});
    EXPECT_TRUE(Model<AllianceModel>()->GetShowHelpOtherTips());
    Pass(300);
    EXPECT_FALSE(Model<AllianceModel>()->GetShowHelpOtherTips()) << "they were done without the player";
}

TEST_F(ServiceScreensTest, ADoubleTapPaysAndTakesOnce) {
    BeLeader();
    GiveRiches();
    Change([](server::Player& player) {
        server::CountForAlliance(player, TaskKindId::BeatMonsters, 1000);
        server::Alliance::Of(player).Get().giftLevel = 2;
        server::Alliance::Of(player).Get().funds = 5000;
        server::ShowAlliance(player);
    });
    const auto expectOne = [this](const std::string& button, std::string_view route, double line = 0.3) {
        const int before = CountSent(route);
        DelayServer(line);
        TapTwice(button);
        Wait(2);
        DelayServer(0);
        EXPECT_EQ(CountSent(route), before + 1) << button;
    };
    OpenFirstTechnology();
    for (const double line : {0.3, 0.0}) expectOne("CostResourceText", RouteName::DonateAllianceTech, line);
    OpenAlliance();
    Tap(Word("Service.Supplies"));
    expectOne("btnFree", RouteName::RefreshSupply);
    expectOne("btnOpen", RouteName::PublishSupply);
    OpenAlliance();
    Tap(Word("Service.Gifts"));
    expectOne("levelGiftButton", RouteName::GetAllianceGiftLvlReward);
    OpenAlliance();
    Tap(Word("Service.Tasks"));
    expectOne("btnOneKey", RouteName::GetAllianceTaskReward);
    expectOne("btnSend", RouteName::SendAllianceTaskGift);
    Tap(Word("Service.Shop"));
    Tap("orderButton");
    Tap("AllianceShopSupplement_cell(Clone)");
    expectOne("confirm", RouteName::AddItemToAllianceShop);
}

TEST_F(ServiceScreensTest, PresentsAreOpenedOrExpireAndTheLevelBringsItsBox) {
    BeLeader();
    Change([](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        alliance.Get().giftLevel = 2;
        for (const int gift : {1, 2}) alliance.Give(gift, player.uid);
        auto& gifts = player.Get<Msg::AllianceGiftListResult>().gifts;
        gifts.front()->endTime = player.Now() + 4;
        gifts.back()->hideName = true;
    });
    Tap(Word("Service.Gifts"));
    WaitFor(fmt::format("{} ({})", Word("AllianceGift.Fine"), Word("UI.RewardConcealmentOfName")));
    WaitFor("expiredLabel");
    for (const char* button : {"getButton", "levelGiftButton"}) {
        Tap(button);
        WaitUntil(&UIManager::IsShowingRewards, "what was in it");
        WaitUntil([] { return !UIManager::IsShowingRewards(); }, "the rewards to fly away");
        EXPECT_FALSE(Sees(button));
    }
    Back();
    Tap(Word("Service.Gifts"));
    Tap("clearButton");
    WaitFor("emptyGroup");
}

TEST_F(ServiceScreensTest, AtTheHighestGiftLevelTheExperienceStopsWhenItIsFull) {
    BeLeader();
    auto& levels = *LeagueGiftLevelManager::Instance();
    const int highest = static_cast<int>(levels.GetAllDataDict().size());
    const int full = levels.GetDataByID(highest)->GetNeedExp();
    Change([&](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        alliance.Get().giftLevel = highest;
        alliance.Get().giftExp = full - 1;
        for (const int gift : {1, 1}) alliance.Give(gift, player.uid);
    });
    Send(RouteName::GetAllianceGiftAll, Msg::GetAllianceGiftAll{});
    Tap(Word("Service.Gifts"));
    EXPECT_EQ(TextOf("ExpText"), OvrenUtils::OutOf(full, full));
}

TEST_F(ServiceScreensTest, PresentsCanStillBeOpenedWhenTheConnectionIsBack) {
    BeLeader();
    Change([](server::Player& player) {
        for (const int gift : {1, 2}) server::Alliance::Of(player).Give(gift, player.uid);
        player.Get<Msg::AllianceGiftListResult>().gifts.front()->endTime = player.Now() + 1;
    });
    Pass(2);
    Tap(Word("Service.Gifts"));
    for (const char* button : {"getAllButton", "clearButton"}) {
        WaitFor(button);
        AllowError("error code");
        StopServer();
        Wait(0.1);
        Tap(button);
        StartServer();
        WaitUntilOnline();
        Tap(button);
        WaitUntil([&] { return !Sees(button); }, "the presents to go");
    }
}

TEST_F(ServiceScreensTest, AnOpenDepotShowsWhatComesInAndGoesOut) {
    BeLeader();
    PayTax(1, 30'000);
    UseRight("Depot");
    WaitFor("30K");
    const auto isChosen = [&] { return Find("Toggles#2")->GetComponent<Toggle>()->IsOn(); };
    EXPECT_TRUE(isChosen());
    Tap("Toggles#2");
    PayTax(1, 10'000);
    WaitFor("40K");
    EXPECT_FALSE(isChosen()) << "the officer does not want to hand it out";
    Tap("Toggles#2");
    Tap(Word("Btn.Receivers"));
    Tap("AllianceDepotSetting_win(Clone)/PlaceButton");
    WaitForWindow(UIName::UI_AllianceDepot_win);
    WaitUntil([&] { return TextOf("CdText") != ""; }, "the pause");
    EXPECT_FALSE(Sees("40K"));
}

TEST_F(ServiceScreensTest, ARecruitSeesTheDepotButHandsOutNothing) {
    BeMember();
    PayTax(1, 30'000);
    UseRight("Depot");
    WaitFor("30K");
    Tap("PlaceButton");
    WaitFor(Word("ErrorCode_NoRight"));
    EXPECT_EQ(CountSent(RouteName::SetOutResource), 0);
}

TEST_F(ServiceScreensTest, ASupplyThatAnotherOfficerHandsOutIsGoneForAllOfficers) {
    BeLeader();
    Admit(1, AllianceModel::kOfficer);
    PayTax(1, 30'000);
    UseRight("Depot");
    WaitFor("30K");
    Change([](server::Player& player) {
        server::Player officer(player.world, server::Alliance::Of(player).Get().members.back());
        const std::string request = Msg::ToBytes(Msg::SetOutResource{.target = {3, 4}, .resource = {1}});
        server::Handler::Find(RouteName::SetOutResource)->answer(officer, request);
    });
    Wait(1);
    EXPECT_FALSE(Sees("30K"));
    EXPECT_NE(TextOf("CdText"), "") << "until something can be handed out again";
}

TEST_F(ServiceScreensTest, ARewardThatIsTakenGoesAlsoWhenTheRecordComesLater) {
    BeLeader();
    Change([](server::Player& player) {
        server::Alliance::Of(player).Get().giftLevel = 2;
        server::ShowAlliance(player);
    });
    PushAfterAnswers();
    Tap(Word("Service.Gifts"));
    Tap("levelGiftButton");
    Wait(3);
    EXPECT_FALSE(Sees("levelGiftButton"));
}

TEST_F(ServiceScreensTest, WorkWhoseCallForHelpWasRefusedCanCallAgain) {
    BeLeader();
    UpgradeShip();
    ASSERT_TRUE(Model<AllianceModel>()->IsJobCanCallHelp(1));
    RefuseNext(RouteName::AddAllianceHelp, server::Refusal("ErrorCode_NoJob").code);
    ExpectError("error code");
    AllianceModel::CallHelpForJob(1);
    EXPECT_FALSE(Model<AllianceModel>()->IsJobCanCallHelp(1));
    Settle();
    EXPECT_TRUE(Model<AllianceModel>()->IsJobCanCallHelp(1));
}

TEST_F(ServiceScreensTest, OpenListsFollowWhatAlliesDo) {
    BeMember();
    Tap("members");
    WaitForWindow(UIName::UI_AllianceMember);
    const std::string members = TextOf("allRanks");
    Admit(1);
    WaitUntil([&] { return TextOf("allRanks") != members; }, "the newcomer");

    OpenAlliance();
    Tap(Word("Service.Gifts"));
    WaitForWindow(UIName::UI_AllianceGift);
    Settle();
    const int gifts = static_cast<int>(Model<AllianceModel>()->GetGifts().size());
    Change([](server::Player& player) { server::Alliance::Of(player).Give(2, player.uid); });
    WaitFor(fmt::format("AllianceGift_cell(Clone)#{}", gifts + 1));

    OpenAlliance();
    Tap(Word("Service.Technology"));
    WaitFor("AllianceTech_cell(Clone)");
    Change([](server::Player& player) {
        const auto alliance = server::Alliance::Of(player);
        player.world.Get<Msg::AllianceTecInfo>(alliance.Id())
            .tech.Set(101, MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = 101, .level = 9}));
        alliance.Tell();
    });
    WaitFor("9/15");

    OpenAlliance();
    Tap(Word("Service.Goods"));
    WaitFor(Word("UI.LeagueStock", {3}));
    const auto leave = [this](int count) {
        Change([=](server::Player& player) {
            player.Get<Msg::PlayerInfo>().allianceScore = 5000;
            const auto alliance = server::Alliance::Of(player);
            for (const auto& goods : player.world.Get<Msg::AllianceShopInfo>(alliance.Id()).items) goods->count = count;
            alliance.Tell();
        });
    };
    leave(2);
    WaitFor(Word("UI.LeagueStock", {2}));
    leave(5);
    WaitFor(Word("UI.LeagueStock", {5}));
    Tap("AllianceShop_cell(Clone)");
    for (int tap = 0; tap < 2; ++tap) Tap("more");
    EXPECT_EQ(TextOf("MaxCount"), "3/5");
    leave(4);
    WaitFor("3/4");
    leave(2);
    WaitFor("2/2");
    leave(0);
    WaitFor(Word("Btn.RemindOfficers"));
}

TEST_F(ServiceScreensTest, AnOfficerNeitherOrdersNorBuysByATapThatMeantTheOther) {
    BeLeader();
    const auto leave = [this](int count) {
        Change([=](server::Player& player) {
            player.Get<Msg::PlayerInfo>().allianceScore = 5000;
            const auto alliance = server::Alliance::Of(player);
            alliance.Get().funds = 5000;
            player.world.Get<Msg::AllianceShopInfo>(alliance.Id()).items = {
                MakeRef<Msg::ItemData>(Msg::ItemData{.id = 1, .count = count})};
            alliance.Tell();
        });
    };
    OpenAlliance();
    Tap(Word("Service.Goods"));
    leave(1);
    Tap("AllianceShop_cell(Clone)");
    WaitForWindow(UIName::UI_AllianceShopBuyItem_win);
    const Vector2 button(Find("confirm")->Position());
    const std::string soldOut = Word("UI.LeagueStock", {0});
    for (const bool isDown : {true, false})  // the finger is on the button, or on its way there
        for (const int stock : {0, 1}) {     // an ally buys the last one, or has ordered another
            Wait(1.5);
            if (isDown) Input::Current().PutTouch(0, TouchPhase::Began, button), Step();
            leave(stock);
            stock > 0 ? WaitUntilGone(soldOut) : WaitFor(soldOut);
            if (!isDown) Input::Current().PutTouch(0, TouchPhase::Began, button), Step();
            Input::Current().PutTouch(0, TouchPhase::Ended, button);
            Wait(0.5);
            EXPECT_EQ(CountSent(RouteName::AddItemToAllianceShop), 0);
            EXPECT_EQ(CountSent(RouteName::BuyItemFromAllianceShop), 0);
        }
    leave(0);
    WaitFor(soldOut);
    Wait(1);
    Tap("confirm");
    Wait(0.5);
    EXPECT_EQ(CountSent(RouteName::AddItemToAllianceShop), 1);
}

}  // namespace
