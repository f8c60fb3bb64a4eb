#include "city/bag/BagModel.h"
#include "core/AppState.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "engine/input/Input.h"
#include "events/shop/ShopModel.h"
#include "events/shop/tabs/ShopGiftCell.h"
#include "events/shop/tabs/ShopHotUIInfo.h"
#include "gds/RechargeGift.h"
#include "gds/Shop.h"
#include "gds/TitanLevelUp.h"
#include "platform/Store.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "server/city/Bag.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

class ShopTest : public GameTest {
protected:
    static constexpr int kInPack = 250;  // crystals in the first pack for $4.99

    ShopTest() { GiveShipLevel(3); }  // opens the shop
    void OpenShop(const char* tab) {
        Tap("Shop");
        WaitForWindow(UIName::UI_Shop);
        Tap(std::string("points/") + tab);
        Wait(1);
    }
    void Confirm(const char* button = "normalGroup") {
        Tap(button);
        Wait(1);
    }
    int64_t Diamonds() { return OnServer<Msg::ResourceInfo>().money; }
    int Buy(int offer) { return Ask(kLocalPurchaseRoute, Msg::BuyItem{.id = offer, .count = 1}).errorCode; }
};

TEST_F(ShopTest, OnlyTheFirstPackOfDiamondsIsDoubled) {
    Start();
    const int64_t before = Diamonds();
    OpenShop("Crystals");
    Tap("$0.99");
    EXPECT_EQ(Diamonds(), before) << "the player is asked first";
    Confirm();
    EXPECT_EQ(Diamonds(), before + 600);
    Tap("$0.99");
    Confirm();
    EXPECT_EQ(Diamonds(), before + 900);
}

TEST_F(ShopTest, TheQuestionListsWhatAPackBringsButNotWhatAPassBrings) {
    constexpr int kFirstSteps = 1011, kFund = 1104;
    Start();
    Store::Current().Buy({.offer = kFirstSteps});
    WaitForWindow(UIName::UI_ConfirmPopup);
    EXPECT_THAT(Describe(), testing::HasSubstr("You get: 60 × Crystals, 3 × Speed-up (1h), 8 × Battle notes (10K)"));
    Back();
    Store::Current().Buy({.offer = kFund});
    WaitForWindow(UIName::UI_ConfirmPopup);
    EXPECT_THAT(Describe(), testing::Not(testing::HasSubstr("You get")));
}

TEST_F(ShopTest, ALimitedPackIsGoneOnceItIsBought) {
    Start();
    OpenShop("Packs");
    WaitFor("First steps");
    Tap("$0.99");
    Confirm();
    EXPECT_TRUE(UIManager::IsShowingRewards());
    EXPECT_FALSE(Sees("First steps"));
    EXPECT_GT(Buy(1011), 0);
}

TEST_F(ShopTest, PacksGrowWithTheShipAndBringWhatTheyShow) {
    constexpr int kHeroesPack = 1021;
    Start();
    int before = 0;
    for (const int ship : {3, 25}) {
        GiveShipLevel(ship);
        Restart();
        const auto held = [] { return Model<BagModel>()->GetBagInfoForId(ItemId::HeroExp10K)->count; };
        const int old = held();
        EXPECT_EQ(Buy(kHeroesPack), 0);
        Settle();
        const int bought = held() - old;
        EXPECT_GT(bought, 2 * before);
        before = bought;
        OpenShop("Packs");
        Find("loopScrollRectGift")->GetComponent<LoopScrollRect>()->RefillCellsFromEnd();
        WaitFor(std::to_string(bought));
    }
}

