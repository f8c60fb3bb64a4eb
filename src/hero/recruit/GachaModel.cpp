/*
 * Turns rows of the table Drop into pools, chances and card lists for this player, and the
 * server's answers into sorted results. InitGacha picks the rows by the ship's level and has to
 * run before a pool is queried by index. The queries go through ContentsOf, which computes the
 * chances anew from the player's heroes and bag. GetGroupIdList fills the card list that the cells
 * then read by index. For a recruitment, SetHadHeroDatas comes first, because GetReultGroupList
 * compares the results with the heroes remembered there.
 */
#include "hero/recruit/GachaModel.h"

#include "city/bag/BagModel.h"
#include "city/buildings/BuildingInfoModel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/ItemNew.h"
#include "gds/ServerConfig.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "rules/RecruitRules.h"
#include "rules/Shares.h"

namespace {

constexpr int kFirstFamous = 4;  // lowest rarity of the heroes who are introduced even if the player already has them

// Maps a hero to the item id of its card and an item to its own id. Other kinds and heroes without
// a table row give 0.
int CardIdOf(int kind, int id) {
    const auto hero = kind == GachaResultInfo::kHero ? HeroNewManager::Instance()->GetDataByID(id) : nullptr;
    return hero ? hero->GetHeroCardItemId() : kind == GachaResultInfo::kItem ? id : 0;
}

// A hero or item that a row of the table Drop can bring.
struct Content {
    // `kind` holds a GachaResultInfo::Kind, which decides whether `id` belongs to HeroNew or
    // ItemNew.
    int kind, id;
    double chance;  // from 0 to 1
};

std::vector<int> CompleteHeroes() {
    std::vector<int> complete;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas())
        if (hero->star >= ServerConfigManager::Instance()->GetHeroStarMax()) complete.push_back(id);
    return complete;
}

// Returns the row's contents with this player's chances, which the server computes in the same way.
std::vector<Content> ContentsOf(const Ovren::GDS::Drop& drop) {
    std::vector<Content> contents;
    std::vector<Ref<Msg::Hero>> heroes;
    for (const auto& [id, hero] : Model<HeroModel>()->GetOwnHeroDatas()) heroes.push_back(hero->Hero);
    const auto plenty =
        RecruitRules::PartsInPlenty(heroes, [](int item) { return Model<BagModel>()->GetBagInfoForId(item)->count; });
    // The chances run parallel to the row's type ids and ids. Contents with chance 0 stay in the
    // list, because HasCompleteHeroes looks for them; the other callers have to filter them out if
    // they matter.
    const auto chances = RecruitRules::ChancesOf(drop, CompleteHeroes(), plenty);
    for (size_t i = 0; i < chances.size(); ++i)
        contents.push_back({drop.GetDropTypeIds()[i], drop.GetDropIds()[i], chances[i]});
    return contents;
}

// Returns the first row of the group in table order, or nothing if the group has none.
Ref<GachaGroupInfo> FindPool(int dropGroup) {
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
        if (drop->GetDropGroup() == dropGroup) return MakeRef(GachaGroupInfo{id, drop});
    return nullptr;
}

// Key for ascending sorts. Negation puts high quality first, so 5 becomes -5 and precedes -4; then
// the lower show order wins, then the higher id. A missing card gets (0, 0, 0) and so lands behind
// cards with a quality of 1 or more.
std::tuple<int, int, int> RankOfCard(const GachaModel::Card& card) {
    return card ? std::tuple(-card->GetQuality(), card->GetHeroShowOrder(), -card->GetId()) : std::tuple(0, 0, 0);
}

}  // namespace

// The initializers depend on the order in which the header declares the members: ItemId reads
// ResultData, and ResultItemNew reads ItemId. They use the member ResultData, as the parameter has
// been moved from.
GachaResultInfo::GachaResultInfo(Ref<Msg::ItemData> data)
    : ResultData(std::move(data)),
      ItemId(CardIdOf(ResultData->type, ResultData->id)),
      ResultItemNew(ItemNewManager::Instance()->GetDataByID(ItemId)) {
    if (ResultData->type != kHero) return;
    // Asks the list remembered before the recruitment, since the player's current heroes may
    // already include this one.
    isHadHero = Model<GachaModel>()->IsHadHero(ResultData->id);
    ResulHeroData = MakeRef<HeroData>(MakeRef(Msg::Hero{.heroId = ResultData->id}));
    // ResulHeroData stays set even without a table row, so users have to check gdsHero as well.
    if (!ResulHeroData->gdsHero) OvrenDebug::LogError(fmt::format("{} 不存在 : HeroNew ", ResultData->id));
}

