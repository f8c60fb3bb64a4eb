#include "events/shop/ShopModel.h"
#include "events/shop/VipModel.h"
#include "player/RoleModel.h"
#include "rules/Offers.h"
#include "server/world/fights/Reports.h"
#include "server/world/map/Homes.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

class CardsTest : public GameTest {
protected:
    static constexpr int kDay = 24 * 3600;

    CardsTest() { GiveShipLevel(12); }

    void OpenGifts(const char* page) {
        BackToMainScreen();
        TapOffer("activityWeal");
        WaitForWindow(UIName::UI_Activity);
        Tap(Word(page));
        Wait(1);
    }
    void Buy(const std::string& button) {
        Tap(button);
        Tap("normalGroup");
        Wait(1);
    }
    void Take(const std::string& button) {
        Tap(button);
        Wait(1);
        EXPECT_TRUE(UIManager::IsShowingRewards());
    }
    int64_t Diamonds() { return OnServer<Msg::ResourceInfo>().money; }
    void LoseDefence() {
        Change([](server::Player& player) {
            const auto home = server::Atlas(player.world).At(server::HomeOf(player.world, player.uid));
            server::OnReport::Send(
                player.world, player.uid,
                {server::Report::MailSubtypeBattleDefenceFail, server::NewReportId(player.world), *home});
        });
        Wait(1);
    }
};

TEST_F(CardsTest, TheMonthCardPaysEachDayAndOffersMoreNearItsEnd) {
    Start();
    OpenGifts("Event.MonthCard");
    Buy("$1.99");
    WaitFor("Days left: 30");
    const int64_t before = Diamonds();
    DelayServer(0.5);
    Tap("getAwardGo");
    UIManager::OpenMenuUI(UIName::UI_Help, {1});  // something that comes up before the answer
    Wait(2);
    DelayServer(0);
    EXPECT_EQ(Diamonds(), before + 100);
    EXPECT_EQ(TopWindow(), UIName::UI_Help);
    EXPECT_FALSE(UIManager::IsHasBaseUi(UIName::UI_Activity));
    OpenGifts("Event.MonthCard");
    EXPECT_EQ(TextOf("getAwardText"), Word("UI.TaskReceived"));

    Pass(25 * kDay);
    OpenGifts("Event.MonthCard");
    Take("getAwardGo");
    WaitFor(Word("Card.EndsSoon", {300}));
    OpenGifts("Event.MonthCard");
    Buy("$4.99");
    WaitFor("Days left: 35");
}

TEST_F(CardsTest, CrystalsLeadToTheMonthCardAndTheFundUntilThePlayerHasThem) {
    Start();
    Tap("Shop");
    Tap("points/Crystals");
    WaitFor(Word("Offer.MonthBrings", {"3,300", 30, "$1.99"}));
    Tap("monthCard/" + Word("Pass.Go"));
    WaitForWindow(UIName::UI_MonthlyCard_win);
    Buy("$1.99");
    BackToMainScreen();
    Tap("Shop");
    Tap("points/Crystals");
    Wait(1);
    EXPECT_FALSE(Sees("monthCard/" + Word("Pass.Go")));
    Tap("fund/" + Word("Pass.Go"));
    WaitFor("priceText");
    Buy("$9.99");
    BackToMainScreen();
    Tap("Shop");
    Tap("points/Crystals");
    Wait(1);
    EXPECT_FALSE(Sees("fund/" + Word("Pass.Go")));
}

TEST_F(CardsTest, TheWindowOfTheSecondCrewLeadsToTheVipLevelThatBringsIt) {
    Start();
    Change([](server::Player& player) {
        player.Get<Msg::VipInfo>().vipLv = 4;
        player.Get<Msg::VipInfo>().vipExp = 100;
    });
    UIManager::OpenMenuUI(UIName::UI_OpenVipBuildingQueue_win);
    WaitFor(Word("Crew.ForGood", {5, "1,900"}));
    Tap("VIP 5");
    WaitForWindow(UIName::UI_VIP);
    WaitFor(Word("Effect.3002"));
}

TEST_F(CardsTest, AWeekCardChangesItsOwnCell) {
    Start();
    OpenGifts("Event.WeekCard");
    Buy("$1.99");
    EXPECT_TRUE(Sees("$0.99") && Sees("$2.99") && Sees("Days left: 7"));
    EXPECT_FALSE(Sees("$1.99"));
    Take("loopScrollRectWeek/" + Word("Btn.Get"));
    EXPECT_FALSE(Model<ShopModel>()->IsWeekCardsGet);
    Pass(7 * kDay);
    EXPECT_EQ(Model<ShopModel>()->GetWeekCardInfo(2)->remainDay, 0);
}

TEST_F(CardsTest, TheSubscriptionIsBoughtWithoutATrialAndEnds) {
    Start();
    const int stamina = OnServer<Msg::StrengthData>().maxStrength;
    OpenGifts("Event.Subscription");
    EXPECT_FALSE(Sees(Word("Pay.1stSubscribe"))) << "a free trial would go on as a paid subscription";
    Tap("7 days for $1.99");
    EXPECT_EQ(CountSent(kLocalPurchaseRoute), 0) << "the player has to agree first";
    EXPECT_THAT(TextOf("terms"), testing::HasSubstr("$1.99"));
    Buy("agree");
    WaitFor(Word("Subscription.Yours"));
    EXPECT_THAT(TextOf("subDesText"), testing::HasSubstr("runs for another"));
    EXPECT_GT(OnServer<Msg::StrengthData>().maxStrength, stamina);
    EXPECT_EQ(Ask(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = RoleModel::GetSubHeadId()}).errorCode, 0);

    Pass(7 * kDay - 30);
    OpenGifts("Event.Subscription");
    Wait(30);
    EXPECT_EQ(TextOf("subDesText"), Word("Tips.BuySubscribe"));
    EXPECT_EQ(OnServer<Msg::StrengthData>().maxStrength, stamina);
    Tap("30 days for $6.99");
    Buy("agree");
    EXPECT_EQ(Model<ShopModel>()->SubInfo()->rechargeid, 1111);
}