TEST_F(ShopTest, TheDaysOffersReturnAtMidnight) {
    Start();
    EXPECT_TRUE(Model<ShopModel>()->IsShowRedPoint());
    OpenShop("Today");
    Tap("Free");
    Tap(Input::Current().PointerPosition());
    WaitUntil(&UIManager::IsShowingRewards, "what the gift holds");
    Wait(1);
    EXPECT_EQ(TopWindow(), UIName::UI_Shop) << "the second half of a double tap buys nothing";
    EXPECT_FALSE(Model<ShopModel>()->IsShowRedPoint());
    EXPECT_FALSE(Model<ShopModel>()->FirstRechargeInfo()->recharged) << "what is free is no purchase";
    Tap("$0.99");
    Confirm();
    EXPECT_THAT(TextOf("dailyRemainText"), testing::StartsWith("New gifts in 14:5"));
    RefuseNext(RouteName::RechargeGiftListC2S, 1001);  // as if the server's day began a moment later
    PassUntilHour(1);
    EXPECT_TRUE(Model<ShopModel>()->IsShowRedPoint());
    EXPECT_TRUE(Sees("Free")) << "the open shop shows them, too";
}

TEST_F(ShopTest, EachSeasonAndEachDayOfAWeekHasAPackOfItsOwn) {
    constexpr int kOfFirstDay = 1032, kOfFirstSeason = 1061;
    const auto isListed = [](int offer) { return Model<ShopModel>()->GetShopGiftDic().Contains(offer); };
    Start();
    EXPECT_FALSE(isListed(kOfFirstSeason));
    EXPECT_GT(Buy(kOfFirstSeason), 0) << "nobody can have ordered it yet";
    Pass(8 * 24 * 3600);
    EXPECT_TRUE(isListed(kOfFirstSeason));
    OpenShop("Packs");
    WaitFor("Ember pack: next season's plating, 28 days");
    TakePicture("season-pack");
    Tap("points/Today");
    WaitFor("Today's pack: building");
    TakePicture("day-pack");
    EXPECT_FALSE(Sees("Today's pack"));
    EXPECT_EQ(Buy(kOfFirstDay), 0) << "an order that was given in time may come late";
}

TEST_F(ShopTest, ThePackOfASeasonIsHiddenWhileTheTitanCanWearItsPlating) {
    constexpr int kFirstSeason = 7 * 24 * 3600, kOfFirstSeason = 1061, kAuroraOnLoan = 5009056, kAurora = 6;
    const auto isListed = [&] {
        const auto packs = Ask<Msg::RechargeGiftListS2C>(RouteName::RechargeGiftListC2S,
                                                         Msg::RechargeGiftListC2S{.ShopType = OfferList::Gifts});
        return std::ranges::count(packs.List, kOfFirstSeason, &Msg::RechargeGiftInfo::Id) > 0;
    };
    Start();
    Pass(kFirstSeason);
    EXPECT_TRUE(isListed());
    EXPECT_EQ(Buy(kOfFirstSeason), 0);
    EXPECT_FALSE(isListed());
    Change([](server::Player& player) {
        server::Bag(player).Take(kAuroraOnLoan, 1);
        player.Get<Msg::TitanInfo>().skins.Set(kAurora, static_cast<int>(player.Now()) + 60);
    });
    EXPECT_FALSE(isListed());
    Pass(60);
    EXPECT_TRUE(isListed());
}

TEST_F(ShopTest, ThePlayersOffersAndTheTablesAreThereFromTheLogin) {
    Start();
    const auto shop = Model<ShopModel>();
    EXPECT_TRUE(shop->GetShopGiftDic().Contains(1011));
    EXPECT_EQ(shop->GetGiftShopForPayShopType(1).front()->GetID(), 1011);
    EXPECT_TRUE(shop->GetGiftShopForPayShopType(99).empty());
    EXPECT_EQ(shop->GetWeekList().size(), shop->WeekCards.size());
}

TEST_F(ShopTest, ItemsAreBoughtByTheDozen) {
    GiveRiches();
    Start();
    const int64_t before = Diamonds();
    OpenShop("Items");
    Tap("loopScrollRectHot/buy");
    Type("itemSelectCount", "12\n");
    Tap("buyAll");
    Confirm("costGroup");
    const auto order = Sent<Msg::BuyItem>(RouteName::BuyItem).at(0);
    EXPECT_EQ(Diamonds(), before - 12 * ShopManager::Instance()->GetDataByID(order->id)->GetDiscountPrice());
    Change([&](server::Player& player) { EXPECT_GE(server::Bag(player).Count(order->id), 12); });
    EXPECT_EQ(TopWindow(), UIName::UI_Shop);
}