bool GachaResultInfo::IsFamous() const { return ResulHeroData && ResulHeroData->GetRarity() >= kFirstFamous; }

std::string_view GachaResultInfo::Fanfare() const { return IsFamous() ? "famous_hero" : "Karnvelde_HeroReward"; }

// ---- The pools

void GachaModel::InitGacha() {
    const auto config = ServerConfigManager::Instance();
    const auto pool = [ship = Model<BuildingInfoModel>()->GetShipLevel()](int group) {
        return FindPool(RecruitRules::DropsAt(group, ship));
    };
    // The order must match the enum Pool: Common is index 0, Golden index 1. An entry is empty if
    // no row fits.
    Gachas = {pool(config->GetGashaponNormalDropGroup()), pool(config->GetGashaponGoldlDropGroup())};
}

Ref<GachaGroupInfo> GachaModel::GetGachaGroupInfoByIndex(int pool) const {
    // Before InitGacha the list is empty, so each index gives nothing.
    return pool >= 0 && pool < std::ssize(Gachas) ? Gachas[pool] : nullptr;
}

std::vector<Ref<HeroData>> GachaModel::GetHeroes(int pool) const {
    std::vector<Ref<HeroData>> heroes;
    const auto group = GetGachaGroupInfoByIndex(pool);
    if (!group) return heroes;
    for (const auto& [kind, id, chance] : ContentsOf(*group->gachaInfo))
        if (const auto hero = kind == GachaResultInfo::kHero ? Model<HeroModel>()->GetHeroDataForId(id) : nullptr)
            if (chance > 0) heroes.push_back(hero);
    // false sorts before true, so a missing hero of rarity 4, (false, -4), precedes an owned one
    // of rarity 5, (true, -5).
    std::ranges::stable_sort(heroes, {},
                             [](const auto& hero) { return std::pair(hero->IsHaveHero, -hero->GetRarity()); });
    return heroes;
}

// Relies on heroes with all their stars having chance 0 in ContentsOf.
bool GachaModel::HasCompleteHeroes(int pool) const {
    const auto group = GetGachaGroupInfoByIndex(pool);
    return group && std::ranges::any_of(ContentsOf(*group->gachaInfo), [](const Content& content) {
               return content.kind == GachaResultInfo::kHero && content.chance <= 0;
           });
}

std::vector<GachaModel::Card> GachaModel::GetBestItems(int pool) const {
    std::vector<Card> items;
    if (const auto group = GetGachaGroupInfoByIndex(pool))
        for (const auto& [kind, id, chance] : ContentsOf(*group->gachaInfo))
            if (const Card item =
                    kind == GachaResultInfo::kItem ? ItemNewManager::Instance()->GetDataByID(id) : nullptr)
                if (chance > 0) items.push_back(item);
    // Entries for the same item aren't merged here, unlike in GetGroupIdList.
    std::ranges::stable_sort(items, {}, RankOfCard);
    return items;
}

GachaModel::Pool GachaModel::GetBestPool() {
    const int ticket = ServerConfigManager::Instance()->GetGashaponGoldItemId();
    return Model<HeroModel>()->StoredGold() > 0 || Model<BagModel>()->GetBagInfoForId(ticket)->count > 0 ? Golden
                                                                                                         : Common;
}

bool GachaModel::IsFamousHeroPromised() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    // Looks at the row of the guarantee for the ship's present level, which is separate from the
    // rows in Gachas.
    const auto group =
        FindPool(RecruitRules::DropsAt(ServerConfigManager::Instance()->GetRecruitmentGuaranteeDrop(), ship));
    return group && RecruitRules::BringsHeroes(*group->gachaInfo, CompleteHeroes());
}

std::pair<int, int> GachaModel::NextToAnswer() {
    const int ship = Model<BuildingInfoModel>()->GetShipLevel();
    std::pair<int, int> next;
    for (const auto& [id, row] : HeroNewManager::Instance()->GetAllDataDict()) {
        // Rows that aren't player heroes get level 0, which never exceeds the ship's level and so
        // drops them.
        const int level = row->GetIsPlayer() ? RecruitRules::FirstLevelOf(id) : 0;
        // Keeps the lowest level above the ship's among heroes not yet owned; a second value of 0
        // means that none has been found. With the ship at 7 and heroes at 5, 12 and 9, it skips
        // 5, takes 12 and then replaces it with 9.
        if (level > ship && (next.second == 0 || level < next.second) && !Model<HeroModel>()->GetOwnHeroDataForId(id))
            next = {id, level};
    }
    return next;
}

