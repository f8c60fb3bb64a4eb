/*
 * Raises heroes and answers what growth is possible right now. The requests send an order first
 * and touch local hero data only in the reply: equipping, quality and star changes pass through
 * Expect, which works on the record held when the order left. The checks read the bag, the config
 * tables and the owned heroes, and build on each other from single slots through whole heroes up
 * to GetReminderCount. The rest looks up coming skills, growth figures and a preview hero, and
 * compares teams with hero combos.
 */
#include "city/bag/BagModel.h"
#include "city/screen/CityEntry.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "gds/HeroColourItem.h"
#include "gds/HeroCombo.h"
#include "gds/ServerConfig.h"
#include "hero/campaign/ChapterChooseHero.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/HeroValues.h"

namespace {

// Needs an existing BagModel, so checks that reach this must not run before the model does;
// GetReminderCount tests for that first.
int CountOf(int item) { return Model<BagModel>()->GetBagInfoForId(item)->count; }
// A null result doubles as the sign of an empty slot: the checks below treat a slot as filled only
// if its equipment id has a row here.
auto PieceOf(int equipId) { return HeroColourItemManager::Instance()->GetDataByID(equipId); }

// Tests presence only: order and repeats are ignored, and an empty `some` is held by any list.
bool Holds(const std::vector<int>& all, const std::vector<int>& some) {
    return std::ranges::all_of(some, [&](int each) { return std::ranges::count(all, each) > 0; });
}

}  // namespace

// ---- Requests

// Applies `change` to a hero, after the server has agreed. `before`: the hero's data when the request was sent. If it
// has been replaced since, the server's new record has already arrived, and nothing happens.
void HeroModel::Expect(int heroId, const Hero& before, const std::function<void(Msg::Hero& changed)>& change) {
    if (GetOwnHeroDataForId(heroId) != before) return;
    // The change goes into a copy, so `before` keeps its old values while the callbacks still read
    // from it.
    const auto hero = before ? MakeRef<Msg::Hero>(*before->Hero) : MakeRef(Msg::Hero{.heroId = heroId});
    change(*hero);
    UpdateHeroMsg(hero);
}

// Does nothing for a hero already owned, and `action` isn't called then. Otherwise the hero is
// added before `action` runs, so `action` can already find it among the owned ones.
void HeroModel::CallHero(int heroId, Action action) {
    if (GetOwnHeroDataForId(heroId)) return;
    SendOrder(Msg::HeroCompose{.heroId = heroId}, {this, [=, this] {
                                                       AddOwnHero(heroId, -1);
                                                       GetViewListHeroDatasByDuty();
                                                       action();
                                                   }});
}

// The piece isn't passed in: it follows from the hero's quality table and the slot, read from
// `before` so that it matches the state in which the order was sent. Sound and `action` follow
// even when Expect leaves the data alone.
void HeroModel::OnHeroEquip(int heroId, int slot, Action action) {
    const Hero before = GetOwnHeroDataForId(heroId);
    if (!before) return;
    SendOrder(Msg::HeroEquip{.heroId = heroId, .slotId = slot},
              {this, [=, this] {
                   Expect(heroId, before, [&](Msg::Hero& hero) {
                       // The list may be shorter than the number of slots, even empty; resizing
                       // fills the new places with 0 and makes the index below valid.
                       hero.equipments.resize(HeroValues::kSlots);
                       hero.equipments[slot] = GetPieceFor(*before, slot)->GetID();
                   });
                   AudioManager::PlayFrequent("gear_put_on");
                   action();
               }});
}

// Sends nothing, and never calls `action`, unless the piece exists and at least one of its
// ingredients is itself a row of the piece table. An empty ingredient list is refused too.
void HeroModel::ComposeEquip(int equipId, Action action) {
    const auto piece = PieceOf(equipId);
    if (!piece || std::ranges::none_of(piece->GetNeedItemId(), [](int part) { return bool(PieceOf(part)); })) return;
    SendOrder(Msg::EquipCompose{.equipId = equipId}, action);
}

