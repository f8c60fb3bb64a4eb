// Compares in crystals what the game takes for something and what it gives.
#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "gds/ActTask.h"
#include "gds/ActivityCenter.h"
#include "gds/ActivityTaskData.h"
#include "gds/ActivityTaskDetail.h"
#include "gds/ActivityTaskRank.h"
#include "gds/AllianceSupply.h"
#include "gds/Army.h"
#include "gds/Boss.h"
#include "gds/BuffState.h"
#include "gds/BuildingLevel.h"
#include "gds/BuildingType.h"
#include "gds/CollectPoint.h"
#include "gds/CumulativeRecharge.h"
#include "gds/Drop.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroArchaeology.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueShop.h"
#include "gds/LeagueTech.h"
#include "gds/Monster.h"
#include "gds/RechargeGift.h"
#include "gds/ServerConfig.h"
#include "gds/Shop.h"
#include "gds/TitanEquipment.h"
#include "gds/TitanLevelUp.h"
#include "gds/Vip.h"
#include "gds/WarPassStageReward.h"
#include "gds/WeeklyCard.h"
#include "rules/ActivityType.h"
#include "rules/BuildingRules.h"
#include "rules/DropType.h"
#include "rules/EffectId.h"
#include "rules/EffectPairs.h"
#include "rules/ItemId.h"
#include "rules/MissionRules.h"
#include "rules/OfficeRules.h"
#include "rules/Prices.h"
#include "rules/RecruitRules.h"
#include "rules/ResourceRules.h"
#include "rules/RewardRules.h"
#include "rules/Shares.h"
#include "rules/TaskKindId.h"
#include "rules/TroopPrice.h"

