/*
 * Plays the use and sale of items, the running time of buffs and the daily VIP gift against a
 * server, then checks what the client's models make of it. A test changes the player on the
 * server, lets that settle, sends a request and reads the error code, where 0 means that the
 * server has agreed. Pass moves the time on in seconds, so that buffs and offers can run out
 * within a test. The two models held by the fixture are shared by its helpers and tests.
 */
#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/EffectModel.h"
#include "city/screen/ResourceModel.h"
#include "events/shop/VipModel.h"
#include "protocol/RouteName.h"
#include "rules/BuffId.h"
#include "rules/ItemId.h"
#include "server/city/Bag.h"
#include "tests/support/Belongings.h"
#include "tests/support/GameTest.h"
#include "ui/text/LocalizationMgr.h"

namespace {

// The id under which the buff from ItemId::EnergyUp is listed. Buffs and items are numbered
// separately, so the item's id cannot be used to look it up.
constexpr int kEnergyBuff = 9;
constexpr int kDay = 24 * 3600;

// The player's items and their effects, played against the server.
class BagTest : public GameTest {
protected:
    BagTest() {
        // The game already runs when a test body begins, so what a test gives the player reaches a
        // client that is in play.
        Start();
        bag = Model<BagModel>();
        buffs = Model<BuffModel>();
    }
    // Settling at the end matters, because the tests read the client's models right after this
    // call.
    void Give(int item, int count) {
        Change([&](server::Player& player) { server::Bag(player).Give(item, count); });
        Settle();
    }
    // Uses one item and returns the error code. With isBuy the item is paid for with money instead
    // of being taken from the bag.
    int UseBuff(int item, bool isBuy = false) {
        return Ask<Msg::Result>(RouteName::UseBuffItem, Msg::UseBuffItem{.itemId = item, .count = 1, .isBuy = isBuy})
            .errorCode;
    }
    int Sell(int item, int count) {
        return Ask<Msg::DropItems>(RouteName::SellItem, Msg::SellItem{.id = item, .count = count}).ErrorCode;
    }