void GachaModel::GetGroupIdList(const Ovren::GDS::Drop& drawCard) {
    CardItemPool.clear();
    chances_.clear();
    for (const auto& [kind, id, chance] : ContentsOf(drawCard)) {
        if (chance <= 0) continue;
        InitCardsList(CardIdOf(kind, id), /*isCanRepeat=*/false);
        // Several contents can lead to the same card. It is listed once and their chances add up:
        // 0.01 and 0.02 give one card with 0.03.
        chances_[CardIdOf(kind, id)] += chance;
    }
    // Cells address cards by position, so sorting has to be finished before a list is filled.
    std::ranges::stable_sort(CardItemPool, {}, RankOfCard);
}

void GachaModel::InitCardsList(int itemId, bool isCanRepeat) {
    const Card card = ItemNewManager::Instance()->GetDataByID(itemId);
    if (card && (isCanRepeat || std::ranges::count(CardItemPool, card) == 0)) CardItemPool.push_back(card);
}

GachaModel::Card GachaModel::GetCardItemByIndex(int index) const {
    return index >= 0 && index < std::ssize(CardItemPool) ? CardItemPool[index] : nullptr;
}

double GachaModel::ChanceOf(const Card& card) const {
    const auto chance = chances_.find(card->GetId());
    return chance == chances_.end() ? 0 : chance->second;
}

double GachaModel::ChanceOfHero(int pool, int rarity) const {
    double sum = 0;
    if (const auto group = GetGachaGroupInfoByIndex(pool))
        for (const auto& [kind, id, chance] : ContentsOf(*group->gachaInfo)) {
            const auto hero = kind == GachaResultInfo::kHero ? HeroNewManager::Instance()->GetDataByID(id) : nullptr;
            // Counts the hero's own quality from HeroNew, not that of the card.
            if (hero && hero->GetQuality() == rarity) sum += chance;
        }
    return sum;
}

std::string GachaModel::ChanceText(double chance) {
    // Rounds to the nearest whole share; a plain cast would cut a product just below a whole
    // number down by one.
    return OvrenUtils::GetEffectDataForType(static_cast<int>(std::lround(chance * kWholeShare)),
                                            EffectDataType::PercentNumber);
}

// ---- The results

void GachaModel::SetHadHeroDatas() { LastHadHeroIds = Model<HeroModel>()->GetOwnHeroIds(); }
bool GachaModel::IsHadHero(int heroId) const { return std::ranges::count(LastHadHeroIds, heroId) > 0; }

GachaModel::Results GachaModel::GetReultGroupList(const std::vector<Ref<Msg::ItemData>>& datas) {
    const auto heroes = Model<HeroModel>();
    heroes->ClearNewHeroInfo();
    NewHero.clear();
    Results results;
    for (const auto& data : datas) {
        const auto info = results.emplace_back(MakeRef<GachaResultInfo>(data));
        // Skips items, heroes without a table row and heroes the player already had, unless they
        // are famous. A known hero of rarity 3 is skipped, one of rarity 4 goes on.
        if (!info->ResulHeroData || !info->ResulHeroData->gdsHero || (info->isHadHero && !info->IsFamous())) continue;
        if (heroes->InitNewHeroInfo(info, /*onlyFirst=*/!info->IsFamous())) NewHero.push_back(info);
    }
    // Results without a table row sort as (0, 0, 0); equal ones keep the server's order.
    std::ranges::stable_sort(results, {}, [](const auto& result) { return RankOfCard(result->ResultItemNew); });
    AddNewHeros(results);
    return results;
}

void GachaModel::AddNewHeros(const Results& ordered) {
    datasForResult.clear();
    // Each entry of NewHero is also in `ordered`, so the search succeeds and the + 1 stays within
    // range. With sorted results A, B, C and B introduced, the group is A, B.
    for (const auto& hero : NewHero) datasForResult.emplace_back(ordered.begin(), std::ranges::find(ordered, hero) + 1);
}