namespace {

class TradeTest : public testing::Test {
protected:
    using Pairs = std::vector<std::vector<int32_t>>;  // items and counts
    // The lowest quality of heroes whose shards the alliance's shop sells.
    static constexpr int kLowestSoldShards = 4;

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
    // Returns the worth of an item in crystals. Stamina for marches is worth the best finds that it can bring. Any
    // other item without a price is worth its contents, the crystals that replace it, or its honour at the rate of
    // golden tickets.
    static double WorthOf(int item) {
        if (item == ItemId::Diamonds) return 1;
        if (const int points = StaminaIn(item)) return points * BestFindsOfAPoint();
        if (const int price = PriceOf(item)) return price;
        const auto effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0);
        if (effect[0] == ItemEffectId::Chest) return WorthOfDrops(effect[1]);
        if (effect[0] == ItemEffectId::HeroItem) return 0;  // heroes' equipment can't be bought
        // Skins and trails are for show only, so they can cost anything.
        if (effect[0] == ItemEffectId::TitanSkin || effect[0] == ItemEffectId::MarchTrail) return 0;
        if (effect[0] == ItemEffectId::HeroShard) return WorthOfShard(effect[1]);
        if (effect[0] >= ItemEffectId::Energy && effect[0] <= ItemEffectId::Psychic) return PriceOfResource(effect[1]);
        if (IsSpeedUp(item)) return PriceOfTime(effect[1]);
        if (effect[0] == ItemEffectId::HeroExp) return effect[1] * LowestPrice(effect[0], effect[0]);
        const auto& shards = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
        const int quality = static_cast<int>(std::ranges::find(shards, item) - shards.begin()) + 1;
        if (quality < kLowestSoldShards) return WorthOfShards(quality);
        EXPECT_GT(HonourFor(item), 0) << "nobody knows what " << item << " is worth";
        return WorthInHonour(item);
    }
    // Returns the item's price in the alliance's shop, in crystals at the rate of golden tickets. 0 means not for sale.
    static double WorthInHonour(int item) {
        return 1.0 * HonourFor(item) * PriceOf(ItemId::GoldenTicket) / HonourFor(ItemId::GoldenTicket);
    }
    static double WorthOf(const Pairs& items) {
        double sum = 0;
        for (const auto& item : items) sum += item.at(1) * WorthOf(item.at(0));
        return sum;
    }
    // Returns the worth of a shard by the quality of its hero. Qualities whose shards aren't sold count as half of the
    // next one.
    static double WorthOfShards(int quality) {
        const auto& forAll = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
        return WorthInHonour(forAll.at(std::max(quality, kLowestSoldShards) - 1)) /
               (1 << std::max(0, kLowestSoldShards - quality));
    }
    static double WorthOfShard(int hero) {
        return WorthOfShards(HeroNewManager::Instance()->GetDataByID(hero)->GetQuality());
    }
    // Returns the average worth of the finds after a victory over one husk, and of the present for the hunter's
    // alliance.
    static double WorthOfFinds(int dropGroup, int present) {
        double finds = 0;
        for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
            if (drop->GetDropGroup() == dropGroup)
                finds = RewardRules::kFindsOfAHunt * WorthOfDrops(dropGroup) /
                        static_cast<double>(drop->GetDropIds().size());
        const auto gift = LeagueGiftManager::Instance()->GetDataByID(present);
        return finds + (gift ? WorthOfDrops(gift->GetDropGroupID()) : 0);
    }
    // Returns the worth of the finds for a point of stamina, from the husks and rally monsters that bring most.
    static double BestFindsOfAPoint() {
        double best = 0;
        for (const auto& [id, husk] : MonsterManager::Instance()->GetAllDataDict()) {
            const auto& presents = husk->GetDropLeagueGiftID();  // one for each husk on the tile
            best = std::max(best, static_cast<double>(presents.size()) *
                                      WorthOfFinds(husk->GetDropGroup(), presents.at(0)) / husk->GetCostPhysical());
        }
        for (const auto& [id, boss] : BossManager::Instance()->GetAllDataDict())
            best = std::max(best, (WorthOfFinds(boss->GetDropGroup(), boss->GetBossAllianceAward()) +
                                   WorthOfDrops(boss->GetKillDownDrop())) /
                                      boss->GetCostPhysical());
        return best;
    }
    static int StaminaIn(int item) {  // points of stamina for marches
        const auto& effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0);
        return effect[0] == ItemEffectId::Stamina ? effect[1] : 0;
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
    static double WorthOfExpedition(const Ovren::GDS::HeroArchaeology& task) {
        return WorthOfDrops(task.GetDropGroup()) +
               task.GetHeroExp() * task.GetHeroNumTotal() * LowestPrice(ItemEffectId::HeroExp, ItemEffectId::HeroExp);
    }
    // Returns the effect's value while all buffs that bring it are running.
    static int SumOfBuffs(int wanted) {
        int sum = 0;
        for (const auto& [id, buff] : BuffStateManager::Instance()->GetAllDataDict())
            for (const auto& effect : buff->GetEffect())
                if (effect.at(0) == wanted) sum += effect.at(1);
        return sum;
    }
    static double PriceOfAUnit() { return LowestPrice(ItemEffectId::Energy, ItemEffectId::Psychic); }  // of a resource
    static double PriceOf(const TroopPrice& soldiers) {  // the price of their resources; the player waits for them
        return PriceOfAUnit() * std::accumulate(soldiers.resources.begin(), soldiers.resources.end(), int64_t{0});
    }
    // Returns the lowest price for a point of power, by training new soldiers or promoting others of their type.
    static double PriceOfPower() {
        static constexpr int kCount = 100;
        double lowest = std::numeric_limits<double>::max();
        const auto& kinds = ArmyManager::Instance()->GetAllDataDict();
        const auto powerOf = [](int kind) { return static_cast<double>(TroopPower({{kind, kCount}})); };
        for (const auto& [id, kind] : kinds) {
            if (!kind->GetIsPlayer()) continue;
            lowest = std::min(lowest, PriceOf(TroopPrice::OfTraining(*kind, kCount)) / powerOf(id));
            for (const auto& [lower, before] : kinds)
                if (before->GetIsPlayer() && before->GetUnitType() == kind->GetUnitType() &&
                    before->GetUnitRank() < kind->GetUnitRank())
                    lowest = std::min(lowest, PriceOf(TroopPrice::OfPromotion(*before, *kind, kCount)) /
                                                  (powerOf(id) - powerOf(lower)));
        }
        return lowest;
    }
    // An item that raises an effect for a while.
    struct Boost {
        int item = 0;
        double hours = 0, share = 0;
    };
    static std::vector<Boost> BoostsOf(int effect) {
        std::vector<Boost> boosts;
        for (const auto& [id, buff] : BuffStateManager::Instance()->GetAllDataDict())
            for (const int item : buff->GetCanUseItem())
                if (item > 0 && buff->GetEffect().at(0).at(0) == effect)  // seasons bring buffs without an item
                    boosts.push_back({item,
                                      ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(1) / 3600.0,
                                      1.0 * buff->GetEffect()[0].at(1) / kWholeShare});
        return boosts;
    }
    // `hourly`: worth of all that the boost's share is taken of.
    static void ExpectFair(const Boost& boost, double hourly) {
        const double worth = hourly * boost.hours * boost.share;
        EXPECT_LE(worth, PriceOf(boost.item)) << boost.item;
        EXPECT_GE(worth, PriceOf(boost.item) * 0.9) << boost.item;
    }
    // Returns what all mines for a resource make in an hour, without bonuses, at the end of a player's first year. For
    // the larger cities of the second year, boosts are a bargain.
    static double MostOutput(int resource) {
        constexpr int kLevel = 36;
        const auto mine = BuildingTypeManager::Instance()->GetDataByID(ResourceRules::BuildingOf(resource));
        const auto level = BuildingLevelManager::Instance()->GetDataByID(BuildingRules::LevelId(mine->GetID(), kLevel));
        return 1.0 * mine->GetNumLimit().back() *
               EffectIn(level->GetEffect(), ResourceRules::EffectOf(resource, EffectId::EnergyBaseVal));
    }
    static bool IsSpeedUp(int item) {
        const int effect = ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(0);
        return effect >= ItemEffectId::SpeedUp && effect <= ItemEffectId::SpeedUpHealing;
    }

