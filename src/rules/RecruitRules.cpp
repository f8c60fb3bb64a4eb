#include "rules/RecruitRules.h"

#include "gds/Drop.h"
#include "gds/HeroColour.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroNew.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "rules/DropType.h"
#include "rules/EffectId.h"
#include "rules/HeroValues.h"

namespace {

bool IsEquipment(int item) {
    const auto row = ItemNewManager::Instance()->GetDataByID(item);
    return row && row->GetEffect().at(0).at(0) == ItemEffectId::HeroItem;
}

}  // namespace

int RecruitRules::FirstLevelOf(int heroId) {
    const auto config = ServerConfigManager::Instance();
    int first = 0;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        const int pool = drop->GetDropGroup() / kLevels, level = drop->GetDropGroup() % kLevels;
        if (pool != config->GetGashaponNormalDropGroup() && pool != config->GetGashaponGoldlDropGroup()) continue;
        const auto &kinds = drop->GetDropTypeIds(), &ids = drop->GetDropIds();
        for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i)
            if (kinds[i] == ObjectTypeHero && ids[i] == heroId && (first == 0 || level < first)) first = level;
    }
    return first;
}

std::vector<int> RecruitRules::PartsInPlenty(const std::vector<Ref<Msg::Hero>>& heroes,
                                             const std::function<int64_t(int item)>& countOf) {
    constexpr int kTeam = 3;
    // Keyed by combat value and id, because the client's list of heroes has another order than the server's.
    std::map<std::pair<int, int>, Ref<Msg::Hero>, std::greater<>> best;
    for (const auto& hero : heroes) best[{HeroValues::CombatValueOf(*hero), hero->heroId}] = hero;
    std::map<int, int64_t> needed;  // keyed by the id of the item
    for (const auto& hero : best | std::views::values | std::views::take(kTeam)) {
        const auto quality =
            HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(hero->heroId, HeroValues::QualityOf(*hero)));
        for (int slot = 0; slot < HeroValues::kSlots; ++slot) {
            const auto piece = HeroColourItemManager::Instance()->GetDataByID(quality->GetNextHeroColourItemId()[slot]);
            for (size_t i = 0; i < piece->GetNeedItemId().size(); ++i)
                if (const auto part = HeroColourItemManager::Instance()->GetDataByID(piece->GetNeedItemId()[i]))
                    needed[part->GetToItemID()] += hero->equipments[slot] == 0 ? piece->GetNeedItemNum()[i] : 0;
        }
    }
    std::vector<int> plenty;
    for (const auto& [item, count] : needed)
        if (countOf(item) >= count) plenty.push_back(item);
    return plenty;
}

std::vector<double> RecruitRules::ChancesOf(const Ovren::GDS::Drop& drop, const std::vector<int>& complete,
                                            const std::vector<int>& partsInPlenty) {
    std::set<std::pair<int, int>> useless;  // kinds and ids
    for (const int hero : complete) {
        const auto row = HeroNewManager::Instance()->GetDataByID(hero);
        useless.emplace(ObjectTypeHero, hero);
        if (row) useless.emplace(ObjectTypeItem, row->GetHeroFragment());
    }
    const auto &kinds = drop.GetDropTypeIds(), &ids = drop.GetDropIds(), &weights = drop.GetDropWeight();
    const size_t count = std::min({kinds.size(), ids.size(), weights.size()});
    std::vector<double> all(weights.begin(), weights.begin() + count), chances = all;
    for (size_t i = 0; i < count; ++i)
        if (useless.contains({kinds[i], ids[i]})) chances[i] = 0;
    if (std::accumulate(chances.begin(), chances.end(), 0.0) <= 0) chances = std::move(all);
    std::vector<double*> plentiful, lacking;
    for (size_t i = 0; i < count; ++i)
        if (kinds[i] == ObjectTypeItem && IsEquipment(ids[i]))
            (std::ranges::count(partsInPlenty, ids[i]) > 0 ? plentiful : lacking).push_back(&chances[i]);
    if (!lacking.empty())
        for (double* chance : plentiful) {
            for (double* other : lacking) *other += *chance / static_cast<double>(lacking.size());
            *chance = 0;
        }
    const double whole = std::accumulate(chances.begin(), chances.end(), 0.0);
    for (double& chance : chances) chance = whole > 0 ? chance / whole : 0;
    return chances;
}

bool RecruitRules::BringsHeroes(const Ovren::GDS::Drop& drop, const std::vector<int>& complete) {
    const auto &kinds = drop.GetDropTypeIds(), &ids = drop.GetDropIds();
    for (size_t i = 0; i < std::min(kinds.size(), ids.size()); ++i)
        if (kinds[i] == ObjectTypeHero && std::ranges::count(complete, ids[i]) == 0) return true;
    return false;
}
