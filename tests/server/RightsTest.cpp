#include "gds/BuildingLevel.h"
#include "gds/HeroNew.h"
#include "gds/LeagueShop.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "rules/BuildType.h"
#include "rules/BuildingRules.h"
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
    static constexpr int kMine = 101, kMineLevels = 2100, kRich = 1'000'000'000, kLentSkin = ItemId::EmberSkin + 1;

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
    const auto use = [this](int item, int quickUseId) {
        return [=, this] {
            Give(item);
            Msg::QuickUseItems request{.quickUseId = quickUseId, .targetId = "0"};
            request.items.Set(item, 1);
            EXPECT_EQ(Do(RouteName::QuickUseItem, request), "");
        };
    };
    With([](Player& player) { player.Get<Msg::TitanInfo>().level = 1; });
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
        {"titan's skin", use(kLentSkin, 203), [&] { return Of<Msg::TitanInfo>(uid).skins[3] - now(); }},
        {"second crew", use(ItemId::SecondBuilder, 15),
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

TEST_F(RightsTest, StoppedWorkReturnsHalfOfItsPrice) {
    constexpr int kLaboratory = 4, kSmelting = 101;
    GiveMine(1);
    With([](Player& player) {
        server::City(player).Open({kLaboratory});
        server::City(player).SetLevelId(kLaboratory, BuildingRules::LevelId(BuildType::Library, 3));
    });
    const auto expectHalf = [this](const auto& begin, const auto& stop) {
        const int64_t before = Metal(uid);
        EXPECT_EQ(begin(), "");
        const int64_t paid = before - Metal(uid);
        EXPECT_GT(paid, 0);
        EXPECT_EQ(stop(), "");
        EXPECT_NEAR(static_cast<double>(before - Metal(uid)), static_cast<double>(paid) / 2, 2);
    };
    expectHalf([&] { return Do(RouteName::UpgradeBuilding, Msg::UpgradeBuilding{.blockId = kMine}); },
               [&] { return Do(RouteName::CancelUpgradeBuilding, Msg::CancelUpgradeBuilding{kMine}); });
    expectHalf([&] { return Do(RouteName::Research, Msg::Research{.techId = kSmelting}); },
               [&] { return Do(RouteName::CancelResearch, Msg::CancelResearch{}); });
}

TEST_F(RightsTest, FinishingWorkWithSoldiersCostsOnlyTheTimeThatIsLeft) {
    static constexpr int kBarracks = 20, kHospital = 21, kSoldier = 10101;
    GiveMine(1);
    With([](Player& player) {
        server::City(player).Open({kBarracks, kHospital});
        server::City(player).SetLevelId(kBarracks, BuildingRules::LevelId(BuildType::Assault, 9));
        server::City(player).SetLevelId(kHospital, BuildingRules::LevelId(BuildType::Hospital, 9));
        player.Get<Msg::SoldierList>().WoundedSoldiers = {{kSoldier, 5000}};
    });
    const auto expectPrice = [this](int seconds, std::string_view route, const auto& finish) {
        With([](Player& player) { player.Get<Msg::ResourceInfo>().money = kRich; });
        Leap(seconds / 2);
        EXPECT_EQ(Do(route, finish), "");
        EXPECT_NEAR(kRich - Of<Msg::ResourceInfo>(uid).money, PriceOfTime(seconds - seconds / 2), 1) << route;
    };
    const Msg::TrainTroops order{.blockId = kBarracks, .troopId = kSoldier, .count = 100};
    expectPrice(Ask<Msg::TrainTroopsResult>(RouteName::TrainTroops, order).time, RouteName::InstantTraining,
                Msg::InstantTraining{.blockId = kBarracks});
    EXPECT_EQ(Do(RouteName::InjuredSoldiers, Msg::InjuredSoldiers{.soldiers = {{kSoldier, 5000}}}), "");
    expectPrice(Of<Msg::InjuredSoldierInfo>(uid).NeedTime, RouteName::InstantInjuredSoldiers,
                Msg::InstantInjuredSoldiers{});
}

TEST_F(RightsTest, AMineLosesNothingWhenEffectsChangeEverySecond) {
    constexpr int kTenMinutes = 600;
    GiveMine(1);
    const auto produce = [this](int times) {
        return With([=](Player& player) {
            for (int time = 0; time < times; ++time) {
                Clock::Advance(kTenMinutes / times);
                server::City(player).ChangeEffects([] {});
            }
            const auto& mines = player.Get<Msg::ResourceBuildingInfoList>().infos;
            return (*std::ranges::find(mines, kMine, [](const auto& mine) { return mine->blockid; }))->count;
        });
    };
    const auto first = static_cast<double>(produce(1));
    EXPECT_GT(first, 10);
    EXPECT_NEAR(static_cast<double>(produce(kTenMinutes)), 2 * first, 2);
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

TEST_F(RightsTest, OnlyOfficersDecideForTheAlliance) {
    LookInPeace();
    const int64_t ally = Ally(10);
    const auto goods = LeagueShopManager::Instance()->GetAllDataDict().begin()->first;
    const auto tech = LeagueTechManager::Instance()->GetAllDataDict().begin()->first;
    With([](Player& player) {
        player.Get<server::Membership>().position = 0;
        server::Alliance::Of(player).Get().funds = kRich;
    });
    const std::string answers[] = {
        Do(RouteName::AddItemToAllianceShop, Msg::AddItemToAllianceShop{.id = goods, .count = 1}),
        Do(RouteName::RecommendAllianceTech, Msg::RecommendAllianceTech{.techId = tech}),
        Do(RouteName::SetAlliancePosition, Msg::SetAlliancePosition{.uid = ally, .position = 1}),
        Do(RouteName::KickOutAlliance, Msg::KickOutAlliance{.uid = ally}),
        Do(RouteName::SetOpen, Msg::SetOpen{.open = true}),
        Do(RouteName::SetOutResource, Msg::SetOutResource{}),
    };
    EXPECT_EQ(std::ranges::count(answers, "ErrorCode_NoRight"), std::ssize(answers)) << testing::PrintToString(answers);
}

TEST_F(RightsTest, GoodsForAnAllyWhoHasLeftComeBack) {
    LookInPeace();
    const int64_t ally = Ally(10), before = Metal(uid);
    ASSERT_EQ(Send(MarchType::Transport, Home(ally), 0, {0, 1000, 0, 0, 0}), "");
    With(ally, [](Player& player) { server::Alliance::Of(player).Part(player.uid); });
    FinishMarch();
    EXPECT_EQ(Metal(uid), before);
}

TEST_F(RightsTest, APlayerWhoLeavesAnAllianceLosesTheEffectsOfItsTechnologies) {
    LookInPeace();
    Ally(10);
    const auto row = LeagueTechManager::Instance()->GetAllDataDict().begin()->second;
    const auto effect = [&] {
        return With([&](Player& player) { return server::City(player).Effect(row->GetEffectId()); });
    };
    const int before = effect();
    With([&](Player& player) {
        server::City(player).ChangeEffects([&] {
            player.world.Get<Msg::AllianceTecInfo>(server::AllianceIdOf(player.world, player.uid))
                .tech.Set(row->GetID(), MakeRef<Msg::AllianceTech>(Msg::AllianceTech{.id = row->GetID(), .level = 1}));
        });
    });
    EXPECT_GT(effect(), before);
    With([](Player& player) { server::Alliance::Of(player).Part(player.uid); });
    EXPECT_EQ(effect(), before);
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
    const auto mails = Of<Msg::MailList>(uid).Mails;
    const auto gift = std::ranges::find(mails, int{SystemMailId::GiftCode}, &Msg::Mail::ContentStrId);
    ASSERT_NE(gift, mails.end());
    const int before = Of<Msg::ResourceInfo>(uid).money;
    EXPECT_EQ(Do(RouteName::RecvItem, Msg::RecvItem{.id = {"a mail that had to go", (*gift)->Id}}), "");
    EXPECT_EQ(Of<Msg::ResourceInfo>(uid).money, before + 70);
}

TEST_F(RightsTest, AHeroWhoComesAgainBringsAllShards) {
    constexpr int kMaren = 20001;
    With([](Player& player) { server::Heroes(player).JoinOrAddShards(kMaren); });
    const int shard = HeroNewManager::Instance()->GetDataByID(kMaren)->GetHeroFragment();
    EXPECT_EQ(With([=](Player& player) { return server::Bag(player).Count(shard); }),
              ServerConfigManager::Instance()->GetHeroToFragment());
}

}  // namespace