TEST_F(ShopTest, APurchaseWhoseWindowHasClosedBeforeTheAnswerIsStillAnnounced) {
    GiveRiches();
    Start();
    OpenShop("Items");
    Tap("loopScrollRectHot/buy");
    Type("itemSelectCount", "12\n");
    Tap("buyAll");
    DelayServer(1);
    Tap("costGroup");
    WaitForWindow(UIName::UI_BatchBuy_win);
    Back();
    EXPECT_EQ(TopWindow(), UIName::UI_Shop);
    WaitUntil([&] { return Describe().find("Bought: 12") != std::string::npos; }, "the notice");
}

TEST_F(ShopTest, WithoutDiamondsThePlayerIsLedToThem) {
    GiveRiches(0, 0);
    Start();
    OpenShop("Items");
    Tap("loopScrollRectHot/buy");
    Tap("buyAll");
    Confirm();
    WaitFor("$0.99");
    EXPECT_EQ(CountSent(RouteName::BuyItem), 0);
}

TEST_F(ShopTest, CardsAndThanksPayOnceForEachTimeThatTheyAreDue) {
    Start();
    const auto timesPaid = [&](std::string_view route, const auto& claim) {
        return (Ask(route, claim).errorCode == 0) + (Ask(route, claim).errorCode == 0);
    };
    const auto cards = [&] {
        return std::pair(timesPaid(RouteName::GetMonthCard, Msg::GetMonthCardGift{}),
                         timesPaid(RouteName::GetWeekCardGift, Msg::GetWeekCardGift{.id = 2}));
    };
    EXPECT_EQ(cards(), std::pair(0, 0));
    EXPECT_EQ(timesPaid(RouteName::GetFirstRecharge, Msg::GetFirstRecharge{}), 0);
    ASSERT_EQ(Buy(1102), 0);
    ASSERT_EQ(Buy(1122), 0);
    EXPECT_EQ(Model<ShopModel>()->WeekCards.at(0)->id, 2) << "what waits comes first";
    EXPECT_EQ(cards(), std::pair(1, 1));
    EXPECT_EQ(timesPaid(RouteName::GetFirstRecharge, Msg::GetFirstRecharge{}), 1);
    EXPECT_EQ(timesPaid(RouteName::CumulativeRechargeReward, Msg::CumulativeRechargeReward{}), 1);
    Pass(7 * 24 * 3600);
    EXPECT_EQ(cards(), std::pair(1, 0)) << "the week is over";
}

TEST_F(ShopTest, ATotalOfAnEarlierVersionIsForgottenUnlessItIsReached) {
    constexpr int kOldTotal = 50;
    const auto nextTotalWith = [this](int spent) {
        Change([=](server::Player& player) {
            auto& purchases = player.Get<Msg::CumulativeRechargeInfo>();
            purchases.needCount = kOldTotal;
            purchases.curRechargeCount = spent;
        });
        Restart();
        return Model<ShopModel>()->CumulativeInfo()->needCount;
    };
    Start();
    EXPECT_EQ(nextTotalWith(kOldTotal - 1), kNoTier);
    EXPECT_EQ(nextTotalWith(kOldTotal), kOldTotal);
}

TEST_F(ShopTest, AnOrderThatIsConfirmedTwiceOrLosesItsAnswerIsDeliveredOnce) {
    Start();
    const int64_t before = Diamonds();
    OpenShop("Packs");
    Tap("$4.99");  // it has no limit
    const Vector2 confirm(Find("normalGroup")->Position());
    Wait(0.5);
    DelayServer(1);
    Tap(confirm);
    Tap(confirm);
    CutConnection();
    DelayServer(0);
    WaitUntilOnline();
    Wait(3);
    EXPECT_EQ(Diamonds(), before + kInPack);
}