// Takes the shortest way to a filled slot: equip from the bag if the item is there, otherwise
// compose it and equip in the reply. The two orders must stay in this sequence, and `action` runs
// only after the second. If neither way is open, nothing is sent.
void HeroModel::ComposeAndEquip(int heroId, int slot, Action action) {
    const Hero hero = GetOwnHeroDataForId(heroId);
    const auto piece = hero ? GetPieceFor(*hero, slot) : nullptr;
    if (!piece) return;
    const Action equip{this, [=, this] { OnHeroEquip(heroId, slot, action); }};
    if (CountOf(piece->GetToItemID()) > 0)
        equip();
    else if (Model<BagModel>()->CanComposeEquipmentById(piece->GetID()))
        ComposeEquip(piece->GetID(), equip);
}

void HeroModel::UpgradeHeroQuality(int heroId, Action action) {
    const Hero before = GetOwnHeroDataForId(heroId);
    if (!before || before->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax()) return;
    SendOrder(Msg::HeroUpQuality{.heroId = heroId},
              {this, [=, this] {
                   Expect(heroId, before, [&](Msg::Hero& hero) {
                       hero.qualityLevel = before->qulityLevel + 1;
                       // The worn pieces are spent by the promotion, so every slot goes back to 0
                       // and has to be filled anew for the next quality.
                       hero.equipments.assign(HeroValues::kSlots, 0);
                   });
                   action();
               }});
}

void HeroModel::UpgradeStar(int heroId, Action action) {
    const Hero before = GetOwnHeroDataForId(heroId);
    if (!before) return;
    SendOrder(Msg::HeroStarUp{.heroId = heroId}, {this, [=, this] {
                                                      Expect(heroId, before, [](Msg::Hero& hero) { ++hero.star; });
                                                      action();
                                                  }});
}

// Changes no hero data here, so `action` is handed on directly without Expect.
void HeroModel::ExchangeShards(int heroId, int count, Action action) {
    SendOrder(Msg::ExchangeHeroDebris{.heroId = heroId, .count = count}, action);
}

// ---- Possible growth

int HeroModel::GetShardCount(const HeroData& hero) { return CountOf(hero.gdsHero->GetHeroFragment()); }

// Returns 0 when there is no row for the next star. That means there is nothing to reach, not that
// the star is free.
int HeroModel::GetShardNeed(const HeroData& hero) {
    const auto next = HeroStarManager::Instance()->GetDataByID(HeroValues::RowOf(hero.heroId, hero.star + 1));
    return next ? next->GetNeedNum() : 0;
}

// Rarities count from 1 and the list from 0, so rarity 3 reads entry 2. Below 1 the result is 0;
// above the list's length, at() throws.
int HeroModel::GetCommonShard(const HeroData& hero) {
    const auto& shards = ServerConfigManager::Instance()->GetCurrencyHeroFragment();
    return hero.GetRarity() >= 1 ? shards.at(hero.GetRarity() - 1) : 0;
}

// Tells which item a shard is really worth to the player: once its owned hero has full stars, the
// common shard of that hero's rarity stands in. Shards of heroes not owned, and items that aren't
// shards, come back unchanged.
int HeroModel::GetUsefulShard(int item) const {
    for (const auto& [id, hero] : GetOwnHeroDatas())
        if (hero->gdsHero && hero->gdsHero->GetHeroFragment() == item)
            return hero->star < ServerConfigManager::Instance()->GetHeroStarMax() ? item : GetCommonShard(*hero);
    return item;
}

bool HeroModel::IsCanCallHero(const HeroData& hero) const {
    // The price of calling a hero is kept in its row for star 1; holding exactly that number is
    // enough.
    const int id = HeroValues::RowOf(hero.heroId, 1);
    const auto first = HeroStarManager::Instance()->GetDataByID(id);
    if (!first) OvrenDebug::LogError(fmt::format("{}不存在于表“HeroStar”中", id));
    return !first || GetShardCount(hero) >= first->GetNeedNum();
}

bool HeroModel::IsCanUpStar(const HeroData& hero) const {
    // Must come before the lookup: a hero at full stars may have no further row, and would log an
    // error each time it is asked about.
    if (hero.star >= ServerConfigManager::Instance()->GetHeroStarMax()) return false;
    const int id = HeroValues::RowOf(hero.heroId, hero.star + 1);
    const auto next = HeroStarManager::Instance()->GetDataByID(id);
    if (!next) OvrenDebug::LogError(fmt::format("{}不存在于  HeroStar", id));
    return next && GetShardCount(hero) >= next->GetNeedNum();
}