    Engine engine;
};

TEST_F(TradeTest, AnExchangeGivesAsMuchAsItTakes) {
    // Trails for marches have no price, because they are only given away. So nobody can buy them and sell them here.
    const auto takesTrails = [](const Pairs& items) {
        const int item = items.at(0).at(0);
        return PriceOf(item) == 0 &&
               ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(0) == ItemEffectId::MarchTrail;
    };
    for (const auto& [id, offer] : ActTaskManager::Instance()->GetAllDataDict())
        if (offer->GetActType() == ActivityType::ExChangeActivity && WorthOf(offer->GetReward()) > 0 &&
            !takesTrails(offer->GetExchangeItems())) {
            const double given = WorthOf(offer->GetReward()), taken = WorthOf(offer->GetExchangeItems());
            EXPECT_LE(given, taken) << id;
            EXPECT_GE(given, taken * 0.9) << id;
            EXPECT_EQ(offer->GetReward().size(), 1u) << id << ": the window shows only the first kind of goods";
        }
}

// The test buys the cheapest goods, and takes the free ones of each day. All events that run at the same time count
// them.
TEST_F(TradeTest, EventsGiveNoMoreForPurchasesThanTheyCost) {
    std::map<int, int> cheapest, days;  // by the kind of tasks
    for (const auto& [item, goods] : ShopManager::Instance()->GetAllDataDict())
        for (const int kind : {TaskKindId::Shop, TaskKindId::SpeedUp})
            if (kind == TaskKindId::Shop || IsSpeedUp(item))
                cheapest[kind] = std::min(cheapest.try_emplace(kind, PriceOf(item)).first->second, PriceOf(item));
    constexpr int kAfterLosses = 8;  // a group of offers; its gift doesn't count as a purchase
    int freeEachDay = 0;
    for (const auto& [id, offer] : RechargeGiftManager::Instance()->GetAllDataDict())
        freeEachDay += offer->GetIsFree() && offer->GetGiftType() != kAfterLosses;

    std::map<int, std::map<int, double>> rewards;  // by the kind of tasks, then by how many it takes
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
        if (!cheapest.contains(task->GetTaskType())) continue;
        rewards[task->GetTaskType()][task->GetParameter().at(0)] += WorthOf(task->GetReward());
        days[task->GetTaskType()] = ActivityCenterManager::Instance()->GetDataByID(task->GetActId())->GetLastDay();
    }
    EXPECT_EQ(rewards.size(), cheapest.size());
    for (const auto& [kind, steps] : rewards) {
        double sum = 0;
        for (const auto& [count, worth] : steps) {
            const int paid = kind == TaskKindId::Shop ? count - freeEachDay * days[kind] : count;
            EXPECT_LE(sum += worth, paid * cheapest[kind]) << "kind " << kind << ", after " << count;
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

// A hero whom the player has already counts as the shards that come in the hero's place. Heroes with all stars don't
// answer, which leaves more room for the rest. The worst case is that the player has completed all heroes worth less
// than the call.
TEST_F(TradeTest, OnAverageACallBringsNoMoreThanItCosts) {
    auto* config = ServerConfigManager::Instance();
    for (const auto& [ticket, pool] :
         {std::pair(config->GetGashaponNormalItemId(), config->GetGashaponNormalDropGroup()),
          std::pair(config->GetGashaponGoldItemId(), config->GetGashaponGoldlDropGroup())}) {
        for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
            if (drop->GetDropGroup() / RecruitRules::kLevels != pool) continue;
            const auto worthOf = [&](const std::vector<int>& complete) {
                double worth = 0;
                const auto chances = RecruitRules::ChancesOf(*drop, complete);
                for (size_t i = 0; i < chances.size(); ++i) {
                    const int thing = drop->GetDropIds()[i];
                    const double each = drop->GetDropTypeIds()[i] == ObjectTypeHero
                                            ? config->GetHeroToFragment() * WorthOfShard(thing)
                                            : WorthOf(thing);
                    worth += each * drop->GetDropNums().at(i) * chances[i];
                }
                return worth;
            };
            std::vector<int> complete;
            double worth = worthOf(complete);
            EXPECT_GT(worth, 0) << drop->GetDropGroup();
            for (size_t i = 0; i < drop->GetDropIds().size(); ++i) {
                if (drop->GetDropTypeIds()[i] != ObjectTypeHero) continue;
                complete.push_back(drop->GetDropIds()[i]);
                const double without = worthOf(complete);
                without > worth ? void(worth = without) : complete.pop_back();
            }
            EXPECT_LE(worth, PriceOf(ticket)) << drop->GetDropGroup();
        }
    }
}

TEST_F(TradeTest, AJobNeverGrowsDearerToFinishWhileThePlayerWaits) {
    constexpr int kStep = 1790;  // seconds
    int longest = 0, before = 0;
    for (const auto& [id, level] : BuildingLevelManager::Instance()->GetAllDataDict())
        longest = std::max(longest, level->GetCostTime_S());
    for (int left = kStep; left < longest; left += kStep) {
        const int price = PriceOfTime(left);
        ASSERT_GE(price, before) << left;
        before = price;
    }
}

TEST_F(TradeTest, AnExpeditionBringsNoMoreThanItCostsToFinishAtOnce) {
    for (const auto& [id, task] : HeroArchaeologyManager::Instance()->GetAllDataDict())
        EXPECT_LE(WorthOfExpedition(*task),
                  PriceOfTime(OfficeRules::SecondsOf(*task, SumOfBuffs(EffectId::HeroExploreTimeEffect))))
            << id;
}

// The player buys a new list each time when all expeditions are done, and waits for the heroes.
TEST_F(TradeTest, NewExpeditionsBringNoMoreThanTheyCost) {
    std::set<int> drawn;
    const std::function<double(int)> draw = [&](int left) {
        double sum = 0, weights = 0;
        for (const auto& [id, task] : HeroArchaeologyManager::Instance()->GetAllDataDict()) {
            if (left == 0 || !drawn.insert(id).second) continue;
            sum += task->GetWeight() * (WorthOfExpedition(*task) + draw(left - 1));
            weights += task->GetWeight();
            drawn.erase(id);
        }
        return weights > 0 ? sum / weights : 0;
    };
    const double average = draw(OfficeRules::MostTasks(SumOfBuffs(EffectId::HeroExploreTaskNumEffect)));
    EXPECT_GT(average, 0);
    EXPECT_LE(average, OfficeRules::ResetPrice(0));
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

// Otherwise a player could buy stamina, hunt husks, and have more than before.
TEST_F(TradeTest, StaminaForSaleCostsNoLessThanTheBestHusksBring) {
    ASSERT_GT(BestFindsOfAPoint(), 0);
    for (const auto& [item, row] : ItemNewManager::Instance()->GetAllDataDict())
        for (const double price : {1.0 * PriceOf(item), WorthInHonour(item)})
            if (price > 0 && StaminaIn(item) > 0) EXPECT_GE(price, WorthOf(item)) << item;
}

// A single item with stamina would make a pack or a gift worth far more than it costs.
TEST_F(TradeTest, NothingThatIsPaidForContainsStamina) {
    std::set<int> contained;
    const auto add = [&](const Pairs& items) {
        for (const auto& item : items) contained.insert(item.at(0));
    };
    for (const auto& [level, vip] : VipManager::Instance()->GetAllDataDict()) add(vip->GetVIPDailyGiftBag());
    for (const auto& [id, pack] : RechargeGiftManager::Instance()->GetAllDataDict()) add(pack->GetDropShow());
    for (const auto& [id, card] : WeeklyCardManager::Instance()->GetAllDataDict()) add(card->GetReward());
    for (const auto& [id, box] : WarPassStageRewardManager::Instance()->GetAllDataDict()) add(box->GetSeniorReward());
    for (const auto& gift : ServerConfigManager::Instance()->GetMonthlyCardReward()) contained.insert(gift.at(1));
    EXPECT_GT(contained.size(), 10);
    for (const int item : contained)
        if (const auto row = ItemNewManager::Instance()->GetDataByID(item))
            EXPECT_EQ(StaminaIn(item), 0) << row->GetName();
}

// Whoever buys crystals for the items of a pack must not feel cheated.
TEST_F(TradeTest, PacksBringMoreThanCrystalsForTheSameMoneyButNotFarMore) {
    constexpr int kCrystals = 0, kPacks = 1, kDaily = 3, kVip = 10;  // groups of offers
    double crystalsForADollar = 0;
    const auto& offers = RechargeGiftManager::Instance()->GetAllDataDict();
    for (const auto& [id, offer] : offers)
        if (offer->GetGiftType() == kCrystals)
            crystalsForADollar = std::max(crystalsForADollar, 1.0 * offer->GetNormalDiamond() / offer->GetNowPrice());
    ASSERT_GT(crystalsForADollar, 0);
    for (const auto& [id, offer] : offers)
        for (const int ship : {5, 12, 18, 25, 28, 31}) {
            if (!std::set{kPacks, kDaily, kVip}.contains(offer->GetGiftType())) continue;
            if (offer->GetNowPrice() == 0) continue;
            const auto items = RewardRules::ItemsFor(offer->GetDropShow(), ship);
            if (items.empty()) continue;  // the shop doesn't list the offer yet
            double worth = offer->GetNormalDiamond();
            for (const auto& item : items) worth += item[1] * WorthOf(item[0]);
            const double times = worth / (offer->GetNowPrice() * crystalsForADollar);
            EXPECT_GE(times, 1.4) << offer->GetRechargeGiftName() << " with ship " << ship;
            EXPECT_LE(times, 5) << offer->GetRechargeGiftName() << " with ship " << ship;
        }
}

// What a call brings is left to chance, and so are the effects that a titan core pays for. Nobody should pay money for
// that.
TEST_F(TradeTest, NothingThatCostsMoneyContainsTicketsOrTitanCores) {
    std::set<int> contained;
    const auto add = [&](const Pairs& items) {
        for (const auto& item : items) contained.insert(item.at(0));
    };
    for (const auto& [id, pack] : RechargeGiftManager::Instance()->GetAllDataDict())
        if (pack->GetNowPrice() > 0) add(pack->GetDropShow());
    for (const auto& [id, tier] : CumulativeRechargeManager::Instance()->GetAllDataDict()) add(tier->GetPropsReward());
    for (const auto& [id, card] : WeeklyCardManager::Instance()->GetAllDataDict()) add(card->GetReward());
    for (const auto& [id, box] : WarPassStageRewardManager::Instance()->GetAllDataDict()) add(box->GetSeniorReward());
    add(ServerConfigManager::Instance()->GetFirstRechargeSpecial());
    EXPECT_GT(contained.size(), 10);
    for (const int chance : {ItemId::Ticket, ItemId::GoldenTicket, ItemId::TitanCore})
        EXPECT_FALSE(contained.contains(chance)) << chance;
}

// A VIP level is for good, so its daily gift pays for it one day. That must take some weeks.
TEST_F(TradeTest, AVipLevelPaysForItselfOnlyAfterWeeks) {
    constexpr int kDays = 20;
    const double point = LowestPrice(ItemEffectId::VipPoints, ItemEffectId::VipPoints);
    double before = 0;
    for (const auto& [level, vip] : VipManager::Instance()->GetAllDataDict()) {
        const double gift = WorthOf(vip->GetVIPDailyGiftBag());
        if (level > 1) EXPECT_LE((gift - before) * kDays, vip->GetNeedExp() * point) << level;
        before = gift;
    }
}

// If the tasks of an event grow with the ship, each group of them gives all that the calendar shows.
TEST_F(TradeTest, EventsGiveWhatTheCalendarShows) {
    std::map<int, std::map<int, std::set<int>>> given;  // by event and group of tasks
    const auto add = [](std::set<int>& items, const Pairs& rewards) {
        for (const auto& item : rewards) items.insert(item.at(0));
    };
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
        auto& items = given[task->GetActId()][task->GetGroupId()];
        add(items, task->GetReward());
        if (!task->GetBoxReward().empty()) items.insert(task->GetBoxReward()[0]);
    }
    for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict())
        add(given[ActivityTaskDataManager::Instance()->GetDataByID(mark->GetTaskId())->GetGroupId()][0],
            mark->GetAwards());
    for (const auto& [id, prize] : ActivityTaskRankManager::Instance()->GetAllDataDict())
        if (const auto event = given.find(prize->GetGroupId()); event != given.end())
            for (auto& [group, items] : event->second) add(items, prize->GetAwards());
    EXPECT_GT(given.size(), 5);
    for (const auto& [event, groups] : given) {
        const auto row = ActivityCenterManager::Instance()->GetDataByID(event);
        // The last of these tasks brings what the calendar shows.
        if (row->GetType() == ActivityType::BigRewardsActivity) continue;
        for (const auto& [group, items] : groups)
            for (const auto& shown : row->GetCalandarLocalReward())
                EXPECT_TRUE(items.contains(shown.at(0)))
                    << "event " << event << ", group " << group << ", item " << shown.at(0);
    }
}

