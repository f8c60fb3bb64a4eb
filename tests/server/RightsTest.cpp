#include "gds/BuildingLevel.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "msg/mail.h"
#include "msg/shop.h"
#include "msg/task.h"
#include "rules/ItemId.h"
#include "rules/Offers.h"
#include "rules/Prices.h"
#include "rules/SystemMailId.h"
#include "server/alliance/Alliance.h"
#include "server/events/Tasks.h"
#include "server/hero/Heroes.h"
#include "server/social/Mail.h"
#include "tests/world/server/RealmTest.h"

namespace {

// Players get all that is theirs, and only buyers get what is for sale.
class RightsTest : public RealmTest {
protected:
    static constexpr int kMine = 101, kMineLevels = 2100, kRich = 1'000'000'000;

    template <class Request>
    std::string Do(std::string_view route, const Request& request) {
        return Refusal(Ask<Msg::Result>(route, request).errorCode);
    }
    void GiveMine(int level) {
        With([=](Player& player) {
            server::City(player).Open({kMine});
            server::City(player).SetLevelId(kMine, kMineLevels + level);
            player.Get<Msg::ResourceInfo>().resources.assign(5, kRich);
        });
    }
};

TEST_F(RightsTest, APurchaseAddsItsTimeToWhatStillRuns) {
    const auto now = [] { return static_cast<int64_t>(Clock::UnixTime()); };
    const auto order = [this](int offer) {
        return [=, this] { EXPECT_EQ(Do(kLocalPurchaseRoute, Msg::BuyItem{.id = offer, .count = 1}), ""); };
    };
    const auto hire = [this] {
        Give(ItemId::SecondBuilder);
        Msg::QuickUseItems use{.quickUseId = 15, .targetId = "0"};
        use.items.Set(ItemId::SecondBuilder, 1);
        EXPECT_EQ(Do(RouteName::QuickUseItem, use), "");
    };
    const struct {
        const char* name;
        std::function<void()> buy;
        std::function<int64_t()> timeLeft;
    } rights[] = {
        {"week card", order(1122),
         [&] {
             const auto cards = Of<Msg::WeekCardList>(uid).weekCard;
             return (*std::ranges::find(cards, 2, [](const auto& card) { return card->id; }))->remainDay;
         }},
        {"subscription", order(1111), [&] { return Of<Msg::SubscribeInfo>(uid).subscribeExpire - now(); }},
        {"second crew", hire,
         [&] {
             const auto jobs = Of<Msg::UpgradeBuildingList>(uid).jobList;
             return (*std::ranges::find_if(jobs, [](const auto& job) { return job->queue_buy_time > 0; }))->expire -
                    now();
         }},
    };
    for (const auto& [name, buy, timeLeft] : rights) {
        buy();
        const int64_t once = timeLeft();
        EXPECT_GT(once, 0) << name;
        buy();
        EXPECT_NEAR(static_cast<double>(timeLeft()), 2.0 * static_cast<double>(once), 2) << name;
    }
}

TEST_F(RightsTest, GiftsForBuyersAreRefusedToOthers) {
    using Kind = Msg::WarPassGetBox::WarPassGetBoxType;
    With([](Player& player) { server::AddPassScore(player, 1000); });
    EXPECT_NE(Do(RouteName::WarPassGetBox, Msg::WarPassGetBox{.Id = 1, .BoxType = Kind::Card}), "");
    Do(RouteName::WarPassGetAllBox, Msg::WarPassGetAllBox{});
    for (const auto& box : Of<Msg::PlayerWarPassInfo>(uid).Box) EXPECT_FALSE(box->CardGot) << box->Id;
    EXPECT_NE(Do(RouteName::GrowthFundGift, Msg::GetGrowthFundGift{.id = 1}), "");
}

TEST_F(RightsTest, AStoppedUpgradeReturnsHalfOfItsPrice) {
    GiveMine(1);
    EXPECT_EQ(Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}), "");
    const int64_t paid = kRich - Metal(uid);
    EXPECT_GT(paid, 0);
    EXPECT_EQ(Do(RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{kMine}), "");
    EXPECT_NEAR(static_cast<double>(kRich - Metal(uid)), static_cast<double>(paid) / 2, 2);
}

TEST_F(RightsTest, OnlyMissingResourcesArePaidForWithCrystals) {
    GiveMine(7);
    const int64_t cost = BuildingLevelManager::Instance()->GetDataByID(kMineLevels + 8)->GetCostRSS().at(2);
    EXPECT_GT(cost, 0);
    With([=](Player& player) {
        player.Get<Msg::ResourceInfo>().resources[2] = cost / 2;
        player.Get<Msg::ResourceInfo>().money = kRich;
    });
    EXPECT_EQ(Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}), "");
    EXPECT_EQ(Of<Msg::ResourceInfo>(uid).money, kRich - PriceOfResource(cost - cost / 2));
}

TEST_F(RightsTest, GoodsForAnAllyWhoHasLeftComeBack) {
    LookInPeace();
    const int64_t ally = Ally(10), before = Metal(uid);
    ASSERT_EQ(Send(MarchType::Transport, Home(ally), 0, {0, 1000, 0, 0, 0}), "");
    With(ally, [](Player& player) { server::Alliance::Of(player).Part(player.uid); });
    FinishMarch();
    EXPECT_EQ(Metal(uid), before);
}

TEST_F(RightsTest, GatheredCrystalsArriveAtHome) {
    LookInPeace();
    With([](Player& player) { server::City(player).SetLevelId(1, 120); });
    const int before = Of<Msg::ResourceInfo>(uid).money;
    ASSERT_EQ(Send(MarchType::Collect, Put(Wilds::Crystals, 1), 500), "");
    for (int hour = 0; hour < 30 && !Marches().empty(); ++hour) Leap(3600);
    EXPECT_GT(Of<Msg::ResourceInfo>(uid).money, before);
}

TEST_F(RightsTest, AFullMailboxKeepsGifts) {
    With([](Player& player) {
        server::SendSystemMail(player, SystemMailId::GiftCode, {}, {{ItemId::Diamonds, 70}});
        for (int news = 0; news < 120; ++news) server::SendSystemMail(player, SystemMailId::TargetGone, {});
    });
    EXPECT_EQ(std::ranges::count(Of<Msg::MailList>(uid).Mails, int{SystemMailId::GiftCode}, &Msg::Mail::ContentStrId),
              1);
}

TEST_F(RightsTest, AHeroWhoComesAgainBringsAllShards) {
    constexpr int kMaren = 20001;
    With([](Player& player) { server::Heroes(player).JoinOrAddShards(kMaren); });
    const int shard = HeroNewManager::Instance()->GetDataByID(kMaren)->GetHeroFragment();
    EXPECT_EQ(With([=](Player& player) { return server::Bag(player).Count(shard); }),
              ServerConfigManager::Instance()->GetHeroToFragment());
}

}  // namespace