TEST_F(CardsTest, OneButtonLeadsThroughAllThanksAndThenGoes) {
    Start();
    TapOffer("thanks");
    Tap(Word("Btn.GoRecharge"));
    Buy("$99.99");
    for (const auto window : {UIName::UI_Chargepackage_win, UIName::UI_RechargeResource}) {
        BackToMainScreen();
        TapOffer("thanks");
        WaitForWindow(window);
        Take("go on");
    }
    BackToMainScreen();
    Tap("offersFold");
    EXPECT_FALSE(Sees("thanks"));
}

TEST_F(CardsTest, APlayerWhoBuysWithASmallShipIsThankedAtOnce) {
    GiveShipLevel(1);
    Start();
    EXPECT_FALSE(Sees("offersFold"));
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = 1001, .count = 1});
    TapOffer("thanks");
    Take("go on");
}

TEST_F(CardsTest, RefusedThanksShowNoItems) {
    Start();
    Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = 1001, .count = 1});
    TapOffer("thanks");
    ExpectError("error code");
    RefuseNext(RouteName::GetFirstRecharge, 1);
    Tap("go on");
    Wait(1);
    EXPECT_FALSE(UIManager::IsShowingRewards());
}

TEST_F(CardsTest, TheGiftAfterALossIsFreeOnceADayAndLastsOverNight) {
    Start();
    EXPECT_FALSE(Sees("after the battle"));
    LoseDefence();
    Tap("after the battle");
    Tap(Word("UI.Free"));
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_City);
    EXPECT_FALSE(Sees("after the battle"));
    EXPECT_FALSE(Model<ShopModel>()->FirstRechargeInfo()->recharged);
    EXPECT_GT(Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = 1113, .count = 1}).errorCode, 0);
    LoseDefence();
    EXPECT_FALSE(Sees("after the battle")) << "friends who attack each other would collect it again and again";

    Pass(kDay);
    LoseDefence();
    EXPECT_TRUE(Sees("after the battle"));
    Pass(2 * kDay + 5);
    EXPECT_FALSE(Sees("after the battle"));
}

TEST_F(CardsTest, TheOfferAfterALossGreetsThePlayerOnce) {
    Start();
    const auto timesShownAtNextVisit = [this] {
        Quit();
        Launch();
        ReachCity();
        int times = 0;
        for (; TopWindow() != UIName::UI_City; Wait(1)) {
            times += TopWindow() == UIName::UI_Damagepackage_win;
            Back();
        }
        return times;
    };
    LoseDefence();
    EXPECT_EQ(timesShownAtNextVisit(), 1);
    EXPECT_EQ(timesShownAtNextVisit(), 0);
    EXPECT_TRUE(Sees("after the battle"));
}

TEST_F(CardsTest, WeekCardsWhoseGiftWaitsComeFirstAndAreMerged) {
    Start();
    const auto shop = Model<ShopModel>();
    const auto order = [&] {
        std::vector<int> ids;
        for (const auto& card : shop->WeekCards) ids.push_back(card->id);
        return ids;
    };
    Msg::WeekCardList list;
    for (const int id : {1, 2, 3, 4})
        list.weekCard.push_back(MakeRef<Msg::WeekCardInfo>(Msg::WeekCardInfo{.id = id, .status = 1 - id % 2}));
    Push(list);
    EXPECT_EQ(order(), (std::vector{4, 2, 1, 3}));
    Push(Msg::WeekCardInfo{.id = 2, .remainDay = 3});
    Push(Msg::WeekCardInfo{.id = 9, .status = WeekCardStatus::GiftWaits});
    shop->SortWeekCards();
    EXPECT_EQ(order(), (std::vector{2, 4, 3, 1}));
    EXPECT_EQ(shop->GetWeekCardInfo(2)->remainDay, 3);
}

TEST_F(CardsTest, VipPagesSellThePacksOfLevelsThatThePlayerHasReached) {
    Change([](server::Player& player) { player.Get<Msg::VipInfo>().vipLv = 2; });
    Start();
    Tap("vipGo");
    const auto turn = [this](const char* button) {
        Tap(button);
        Wait(1);
    };
    turn("nextLevelGo");
    EXPECT_FALSE(Sees("buyGo") || Sees("buyGiftTxtGo") || Sees("getGiftGo"));
    turn("previousLevelGo");
    turn("previousLevelGo");
    EXPECT_FALSE(Sees("previousLevelGo"));
    Buy("buyGo");
    EXPECT_TRUE(Model<VipModel>()->IsVipBuy(1));
    EXPECT_TRUE(Sees("buyGiftTxtGo"));
    turn("nextLevelGo");
    Tap("buyBoxGo");
    WaitForWindow(UIName::UI_ShowItem);
    Back();
    Tap("getGiftGo");
    WaitForWindow(UIName::UI_DropItem);
    Back();
    WaitForWindow(UIName::UI_VIP);
    EXPECT_THAT(TextOf("dailyGiftTime"), testing::StartsWith("14:5"));
}