TEST_F(TradeTest, AnEventGivesLessStaminaThanItsHusksCost) {
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
        int points = 0, cheapest = std::numeric_limits<int>::max();
        for (const auto& item : task->GetReward()) points += item.at(1) * StaminaIn(item.at(0));
        if (points == 0) continue;
        ASSERT_EQ(task->GetTaskType(), TaskKindId::BeatMonsters) << id;
        for (const auto& [husk, row] : MonsterManager::Instance()->GetAllDataDict())
            if (row->GetRank() >= task->GetParameter().at(0)) cheapest = std::min(cheapest, row->GetCostPhysical());
        EXPECT_LT(points, task->GetParameter().at(1) * cheapest) << id;
    }
}

// A boost must cost no less than it can bring, but hardly more, so that it is worth its price to the largest cities.
TEST_F(TradeTest, ABoostForMinesCostsWhatItBrings) {
    int boosts = 0;
    for (const int resource :
         {ResourcesType::Energy, ResourcesType::Metal, ResourcesType::Adamantium, ResourcesType::Psychic})
        for (const auto& boost : BoostsOf(ResourceRules::EffectOf(resource, EffectId::EnergyEffect))) {
            ExpectFair(boost, MostOutput(resource) * PriceOfAUnit());
            ++boosts;
        }
    EXPECT_EQ(boosts, 4);
}

