// Compares in crystals what the game takes for something and what it gives.
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "engine/Engine.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/AllianceSupply.h"
#include "gds/BuffState.h"
#include "gds/CollectPoint.h"
#include "gds/Drop.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroArchaeology.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/LeagueShop.h"
#include "gds/LeagueTech.h"
#include "gds/RechargeGift.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "rules/ActivityType.h"
#include "rules/DropType.h"
#include "rules/EffectId.h"
#include "rules/ItemId.h"
#include "rules/MissionRules.h"
#include "rules/OfficeRules.h"
#include "rules/Prices.h"
#include "rules/Shares.h"
#include "rules/TaskKindId.h"

namespace {

class TradeTest : public testing::Test {
protected:
    using Pairs = std::vector<std::vector<int32_t>>;  // items and counts

    static int PriceOf(int item) {  // 0 if the shop doesn't sell it
        const auto goods = ShopManager::Instance()->GetDataByID(item);
        return goods ? goods->GetDiscountPrice() : 0;
    }
    static double WorthOfDrops(int group) {
        double sum = 0;
        for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
            if (drop->GetDropGroup() == group)
                for (size_t i = 0; i < drop->GetDropIds().size(); ++i)
                    sum += drop->GetDropNums().at(i) * WorthOf(drop->GetDropIds()[i]);
        return sum;
    }
    // Returns the worth of an item in crystals. An item without a price is worth its contents, the crystals that
    // replace it, or its honour at the rate of golden tickets.
    static double WorthOf(int item) {
        if (item == ItemId::Diamonds) return 1;
        if (const int price = PriceOf(item)) return price;
        const auto effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0);
        if (effect[0] == ItemEffectId::Chest) return WorthOfDrops(effect[1]);
        if (effect[0] == ItemEffectId::HeroItem) return 0;  // heroes' equipment can't be bought
        if (effect[0] == ItemEffectId::HeroShard) return WorthOfShard(effect[1]);
        if (effect[0] >= ItemEffectId::Energy && effect[0] <= ItemEffectId::Psychic) return PriceOfResource(effect[1]);
        if (IsSpeedUp(item)) return PriceOfTime(effect[1]);
        if (effect[0] == ItemEffectId::HeroExp) return effect[1] * LowestPrice(effect[0], effect[0]);
        const int honour = HonourFor(item);
        EXPECT_GT(honour, 0) << "nobody knows what " << item << " is worth";
        return 1.0 * honour * PriceOf(ItemId::GoldenTicket) / HonourFor(ItemId::GoldenTicket);
    }
    static double WorthOf(const Pairs& items) {
        double sum = 0;
        for (const auto& item : items) sum += item.at(1) * WorthOf(item.at(0));
        return sum;
    }
    // Returns the worth of a hero's shard, by the hero's quality. The alliance's shop sells shards for the two highest
    // qualities. Each lower quality counts as half of the next.
    static double WorthOfShard(int hero) {
        constexpr int kLowestSold = 4;
        const int quality = HeroNewManager::Instance()->GetDataByID(hero)->GetQuality();
        const auto& forAll = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
        return WorthOf(forAll.at(std::max(quality, kLowestSold) - 1)) / (1 << std::max(0, kLowestSold - quality));
    }
    // Returns what one unit costs in the shop's cheapest item with one of these effects.
    static double LowestPrice(int firstEffect, int lastEffect) {
        double lowest = std::numeric_limits<double>::max();
        for (const auto& [item, goods] : ShopManager::Instance()->GetAllDataDict()) {
            const auto& effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0);
            if (effect[0] >= firstEffect && effect[0] <= lastEffect)
                lowest = std::min(lowest, 1.0 * goods->GetDiscountPrice() / effect[1]);
        }
        return lowest;
    }
    static int HonourFor(int item) {
        for (const auto& [id, goods] : LeagueShopManager::Instance()->GetAllDataDict())
            if (goods->GetItemId() == item) return goods->GetHonor();
        return 0;
    }
    static bool IsSpeedUp(int item) {
        const int effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(0);
        return effect >= ItemEffectId::SpeedUp && effect <= ItemEffectId::SpeedUpHealing;
    }

    Engine engine;
};

