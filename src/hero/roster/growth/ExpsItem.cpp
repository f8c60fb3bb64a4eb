/*
 * Works out what the player's experience items can do for heroes. Held takes stock of the bag,
 * Choose marks how many of each item to spend, and SumOf adds up what is marked. The functions
 * below them assume that a single hero gets the whole stock, and FindPupil uses this to pick a
 * hero for training.
 */
#include "hero/roster/growth/ExpsItem.h"

#include "city/bag/BagModel.h"
#include "gds/HeroLevel.h"
#include "gds/ItemNew.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/EffectId.h"

std::vector<ExpsItem> ExpsItem::Held() {
    const auto bag = Model<BagModel>();
    // Sets up the list inside BagModel that the loop then reads by index, so it has to come first.
    bag->InitBagItemsByEffect({ItemEffectId::HeroExp});
    std::vector<ExpsItem> items;
    for (int i = 0; i < bag->GetEffectItemsCount(); ++i) {
        const auto held = bag->GetEffectItemListByIndex(i);
        const auto row = ItemNewManager::Instance()->GetDataByID(held->id);
        items.push_back({held->id, BagModel::GetItemEffectValue(*row), held->count});
    }
    return items;
}

std::vector<ExpsItem> ExpsItem::Choose(std::vector<ExpsItem> held, int64_t experience) {
    int64_t missing = experience;
    for (ExpsItem& item : held) {
        // Rounds up, so that a remainder still gets an item: 250 missing at 100 each makes 3.
        // AddExpValue must not be 0.
        const int64_t wanted = missing > 0 ? (missing + item.AddExpValue - 1) / item.AddExpValue : 0;
        // Overwrites any earlier selection, so a list that was already chosen from can be passed
        // in again.
        item.AddExpNeedCount = static_cast<int>(std::min<int64_t>(wanted, item.count));
        missing -= int64_t{item.AddExpValue} * item.AddExpNeedCount;
    }
    // The item that was added last may make smaller ones unnecessary. So surplus items are taken out again, the most
    // valuable first.
    std::ranges::stable_sort(held, std::greater(), &ExpsItem::AddExpValue);
    // For 1200 experience, five items of 100 and then one of 1000 are first all selected, which is
    // 300 too much. Here the large one stays, because 300 / 1000 is 0, and three small ones go,
    // which leaves exactly 1200.
    for (ExpsItem& item : held) {
        if (missing >= 0) break;
        // Rounds down, so the selection never drops below the demand.
        const auto needless = static_cast<int>(std::min<int64_t>(-missing / item.AddExpValue, item.AddExpNeedCount));
        item.AddExpNeedCount -= needless;
        missing += int64_t{item.AddExpValue} * needless;
    }
    // Restores the order by id that the sort by value has changed.
    std::ranges::sort(held, {}, &ExpsItem::ItemId);
    return held;
}

int64_t ExpsItem::SumOf(const std::vector<ExpsItem>& items) {
    int64_t sum = 0;
    for (const ExpsItem& item : items) sum += int64_t{item.AddExpValue} * item.AddExpNeedCount;
    return sum;
}

int LevelWithAllNotes(const HeroData& hero) {
    const auto needOf = [](int level) { return HeroLevelManager::Instance()->GetDataByID(level)->GetNeedExpTotal(); };
    int level = hero.level;
    if (level >= hero.GetMaxLevel()) return level;
    // The hero's exp counts from the start of the current level, whereas the table's totals count
    // from the beginning, so both are added.
    int64_t experience = needOf(level) + hero.exp;
    for (const ExpsItem& item : ExpsItem::Held()) experience += int64_t{item.AddExpValue} * item.count;
    while (level < hero.GetMaxLevel() && experience >= needOf(level + 1)) ++level;
    return level;
}

bool CanLearnNow(const HeroData& hero) { return LevelWithAllNotes(hero) > hero.level; }

bool IsWorthRaising(const HeroData& hero, int level) {
    if (hero.GetMaxLevel() >= level || ChapterChooseHero::IsInFormerTeam(hero.heroId)) return true;
    // For level 40, a hero outside the team whose limit is 30 is refused while a team hero is at
    // 35.
    return std::ranges::none_of(Model<HeroModel>()->GetOwnHeroDatas(), [level](const auto& entry) {
        return entry.second->level < level && ChapterChooseHero::IsInFormerTeam(entry.first);
    });
}

Ref<HeroData> FindPupil(int level) {
    Ref<HeroData> nearest;
    // Pairs compare team membership first, so a team hero at level 12 ranks above another hero at
    // 39.
    const auto rank = [](const HeroData& hero) {
        return std::pair(ChapterChooseHero::IsInFormerTeam(hero.heroId), hero.level);
    };
    // CanLearnNow comes last in the condition because it lists the bag anew for each hero it is
    // asked about.
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
        if (hero->level < level && (!nearest || rank(*hero) > rank(*nearest)) && IsWorthRaising(*hero, level) &&
            CanLearnNow(*hero))
            nearest = hero;
    return nearest;
}