    Ref<BagModel> bag;
    Ref<BuffModel> buffs;
};

TEST_F(BagTest, ABuffHelpsForItsTimeAndASecondOneProlongsIt) {
    const auto effects = Model<EffectModel>();
    EXPECT_GT(UseBuff(ItemId::EnergyUp), 0) << "the player has none";
    Give(ItemId::EnergyUp, 2);
    EXPECT_EQ(UseBuff(ItemId::EnergyUp), 0);
    EXPECT_EQ(Held(ItemId::EnergyUp), 1);
    EXPECT_EQ(effects->Get(EffectModel::EnergyEffect), 2500);
    EXPECT_EQ(UseBuff(ItemId::EnergyUp), 0);
    EXPECT_EQ(effects->Get(EffectModel::EnergyEffect), 2500) << "twice as long, not twice as strong";
    // Two items of one day each make two days. A minute before that the buff must still run, and
    // the next 120 seconds lead to a minute after it.
    Pass(2 * kDay - 60);
    EXPECT_TRUE(buffs->IsBuffExist(kEnergyBuff));
    Pass(120);
    EXPECT_FALSE(buffs->IsBuffExist(kEnergyBuff));
    EXPECT_EQ(effects->Get(EffectModel::EnergyEffect), 0);
}

TEST_F(BagTest, WhatWorksNowIsListedWithTheLatestFirst) {
    ASSERT_EQ(buffs->GetAllOpenBuff().size(), 1) << "new cities are left in peace";
    // Gives the two buffs different starting times, so that their order in the list is certain.
    Pass(10);
    Give(ItemId::EnergyUp, 1);
    UseBuff(ItemId::EnergyUp);
    const auto running = buffs->GetAllOpenBuff();
    ASSERT_EQ(running.size(), 2);
    EXPECT_EQ(running[0]->BuffId, kEnergyBuff);
    EXPECT_EQ(running[1]->BuffId, BuffId::BeginnersPeace);
    Change([](server::Player& player) {
        const auto now = static_cast<int32_t>(player.Now());
        // The numbers after the id are the beginning and the end. An end equal to the present time
        // counts as over.
        player.Get<Msg::BuffList>().buffList = {MakeRef<Msg::Buff>(Msg::Buff{kEnergyBuff, now + 60, now + 90}),
                                                MakeRef<Msg::Buff>(Msg::Buff{BuffId::BeginnersPeace, now - 60, now})};
    });
    Settle();
    EXPECT_TRUE(buffs->GetAllOpenBuff().empty()) << "one is still to come, the other has just ended";
}

TEST_F(BagTest, ABuffCanBeBoughtButNothingElseInItsPlace) {
    Change([](server::Player& player) { player.Get<Msg::ResourceInfo>().money = 200; });
    EXPECT_GT(UseBuff(ItemId::Supplies, /*isBuy=*/true), 0);
    // This takes all of the 200, so the third order fails for want of money. The refused one
    // before it has cost nothing.
    EXPECT_EQ(UseBuff(ItemId::Shield8H, /*isBuy=*/true), 0);
    EXPECT_EQ(Model<ResourceModel>()->GameMoney, 0);
    EXPECT_GT(UseBuff(ItemId::Shield8H, /*isBuy=*/true), 0);
}

TEST_F(BagTest, ThingsAreSoldOnlyWhenTheyAreOfNoUseOrWhileAnOfferLasts) {
    Give(ItemId::VipPoints500, 5);
    EXPECT_FALSE(bag->CheckGdsRecovery(ItemId::VipPoints500));
    EXPECT_GT(Sell(ItemId::VipPoints500, 1), 0);

    Change([](server::Player& player) {
        const auto now = static_cast<int32_t>(player.Now());
        // The first offer ended a second ago at a price of 5 and the second lasts another minute
        // at 7. A price of 7 shows that the one that has ended is passed over.
        player.Get<Msg::ItemSellingList>().items = {
            MakeRef<Msg::ItemSellingInfo>(Msg::ItemSellingInfo{ItemId::VipPoints500, now - 1, 1, 5}),
            MakeRef<Msg::ItemSellingInfo>(Msg::ItemSellingInfo{ItemId::VipPoints500, now + 60, 1, 7})};
    });
    Settle();
    ASSERT_TRUE(bag->CheckGMTRecovery(ItemId::VipPoints500));
    EXPECT_EQ(bag->GetGMTRecoveryPrice(ItemId::VipPoints500), 7);
    const int64_t before = Metal();
    EXPECT_EQ(Sell(ItemId::VipPoints500, 2), 0);
    EXPECT_EQ(Metal(), before + 14);
    Pass(61);
    EXPECT_FALSE(bag->CheckGMTRecovery(ItemId::VipPoints500));
    EXPECT_GT(Sell(ItemId::VipPoints500, 1), 0);

    Change([](server::Player& player) { player.Get<Msg::VipInfo>().vipLv = 13; });
    Settle();
    EXPECT_TRUE(bag->CheckGdsRecovery(ItemId::VipPoints500))
        << "there is no higher level that the points could lead to";
    // Five were given and two sold, and the refused sales took none.
    EXPECT_GT(Sell(ItemId::VipPoints500, 4), 0) << "the player has three";
    EXPECT_EQ(Sell(ItemId::VipPoints500, 3), 0);
}

TEST_F(BagTest, LeftoversAreBoughtForSomeDaysInEachWeek) {
    Give(ItemId::MoveBeginner, 2);
    // Counted from the start, sales are refused on day 0, accepted on day 3, refused on day 5 and
    // accepted again on day 10, which is a week after day 3. The extra minute leads past the
    // moment of opening.
    for (const int daysBefore : {3, 5}) {
        EXPECT_GT(Sell(ItemId::MoveBeginner, 1), 0);
        Pass(daysBefore * kDay + 60);
        const int money = Model<ResourceModel>()->GameMoney;
        EXPECT_EQ(bag->GetGMTRecoveryTypeName(ItemId::MoveBeginner), Word("Item.crystals"));
        EXPECT_EQ(Sell(ItemId::MoveBeginner, 1), 0);
        EXPECT_EQ(Model<ResourceModel>()->GameMoney, money + bag->GetGMTRecoveryPrice(ItemId::MoveBeginner));
        Give(ItemId::MoveBeginner, 1);
        Pass(2 * kDay);
    }
}

TEST_F(BagTest, AVipLevelBringsItsGiftOnceADay) {
    const auto take = [&] {
        return Ask<Msg::Result>(RouteName::GetVipDailyReward, Msg::GetVipDailyReward{}).errorCode;
    };
    EXPECT_TRUE(Model<VipModel>()->IsGiftWaiting());
    EXPECT_EQ(take(), 0);
    EXPECT_GT(take(), 0);
    EXPECT_FALSE(Model<VipModel>()->IsGiftWaiting());
    Pass(kDay);
    EXPECT_EQ(take(), 0);
}

}  // namespace