// The server stops before the confirmed order arrives, and the game ends, too. Or the restarted server no longer
// knows the login.
TEST_F(ShopTest, AConfirmedOrderSurvivesTheEndOfTheGameAndOfTheLogin) {
    Start();
    const int64_t before = Diamonds();
    const auto orderInVain = [this] {
        OpenShop("Packs");
        Tap("$4.99");
        Wait(0.5);
        Server().faults.drop = 1;
        Tap("normalGroup");
        Wait(0.5);
    };
    orderInVain();
    StopServer();
    Quit();
    StartServer();
    Launch();
    WaitFor(Word("Store.Delivered"));
    EXPECT_EQ(Diamonds(), before + kInPack);
    BackToMainScreen();

    ExpectError("error code==406");
    orderInVain();
    StopServer();
    StartServer();
    Server().loginRefusal = 406;
    WaitUntil([] { return AppState::GetGameMode() == GameMode::StartLoading; }, "the new login");
    Server().loginRefusal = 0;
    ReachCity();
    Wait(2);
    EXPECT_EQ(Diamonds(), before + 2 * kInPack);
    Restart();
    EXPECT_EQ(Diamonds(), before + 2 * kInPack);
}

TEST_F(ShopTest, AnOrderThatIsGivenUpIsDeliveredAtTheNextLogin) {
    AllowError("network is error");
    AllowError("error code");
    Start();
    const int64_t before = Diamonds();
    OpenShop("Packs");
    Tap("$4.99");
    Wait(0.5);
    Server().refuseForTest = [this](std::string_view route, std::string_view) {
        if (route == kLocalPurchaseRoute) Server().CutAll();
        return route == kLocalPurchaseRoute ? 1 : 0;
    };
    Confirm();
    for (int second = 0; second < 60; ++second) Wait(1);
    Server().refuseForTest = {};
    Restart();
    Wait(3);
    EXPECT_EQ(Diamonds(), before + kInPack);
}

TEST_F(ShopTest, AShopThatWasOpenedWithoutALineFillsWhenThereIsOne) {
    Start();
    for (const char* tab : {"Packs", "Items"}) {
        StopServer();
        Wait(0.5);
        OpenShop(tab);
        StartServer();
        WaitFor("buy");
        BackToMainScreen();
    }
}

TEST_F(ShopTest, OrdersThatCannotBeReadStopNothing) {
    ExpectError("the open orders");
    Start();
    PlayerPreferenceData::SaveStringToPref("OpenOrders", "{\"46116");
    Restart();
    const int64_t before = Diamonds();
    OpenShop("Packs");
    Tap("$4.99");
    Wait(0.5);
    Confirm();
    EXPECT_EQ(Diamonds(), before + kInPack);
}

TEST_F(ShopTest, AQuickPurchaseLeadsStraightToTheAmount) {
    GiveRiches();
    Start();
    ShopModel::QuickBuyHot(ItemId::SpeedUp5M, 7);
    Tap("buyAll");
    Confirm("costGroup");
    EXPECT_EQ(*Sent<Msg::BuyItem>(RouteName::BuyItem).at(0), (Msg::BuyItem{.id = ItemId::SpeedUp5M, .count = 7}));
    EXPECT_FALSE(Sees("loopScrollRectHot/buy")) << "until the player chooses a shelf";
}

TEST_F(ShopTest, OnWeekendsTheOperatorHasAnOfferOfHisOwn) {
    Start();
    const auto isOffered = [] {
        const auto offer = Model<ShopModel>()->GetCityShowGiftInfo();
        return offer && offer->IsGmtGift;
    };
    EXPECT_FALSE(isOffered());
    Pass(2 * 24 * 3600);
    EXPECT_TRUE(isOffered());
    const int64_t before = Diamonds();
    OpenShop("Packs");
    Tap("$2.99");
    Wait(0.5);
    EXPECT_THAT(Describe(), testing::HasSubstr("Get \"Weekend pack: "));
    const std::string first = Model<ShopModel>()->GetCityShowGiftInfo()->Name;
    Confirm();
    EXPECT_EQ(Diamonds(), before + 150);
    EXPECT_FALSE(Sees(first)) << "until tomorrow";
    Pass(2 * 24 * 3600);
    EXPECT_FALSE(isOffered());
    EXPECT_EQ(Buy(1023), 0) << "an order that was given in time can arrive later";
    Pass(5 * 24 * 3600);
    ASSERT_TRUE(isOffered());
    EXPECT_NE(Model<ShopModel>()->GetCityShowGiftInfo()->Name, first) << "another one each week";
}