// For long, an army can't eat more energy than comes in.
TEST_F(TradeTest, FeedingTheTroopsLessCostsWhatItSaves) {
    constexpr int kAllSources = 4;  // bonuses double the reactors' output, and marches can gather as much again
    const auto boosts = BoostsOf(EffectId::ConsumeEnergy);
    EXPECT_FALSE(boosts.empty());
    for (const auto& boost : boosts)
        ExpectFair(boost, kAllSources * MostOutput(ResourcesType::Energy) * PriceOfAUnit());
}

// All marches gather from the best deposits without a break.
TEST_F(TradeTest, FasterGatheringCostsWhatItBrings) {
    double best = 0;  // worth of what a march gathers in an hour
    for (const auto& [id, deposit] : CollectPointManager::Instance()->GetAllDataDict())
        best =
            std::max(best, deposit->GetResSpeed() * (deposit->GetDropType() == ObjectTypeMoney ? 1 : PriceOfAUnit()));
    const auto boosts = BoostsOf(EffectId::AllCollect);
    EXPECT_FALSE(boosts.empty());
    for (const auto& boost : boosts) ExpectFair(boost, best * ServerConfigManager::Instance()->GetArmyQueueMax());
}

TEST_F(TradeTest, ASecondCrewCostsNoLessThanTheTimeThatItBuilds) {
    int crews = 0;
    for (const auto& [item, row] : ItemNewManager::Instance()->GetAllDataDict()) {
        const auto& effect = row->GetEffect().at(0);
        if (effect[0] != ItemEffectId::SecondBuilder) continue;
        EXPECT_LE(effect[1] * LowestPrice(ItemEffectId::SpeedUp, ItemEffectId::SpeedUpBuilding), PriceOf(item)) << item;
        ++crews;
    }
    EXPECT_GT(crews, 0);
}

