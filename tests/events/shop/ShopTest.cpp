#include "events/shop/ShopModel.h"
#include "gds/Shop.h"
#include "msg/dataModel.h"
#include "rules/Offers.h"
#include "server/city/Bag.h"
#include "tests/support/GameTest.h"

class ShopTest : public GameTest {
protected:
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
    EXPECT_EQ(Diamonds(), before) << "he is asked first";
    Confirm();
    EXPECT_EQ(Diamonds(), before + 120);
    Tap("$0.99");
    Confirm();
    EXPECT_EQ(Diamonds(), before + 180);
}

TEST_F(ShopTest, ALimitedPackIsGoneOnceItIsBought) {
    Start();
    OpenShop("Packs");
    WaitFor("First steps");
    Tap("$0.99");
    Confirm();
    EXPECT_FALSE(Sees("First steps"));
    EXPECT_GT(Buy(1011), 0);
}

TEST_F(ShopTest, TheDaysOffersReturnAtMidnight) {
    Start();
    EXPECT_TRUE(Model<ShopModel>()->IsShowRedPoint());
    OpenShop("Today");
    Tap("Free");
    Wait(1);
    EXPECT_FALSE(Model<ShopModel>()->IsShowRedPoint());
    EXPECT_FALSE(Model<ShopModel>()->FirstRechargeInfo()->recharged) << "what is free is no purchase";
    Tap("$0.99");
    Confirm();
    EXPECT_THAT(TextOf("dailyRemainText"), testing::StartsWith("New gifts in 14:5"));
    PassUntilHour(1);
    EXPECT_TRUE(Model<ShopModel>()->IsShowRedPoint());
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

TEST_F(ShopTest, WithoutDiamondsHeIsLedToThem) {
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