TEST_F(ShopTest, PacksAreSoldOnlyAFewTimesAMonth) {
    constexpr int kHeroesPack = 1021;
    Start();
    EXPECT_EQ(Buy(kHeroesPack), 0);
    OpenShop("Packs");
    EXPECT_TRUE(Sees("2 left this month"));
    EXPECT_EQ(Buy(kHeroesPack), 0);
    EXPECT_EQ(Buy(kHeroesPack), 0);
    EXPECT_GT(Buy(kHeroesPack), 0);
    Pass(31 * 24 * 3600);
    EXPECT_EQ(Buy(kHeroesPack), 0);
}

TEST_F(ShopTest, SomeItemsAreSoldOnlyAFewTimesADay) {
    GiveRiches();
    Start();
    const auto buy = [&](int count) {
        return Ask(RouteName::BuyItem, Msg::BuyItem{.id = ItemId::Shield3D, .count = count}).errorCode == 0;
    };
    EXPECT_FALSE(buy(3));
    EXPECT_TRUE(buy(2));
    EXPECT_FALSE(buy(1));
    OpenShop("Items");
    Tap("War");
    WaitFor(Word("UI.Purchase", {"0/2"}));
    PassUntilHour(0);
    WaitFor(Word("UI.Purchase", {"2/2"}));
    PassUntilHour(1);
    EXPECT_TRUE(buy(1));
}

TEST_F(ShopTest, ThePlayerChoosesNoMoreThanIsLeftForTodayAndTheShelfCountsIt) {
    GiveRiches();
    Start();
    OpenShop("Items");
    Tap("War");
    WaitFor(Word("UI.Purchase", {"2/2"}));
    const auto good = Find(Word("UI.Purchase", {"2/2"}))->Parent();
    Wait(0.5);  // so soon, a tap on a list that has become shorter is taken for the second half of a double tap
    Tap(Vector2(OvrenUtils::GetCenterPosition(*good->FindInside("buy")->Rect())));
    for (int more = 0; more < 3; ++more) Tap("+");  // the count can't exceed the rest
    Tap("buyAll");
    Confirm("costGroup");
    WaitFor(Word("UI.Purchase", {"0/2"}));
}

TEST_F(ShopTest, NothingIsSoldThatThePlayerNoLongerNeeds) {
    GiveRiches();
    Start();
    const auto isSold = [&](int item) {
        const auto shelf = Ask<Msg::ShopList>(RouteName::GetShopList, Msg::GetShopList{}).Items;
        const bool isListed = std::ranges::count(shelf, item, &Msg::ShopItem::Id) > 0;
        EXPECT_EQ(Ask(RouteName::BuyItem, Msg::BuyItem{.id = item, .count = 1}).errorCode == 0, isListed) << item;
        return isListed;
    };
    for (const int item : {ItemId::SecondBuilder, ItemId::VipPoints2K}) {
        Change([](server::Player& player) { player.Get<Msg::VipInfo>().vipLv = 1; });
        EXPECT_TRUE(isSold(item));
        Change([](server::Player& player) { player.Get<Msg::VipInfo>().vipLv = 13; });
        EXPECT_FALSE(isSold(item));
    }
}

TEST_F(ShopTest, PacksWithFuelAreGoneOnceTheTitanHasTheHighestLevel) {
    constexpr int kTitansPack = 1022, kRelics = 1024;
    const auto isListed = [](int offer) { return Model<ShopModel>()->GetShopGiftDic().Contains(offer); };
    Start();
    EXPECT_TRUE(isListed(kTitansPack));
    EXPECT_FALSE(isListed(kRelics)) << "its items are for larger ships";
    GiveShipLevel(28);
    Change([](server::Player& player) {
        player.Get<Msg::TitanInfo>().level = std::prev(TitanLevelUpManager::Instance()->GetAllDataDict().end())->first;
    });
    Restart();
    EXPECT_FALSE(isListed(kTitansPack));
    EXPECT_TRUE(isListed(kRelics));
    EXPECT_EQ(Buy(kTitansPack), 0) << "an order that was given in time can arrive later";
}