TEST_F(TradeTest, AnExchangeGivesAsMuchAsItTakes) {
    for (const auto& [id, offer] : ActTaskManager::Instance()->GetAllDataDict())
        if (offer->GetActType() == ActivityType::ExChangeActivity) {
            const double given = WorthOf(offer->GetReward()), taken = WorthOf(offer->GetExchangeItems());
            EXPECT_LE(given, taken) << id;
            EXPECT_GE(given, taken * 0.9) << id;
        }
}

// The test buys the cheapest goods, and takes the free ones of each day.
TEST_F(TradeTest, AnEventGivesNoMoreForPurchasesThanTheyCost) {
    std::map<int, int> cheapest;  // by the kind of tasks
    for (const auto& [item, goods] : ShopManager::Instance()->GetAllDataDict())
        for (const int kind : {TaskKindId::Shop, TaskKindId::SpeedUp})
            if (kind == TaskKindId::Shop || IsSpeedUp(item))
                cheapest[kind] = std::min(cheapest.try_emplace(kind, PriceOf(item)).first->second, PriceOf(item));
    int freeEachDay = 0;
    for (const auto& [id, offer] : RechargeGiftManager::Instance()->GetAllDataDict()) freeEachDay += offer->GetIsFree();

    std::map<std::pair<int, int>, std::map<int, double>> rewards;  // by event and kind, then by how many it takes
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict())
        if (cheapest.contains(task->GetTaskType()))
            rewards[{task->GetActId(), task->GetTaskType()}][task->GetParameter().at(0)] += WorthOf(task->GetReward());
    EXPECT_FALSE(rewards.empty());
    for (const auto& [tasks, steps] : rewards) {
        const auto& [event, kind] = tasks;
        const int days = ActivityCenterManager::Instance()->GetDataByID(event)->GetLastDay();
        double sum = 0;
        for (const auto& [count, worth] : steps) {
            const int paid = kind == TaskKindId::Shop ? count - freeEachDay * days : count;
            EXPECT_LE(sum += worth, paid * cheapest[kind]) << "event " << event << ", after " << count;
        }
    }
}

TEST_F(TradeTest, AnAllianceGivesNoMoreForCrystalsThanItTakes) {
    for (const auto& [id, box] : AllianceSupplyManager::Instance()->GetAllDataDict())
        EXPECT_LE(WorthOfDrops(box->GetDrop()), box->GetNeedDiamonds()) << "supplies " << id;

    double best = 0;  // crystals that one point of honour is worth
    for (const auto& [id, goods] : LeagueShopManager::Instance()->GetAllDataDict())
        best = std::max(best, WorthOf(goods->GetItemId()) / goods->GetHonor());
    const auto& ratio = ServerConfigManager::Instance()->GetAllianceTechnologyResourceRatio();
    for (const auto& [id, tech] : LeagueTechManager::Instance()->GetAllDataDict())
        for (size_t level = 0; level < tech->GetResCost().size(); ++level) {
            const double honour = 1.0 * ratio.at(1) * (tech->GetResCost()[level] / ratio.at(0));
            const double resources =
                tech->GetResCost()[level] * LowestPrice(ItemEffectId::Energy, ItemEffectId::Psychic);
            EXPECT_LE(honour * best, std::min<double>(tech->GetDiamondsCost().at(level), resources))
                << "technology " << id << ", level " << level;
        }
}

// The player renews a list of poor supplies, and opens the best of the new ones for nothing.
TEST_F(TradeTest, NewSuppliesAreWorthNoMoreThanTheyCost) {
    constexpr int kInAList = 5;
    std::map<double, double> chances;  // by worth
    double sum = 0;
    for (const auto& [id, box] : AllianceSupplyManager::Instance()->GetAllDataDict()) {
        chances[WorthOfDrops(box->GetDrop())] += box->GetWeight();
        sum += box->GetWeight();
    }
    double best = 0, before = 0;
    for (const auto& [worth, chance] : chances) {
        best += worth * (std::pow((before + chance) / sum, kInAList) - std::pow(before / sum, kInAList));
        before += chance;
    }
    EXPECT_LE(best, PriceOfNewSupplies(1));
}