// Each level of the titan brings a piece of equipment, which the player can melt down. The first pieces are of any
// quality, later ones always of the highest.
TEST_F(TradeTest, ALevelOfTheTitanBringsNoMoreThanItCosts) {
    constexpr int kFirstPieces = 4;
    double point = std::numeric_limits<double>::max();
    for (const int item : ServerConfigManager::Instance()->GetTitanLevelupItem())
        point = std::min(point,
                         1.0 * PriceOf(item) / ItemNewManager::Instance()->GetDataByID(item)->GetEffect().at(0).at(1));
    const auto worthOfPiece = [](int level, int quality) {
        double worth = 0;
        for (const auto& [id, piece] : TitanEquipmentManager::Instance()->GetAllDataDict())
            if (piece->GetLevel() <= level && piece->GetQuality() == quality)
                worth = std::max(worth, WorthOf(piece->GetPulverizeResidual()));
        return worth;
    };
    for (const auto& [level, row] : TitanLevelUpManager::Instance()->GetAllDataDict()) {
        if (level == 1) continue;
        const double best = worthOfPiece(level, RewardRules::kHighestPiece);
        const double worth =
            level <= 1 + kFirstPieces ? (worthOfPiece(level, RewardRules::kLowestPiece) + best) / 2 : best;
        EXPECT_GT(worth, 0);
        EXPECT_LE(worth, row->GetNeedExp() * point) << level;
    }
}