// Other servers list what ours does not, such as items that are sold for a time.
TEST_F(ShopTest, AnItemsCellKeepsNothingOfItsLastLimit) {
    Start();
    OpenShop("Items");
    const auto cell = Find("loopScrollRectHot")->GetComponentInChildren<HotShopCell>();
    const auto shown = [&](Msg::ShopItem good, double seconds = 0) {
        good.Id = ShopModel::GetCommodityID().front();
        cell->ChangeData(
            0, MakeRef<HotShopItem>(HotShopItem{MakeRef<Msg::ShopItem>(good), Countdown::In(good.LeftSeconds)}));
        Wait(seconds);
        return cell->Owner().FindInside("Restrict")->GetComponent<Text>()->GetText();
    };
    EXPECT_EQ(shown({.LimitLeft = 2, .LimitMax = 5}), Word("UI.Purchase", {"2/5"}));
    EXPECT_EQ(shown({.LimitMax = 5, .LeftSeconds = 90}, 2.5), OvrenUtils::GetTimeString(88, -100));
    EXPECT_EQ(shown({}, 2), "");
}

TEST_F(ShopTest, AnOperatorsOfferIsDrawnFromItsRecordAndRunsOut) {
    Start();
    OpenShop("Packs");
    const auto line = [](int item, int count, int index) {
        return MakeRef<Msg::GiftItem>(Msg::GiftItem{item, count, index});
    };
    const auto offer = MakeRef<Msg::RechargeGiftInfo>(
        Msg::RechargeGiftInfo{.Name = "Spring",
                              .BaseMoney = 100,
                              .ExtraMoney = 20,
                              .Items = {line(ItemId::Ticket, 77, 2), line(ItemId::SpeedUp5M, 66, 1)}});
    const auto cell = Find("loopScrollRectGift")->GetComponentInChildren<ShopGiftCell>();
    const GetGiftData gift{.clientGift = RechargeGiftManager::Instance()->GetDataByID(1012),
                           .ends = Countdown::In(3),
                           .serverGift = offer};
    cell->ChangeData(0, MakeRef<GetGiftData>(gift));
    Wait(0.2);
    EXPECT_TRUE(Sees("Spring") && Sees("100+20") && Sees(Word("UI.FlashSales", {"00:00:03"})));
    EXPECT_LT(Find("66")->Position().x - Find("66")->Position().y, Find("77")->Position().x - Find("77")->Position().y);
    const auto timeLeft = cell->Owner().FindInside("Limit")->GetComponent<Text>();
    WaitUntil([&] { return timeLeft->GetText() == ""; }, "the offer to run out");  // then the list is asked for anew
}

TEST_F(ShopTest, TheMainScreensOfferIsTheOperatorsOrEndsFirst) {
    Start();
    using Offer = Msg::RechargeGiftInfo;
    const auto ours = [](int id, int seconds) { return MakeRef<Offer>(Offer{.Id = id, .LeftSec = seconds}); };
    const auto operators = [](int id, int level) {
        return MakeRef<Offer>(Offer{.Id = id, .LeftSec = 900, .IsGmtGift = true, .giftLevel = level});
    };
    const std::pair<std::vector<Ref<Offer>>, int> cases[] = {
        {{ours(1, 500), operators(2, 1), ours(3, 100), operators(4, 5)}, 2},
        {{operators(1, 2), operators(2, 2), operators(3, 1)}, 1},
        {{ours(1, 300), ours(2, 100), ours(3, 100), ours(1, 50)}, 2},
        {{ours(1, 0)}, 0}};
    for (const auto& [offers, chosen] : cases) {
        Push(Msg::RechargeGiftListS2C{.ShopType = OfferList::Gifts, .List = offers});
        const auto shown = Model<ShopModel>()->GetCityShowGiftInfo();
        EXPECT_EQ(shown ? shown->Id : 0, chosen);
    }
}