// Returns null without a quality table, for a slot outside its list, or for an id without a row,
// so callers can test one result for all three.
Ref<Ovren::GDS::HeroColourItem> HeroModel::GetPieceFor(const HeroData& hero, int slot) {
    if (!hero.mHeroColourTable) return nullptr;
    const auto& pieces = hero.mHeroColourTable->GetNextHeroColourItemId();
    return slot >= 0 && slot < static_cast<int>(pieces.size()) ? PieceOf(pieces[slot]) : nullptr;
}

// True only for an empty slot whose piece the hero's level allows and which is in the bag or can
// be composed.
bool HeroModel::CanEquip(const HeroData& hero, int slot) {
    if (PieceOf(hero.GetEquipmentid(slot))) return false;
    const auto piece = GetPieceFor(hero, slot);
    return piece && hero.level >= piece->GetNeedHeroLevel() &&
           (CountOf(piece->GetToItemID()) > 0 || Model<BagModel>()->CanComposeEquipmentById(piece->GetID()));
}

int HeroModel::GetCanEquipNumber(const HeroData& hero) const {
    int count = 0;
    for (int slot = 0; slot < HeroValues::kSlots; ++slot) count += CanEquip(hero, slot);
    return count;
}

bool HeroModel::CanUpHeroQualityById(int heroId) const {
    const Hero hero = GetOwnHeroDataForId(heroId);
    if (!hero || hero->qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax()) return false;
    const auto& worn = hero->Hero->equipments;
    // The test for an empty list is needed because all_of is true for one, which would let a hero
    // wearing nothing be promoted.
    return !worn.empty() && std::ranges::all_of(worn, [](int piece) { return bool(PieceOf(piece)); });
}

// A hero whom the player doesn't raise can nearly always put something on. Such heroes would keep the marks lit
// forever, so equipment and qualities count only for the heroes of the highest levels.
bool HeroModel::IsRaised(const HeroData& hero) const {
    constexpr int kTeam = 5;
    // Only strictly higher levels count, so ties are kept together and more than five can pass.
    // With levels 50, 50, 40, 40, 40, 40, 30, each 40 has two above it and passes; the 30 has six
    // and doesn't.
    return std::ranges::count_if(ownHeroIds, [&](int id) { return GetOwnHeroDataForId(id)->level > hero.level; }) <
           kTeam;
}

// A star counts for any hero; quality and equipment only for raised ones.
bool HeroModel::CanGrow(const HeroData& hero) const {
    return IsCanUpStar(hero) || (IsRaised(hero) && (CanUpHeroQualityById(hero.heroId) || IsCanEquipment(hero)));
}

// Looser than CanUpHeroQualityById: an empty slot is accepted if it could be filled now, so this
// also finds heroes who still need to be equipped before promotion.
bool HeroModel::IsCanUpColor(const HeroData& hero) const {
    if (hero.qulityLevel >= ServerConfigManager::Instance()->GetHeroColourMax()) return false;
    for (int slot = 0; slot < HeroValues::kSlots; ++slot)
        if (!PieceOf(hero.GetEquipmentid(slot)) && !CanEquip(hero, slot)) return false;
    return true;
}

// Looks for a hero below `level` who is held back by the level cap of the current quality. For
// `level` 40, a hero at 30 with cap 30 qualifies, one at 30 with cap 35 doesn't. A member of the
// former team wins at once; otherwise it is the first match in the order of ownHeroIds, or null.
HeroModel::Hero HeroModel::FindForPromotion(int level) const {
    Hero found;
    for (const int id : ownHeroIds) {
        const Hero hero = GetOwnHeroDataForId(id);
        if (hero->level >= level || hero->level < hero->GetMaxLevel() || !IsCanUpColor(*hero)) continue;
        if (ChapterChooseHero::IsInFormerTeam(id)) return hero;
        if (!found) found = hero;
    }
    return found;
}

int HeroModel::GetCanEquipmentCount() const {
    return std::ranges::count_if(ownHeroIds, [this](int id) { return IsCanEquipment(*GetOwnHeroDataForId(id)); });
}

int HeroModel::GetCanUpHeroQualityCount() const {
    return std::ranges::count_if(ownHeroIds, [this](int id) { return CanUpHeroQualityById(id); });
}