// Points for new soldiers can be bought without end. The other disciplines are either not for sale, or grow dearer with
// each level of a building or technology. Soldiers who are trained on the contest's day can also count for all events
// that run then.
TEST_F(TradeTest, ContestAndEventsTogetherGiveNoMoreForSoldiersThanTheyCost) {
    using RewardRules::kPowerOfAPoint;
    constexpr int kTraining = 4, kOrdersInADay = 24 / RewardRules::kHoursOfOrders;
    struct Goal {
        double amount = 0, worth = 0;
    };
    std::map<int, std::vector<Goal>> marks;  // the contest's, in power, by the level of the ship
    for (const auto& [id, mark] : ActivityTaskDetailManager::Instance()->GetAllDataDict())
        if (ActivityTaskDataManager::Instance()->GetDataByID(mark->GetTaskId())->GetTaskType() == kTraining)
            marks[mark->GetUserLevel()].push_back(
                {1.0 * mark->GetCondition() * kPowerOfAPoint, WorthOf(mark->GetAwards())});
    std::vector<Goal> byPower, byCount;
    for (const auto& [id, task] : ActTaskManager::Instance()->GetAllDataDict()) {
        const auto event = ActivityCenterManager::Instance()->GetDataByID(task->GetActId());
        if (!event->GetIsLoopActivity()) continue;
        const double amount = task->GetParameter().at(0), worth = WorthOf(task->GetReward());
        if (task->GetTaskType() == TaskKindId::GrowStrong) byPower.push_back({amount, worth});
        if (task->GetTaskType() != TaskKindId::TrainAny) continue;
        const int rounds = event->GetType() == ActivityType::RepeatedTasks ? kOrdersInADay : 1;
        for (int round = 1; round <= rounds; ++round) byCount.push_back({amount * round, worth});
    }
    EXPECT_FALSE(marks.empty() || byPower.empty() || byCount.empty());

    const double priceOfPower = PriceOfPower();
    EXPECT_GE(kPowerOfAPoint * priceOfPower, 0.045) << "TricksTest compares the ranks' prizes with this price";
    double priceOfOne = std::numeric_limits<double>::max(), powerOfOne = 0;  // of the cheapest soldier
    for (const auto& [id, kind] : ArmyManager::Instance()->GetAllDataDict())
        if (const double price = PriceOf(TroopPrice::OfTraining(*kind, 1)); kind->GetIsPlayer() && price < priceOfOne)
            priceOfOne = price, powerOfOne = TroopPower({{id, 100}}) / 100.0;

    const auto reached = [](const std::vector<Goal>& goals, double amount) {
        double sum = 0;
        for (const Goal& goal : goals) sum += goal.amount <= amount ? goal.worth : 0;
        return sum;
    };
    byCount.push_back({});  // a player can also only promote soldiers
    for (auto& [ship, goals] : marks) {
        goals.insert(goals.end(), byPower.begin(), byPower.end());
        for (const Goal& count : byCount)
            for (const Goal& goal : goals) {
                const double power = std::max(goal.amount, count.amount * powerOfOne);
                EXPECT_LE(reached(byCount, count.amount) + reached(goals, power),
                          count.amount * priceOfOne + (power - count.amount * powerOfOne) * priceOfPower)
                    << "ship " << ship << ", " << count.amount << " soldiers, " << power << " power";
            }
    }
}

}  // namespace