// A hero whom the player has already counts as the shards that come in the hero's place.
TEST_F(TradeTest, OnAverageACallBringsNoMoreThanItCosts) {
    auto* config = ServerConfigManager::Instance();
    for (const auto& [ticket, pool] :
         {std::pair(config->GetGashaponNormalItemId(), config->GetGashaponNormalDropGroup()),
          std::pair(config->GetGashaponGoldItemId(), config->GetGashaponGoldlDropGroup())}) {
        double worth = 0, weights = 0;
        for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
            for (size_t i = 0; drop->GetDropGroup() == pool && i < drop->GetDropIds().size(); ++i) {
                const int thing = drop->GetDropIds()[i];
                const double each = drop->GetDropTypeIds().at(i) == ObjectTypeHero
                                        ? config->GetHeroToFragment() * WorthOfShard(thing)
                                        : WorthOf(thing);
                worth += each * drop->GetDropNums().at(i) * drop->GetDropWeight().at(i);
                weights += drop->GetDropWeight()[i];
            }
        EXPECT_GT(worth, 0) << ticket;
        EXPECT_LE(worth / weights, PriceOf(ticket)) << ticket;
    }
}

TEST_F(TradeTest, AnExpeditionBringsNoMoreThanItCostsToFinishAtOnce) {
    int shorterBy = 0;
    for (const auto& [id, buff] : BuffStateManager::Instance()->GetAllDataDict())
        for (const auto& effect : buff->GetEffect())
            if (effect.at(0) == EffectId::HeroExploreTimeEffect) shorterBy += effect.at(1);
    for (const auto& [id, task] : HeroArchaeologyManager::Instance()->GetAllDataDict())
        EXPECT_LE(WorthOfDrops(task->GetDropGroup()) + task->GetHeroExp() * task->GetHeroNumTotal() *
                                                           LowestPrice(ItemEffectId::HeroExp, ItemEffectId::HeroExp),
                  PriceOfTime(OfficeRules::SecondsOf(*task, shorterBy)))
            << id;
}

TEST_F(TradeTest, ARepeatedMissionBringsNoMoreThanItsStaminaCosts) {
    const double stamina = LowestPrice(ItemEffectId::MissionStamina, ItemEffectId::MissionStamina);
    for (const auto& [id, mission] : ExpeditionMissionManager::Instance()->GetAllDataDict()) {
        if (mission->GetCostStrength() == 0) continue;
        const bool isLimited = mission->GetType() == ExpeditionMissionType::Limited;
        double found = WorthOfDrops(mission->GetDropGroup());
        for (size_t i = 0; i < mission->GetQuickBattleHeroExpItemID().size(); ++i)
            found += mission->GetQuickBattleHeroExpItemNum().at(i) * WorthOf(mission->GetQuickBattleHeroExpItemID()[i]);
        EXPECT_LE(found, mission->GetCostStrength() * stamina + (isLimited ? PriceOfAttempt(0) : 0)) << id;
    }
}

TEST_F(TradeTest, GatheringFasterBringsNoMoreCrystalsThanItCosts) {
    int best = 0;  // crystals that a march gathers in an hour
    for (const auto& [id, deposit] : CollectPointManager::Instance()->GetAllDataDict())
        if (deposit->GetDropType() == ObjectTypeMoney) best = std::max(best, deposit->GetResSpeed());
    const int marches = ServerConfigManager::Instance()->GetArmyQueueMax();
    for (const auto& [id, buff] : BuffStateManager::Instance()->GetAllDataDict())
        for (const int item : buff->GetCanUseItem())
            if (buff->GetEffect().at(0).at(0) == EffectId::AllCollect) {
                const double hours = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(1) / 3600.0;
                const double share = 1.0 * buff->GetEffect()[0].at(1) / kWholeShare;
                EXPECT_LE(best * marches * hours * share, PriceOf(item)) << item;
            }
}

}  // namespace