int HeroModel::GetCanUpHeroStarCount() const {
    return std::ranges::count_if(ownHeroIds, [this](int id) { return IsCanUpStar(*GetOwnHeroDataForId(id)); });
}

int HeroModel::GetReminderCount() const {
    if (!Model<BagModel>()) return 0;
    // In quiet mode the result is just 0 or 1, and stars don't count towards it.
    if (CityEntry::IsQuiet())
        return std::ranges::any_of(ownHeroIds, [this](int id) { return IsCanUpColor(*GetOwnHeroDataForId(id)); });
    // Counts heroes, not possible steps: one who can gain both a star and a piece adds 1.
    return static_cast<int>(
        std::ranges::count_if(ownHeroIds, [this](int id) { return CanGrow(*GetOwnHeroDataForId(id)); }));
}

// ---- Looking ahead

HeroModel::UnlockedSkill HeroModel::GetUnlockSkillId(int heroId, int qulityLevel) {
    UnlockedSkill skill;
    const auto row = HeroNewManager::Instance()->GetDataByID(heroId);
    const auto &groups = row->GetHeroSkillGroup(), &qualities = row->GetHeroSkillUnlockColour();
    // The two lists are parallel, and the shorter one sets the limit. With qualities 1, 2, 4,
    // asking for 4 gives slot 2 and the third group. If several match, the last wins; if none
    // does, the default value is returned.
    for (size_t slot = 0; slot < std::min(groups.size(), qualities.size()); ++slot)
        if (qualities[slot] == qulityLevel) skill = {.id = groups[slot], .slot = static_cast<int>(slot)};
    return skill;
}

double HeroModel::GetAttributeValueGrowthShow(const HeroData& hero, int type) {
    const auto& row = *hero.gdsHero;
    const std::array growth{row.GetStengthGrowth(), row.GetAgilityGrowth(), row.GetIntelligenceGrowth(),
                            row.GetTenacityGrowth()};
    // The table holds hundredths, so 250 is shown as 2.5. The types 0 to 3 follow the order of the
    // array above; others give 0.
    return type >= 0 && type < std::ssize(growth) ? growth[type] / 100.0 : 0;
}

float HeroModel::GetMoveSpeed(int heroId) {
    // Stored in thousandths: 3500 becomes 3.5.
    return static_cast<float>(HeroNewManager::Instance()->GetDataByID(heroId)->GetMoveSpeed() / 1000.0);
}

// Builds a fresh record for display, at top quality and stars and at the level cap of that
// quality, or level 1 without a row. It isn't added to the owned heroes.
HeroModel::Hero HeroModel::SetUnownHeroShow(int heroId) {
    const int quality = ServerConfigManager::Instance()->GetHeroColourMax();
    const auto row = HeroColourManager::Instance()->GetDataByID(HeroValues::RowOf(heroId, quality));
    return MakeRef<HeroData>(MakeRef(Msg::Hero{.heroId = heroId,
                                               .level = row ? row->GetHeroLevelMax() : 1,
                                               .star = ServerConfigManager::Instance()->GetHeroStarMax(),
                                               .qualityLevel = quality}),
                             /*isOwned=*/false);
}

// ---- Teams

bool HeroModel::comparList(const std::vector<int>& one, const std::vector<int>& other) {
    // Order doesn't matter: {3, 1} matches {1, 3}. Both lists are expected to be free of repeats,
    // since Holds checks only presence.
    return one.size() == other.size() && Holds(other, one);
}

Ref<Ovren::GDS::HeroCombo> HeroModel::GetHerosCombo(const std::vector<int>& heroes) {
    return HeroValues::ComboOf(heroes);
}

std::vector<Ref<Ovren::GDS::HeroCombo>> HeroModel::GetHerosPerhapsCombo(const std::vector<int>& heroes) {
    std::vector<Ref<Ovren::GDS::HeroCombo>> combos;
    // Without this, an empty choice would be held by every combo and return the whole table.
    if (heroes.empty()) return combos;
    // Finds combos still reachable from the heroes chosen so far: {1, 4} keeps a combo of 1, 4, 7
    // but drops one of 1, 7.
    for (const auto& [id, combo] : HeroComboManager::Instance()->GetAllDataDict())
        if (Holds(combo->GetHeroList(), heroes)) combos.push_back(combo);
    return combos;
}
