#include "engine/Dice.h"
#include "gds/ItemNew.h"
#include "gds/ItemQuickUse.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanEffect.h"
#include "gds/TitanEquipment.h"
#include "gds/TitanLevelUp.h"
#include "rules/BuildType.h"
#include "rules/EffectId.h"
#include "rules/RewardRules.h"
#include "rules/TaskKindId.h"
#include "server/city/Bag.h"
#include "server/city/City.h"
#include "server/events/Tasks.h"
#include "server/hero/Titan.h"
#include "server/hero/Weights.h"
#include "server/host/Handler.h"
#include "server/player/Power.h"
#include "server/world/marches/March.h"

namespace server {
namespace {

constexpr int kTitanParts = 4, kForGood = -1;

Msg::TitanInfo& TitanOf(Player& player) { return player.Get<Msg::TitanInfo>(); }

Msg::TitanInfo& AwakeTitan(Player& player) {
    Require(TitanOf(player).level > 0, "ErrorCode_NotOpen");
    return TitanOf(player);
}

Ref<Msg::TitanEquipData> PieceOf(Player& player, int64_t id) {
    return Known(FindWith(AwakeTitan(player).Equips, &Msg::TitanEquipData::id, id));
}

const Ovren::GDS::TitanEquipment& KindOfPiece(const Msg::TitanEquipData& piece) {
    return *TitanEquipmentManager::Instance()->GetDataByID(piece.tempId);
}

// ---- Energy ----

int MostEnergy(Player& player) { return EntryOf(Titan(player).Effects(), EffectId::TITANENERGYEFFECT); }

void WaitForEnergy(Player& player);

const Timer titanRests("titan's energy", [](Player& player, int64_t) {
    auto& titan = TitanOf(player);
    titan.energy = std::min(titan.energy + 1, MostEnergy(player));
    WaitForEnergy(player);
});

void WaitForEnergy(Player& player) {
    auto& titan = TitanOf(player);
    const auto end = titanRests.End(player, 0);
    if (!end || *end <= player.Now()) {
        titan.lastRecoverTime = static_cast<int32_t>(player.Now());
        if (titan.energy < MostEnergy(player))
            titanRests.Start(player, 0,
                             player.Now() + ServerConfigManager::Instance()->GetTitanEnergyRecoveryTime() * 60);
    }
    player.Push(Msg::UpdateTitanEnergy{.energy = titan.energy, .lastRecoverTime = titan.lastRecoverTime});
}

// ---- Equipment ----

void RollEffects(Msg::TitanEquipData& piece) {
    const auto& kind = KindOfPiece(piece);
    std::vector<Ref<Ovren::GDS::TitanEffect>> possible;
    for (const auto& [id, row] : TitanEffectManager::Instance()->GetAllDataDict())
        if (row->GetLevel() == kind.GetLevel() && row->GetQuality() >= kind.GetEffectQualityMin() &&
            row->GetQuality() <= kind.GetEffectQualityMax())
            possible.push_back(row);
    piece.effects.clear();
    while (std::ssize(piece.effects) < kind.GetEffectNem() && !possible.empty()) {
        const auto row = PickByWeight(possible);
        piece.effects.push_back(MakeRef(Msg::TitanEquipEffectData{
            row->GetEffect(), Dice::Roll(row->GetRandomMin(), row->GetRandomMax()), row->GetQuality()}));
        std::erase_if(possible, [&](const auto& other) { return other->GetEffect() == row->GetEffect(); });
    }
}

// Gives the titan a piece of equipment for the slot `part`, such as its weapon: the best one of this quality that the
// titan's level allows.
void GivePiece(Player& player, int part, int quality) {
    auto& titan = TitanOf(player);
    Ref<Ovren::GDS::TitanEquipment> best;
    for (const auto& [id, row] : TitanEquipmentManager::Instance()->GetAllDataDict())
        if (row->GetPart() == part && row->GetQuality() == quality && row->GetLevel() <= titan.level &&
            (!best || row->GetLevel() > best->GetLevel()))
            best = row;
    if (!best) return;
    const auto piece = MakeRef(Msg::TitanEquipData{.id = int64_t{titan.level} * 10 + part, .tempId = best->GetId()});
    RollEffects(*piece);
    titan.Equips.push_back(piece);
    player.Push(Msg::GetTitanEquip{.equip = piece});
}

// Gives the titan a piece of equipment for the slot whose best piece has the lowest quality, or else the lowest level.
// The new piece is of a higher quality, up to the highest one, so that each slot gets the best equipment in time.
void FindPiece(Player& player) {
    std::array<std::pair<int, int>, kTitanParts> best{};  // quality and level
    for (const auto& piece : TitanOf(player).Equips) {
        const auto& kind = KindOfPiece(*piece);
        auto& known = best.at(kind.GetPart() - 1);
        known = std::max(known, {kind.GetQuality(), kind.GetLevel()});
    }
    const auto worst = std::ranges::min_element(best);
    const int least = std::clamp(worst->first + 1, RewardRules::kLowestPiece, RewardRules::kHighestPiece);
    GivePiece(player, static_cast<int>(worst - best.begin()) + 1, Dice::Roll(least, RewardRules::kHighestPiece));
}

// Progress of a task: the number of the titan's pieces of equipment for the slot `parameters[1]`, such as its weapon,
// that have at least the quality `parameters[0]`.
const TaskKind findPieces(TaskKindId::FindTitanGear, [](Player& player, const std::vector<int32_t>& parameters) {
    return static_cast<int>(std::ranges::count_if(TitanOf(player).Equips, [&](const auto& piece) {
        return KindOfPiece(*piece).GetQuality() >= parameters.at(0) &&
               KindOfPiece(*piece).GetPart() == parameters.at(1);
    }));
});

int PowerOfPiece(const Msg::TitanEquipData& piece) {
    int power = 0;
    for (const auto& effect : piece.effects)
        for (const auto& [id, row] : TitanEffectManager::Instance()->GetAllDataDict())
            if (row->GetLevel() == KindOfPiece(piece).GetLevel() && row->GetQuality() == effect->quality &&
                row->GetEffect() == effect->effectId)
                power += row->GetPower();
    return power;
}

void Reassess(Player& player) {
    auto& titan = TitanOf(player);
    titan.power = TitanLevelUpManager::Instance()->GetDataByID(titan.level)->GetPower();
    for (const auto& piece : titan.Equips)
        if (piece->isUse) titan.power += PowerOfPiece(*piece);
    player.Push(Msg::UpdateTitanPower{.power = titan.power});
    City(player).SumEffects();
    SumPower(player);
}

int DefaultSkin() {
    for (const auto& [id, skin] : TitanAppearanceManager::Instance()->GetAllDataDict())
        if (skin->GetIsDefault()) return id;
    return 0;
}

// If the titan's hangar is open, wakes the titan and gives it a piece of equipment of the lowest quality for each slot.
void WakeTitan(Player& player) {
    auto& titan = TitanOf(player);
    City city(player);
    if (titan.level > 0 || city.HighestLevel(BuildType::Assembly) < 1 || !city.IsUnlocked(BuildType::Assembly)) return;
    titan.level = 1;
    titan.energy = MostEnergy(player);
    titan.curSkin = DefaultSkin();
    titan.skins.Set(titan.curSkin, kForGood);
    player.Push(titan);
    for (int part = 1; part <= kTitanParts; ++part) GivePiece(player, part, 1);
    Reassess(player);
}

}  // namespace

void Titan::RequireAtHome() {
    AwakeTitan(player_);
    Require(std::ranges::none_of(March::AllOf(player_), &March::hasTitan), "ErrorCode_HeroIsBusy");
}

void Titan::RequireEnergy(int energy) { Require(AwakeTitan(player_).energy >= energy, "ErrorCode_TitanIsTired"); }

void Titan::Spend(int energy) {
    RequireEnergy(energy);
    TitanOf(player_).energy -= energy;
    WaitForEnergy(player_);
}

OrderedMap<int32_t, int32_t> Titan::Effects() {
    OrderedMap<int32_t, int32_t> sums;
    const auto add = [&](int id, int value) { sums.Set(id, value + EntryOf(sums, id)); };
    if (const auto level = TitanLevelUpManager::Instance()->GetDataByID(TitanOf(player_).level))
        for (const auto& effect : level->GetEffect()) add(effect.at(0), effect.at(1));
    for (const auto& piece : TitanOf(player_).Equips)
        if (piece->isUse)
            for (const auto& effect : piece->effects) add(effect->effectId, effect->value);
    return sums;
}

bool Titan::IsAtTopLevel() { return !TitanLevelUpManager::Instance()->GetDataByID(TitanOf(player_).level + 1); }

bool Titan::HasSkin(int item) {
    const auto skin = static_cast<int32_t>(ItemEffect::Of(item).second);
    return Bag(player_).Count(item) > 0 || EntryOf(TitanOf(player_).skins, skin) == kForGood;
}

bool Titan::CanWear(int item) {
    const auto skin =
        Known(TitanAppearanceManager::Instance()->GetDataByID(static_cast<int>(ItemEffect::Of(item).second)));
    const int until = EntryOf(TitanOf(player_).skins, skin->GetId());
    const auto items = Known(ItemQuickUseManager::Instance()->GetDataByID(skin->GetQuickUseId()));
    return until == kForGood || until > player_.Now() ||
           std::ranges::any_of(items->GetQucikUseItem(), [&](int brings) { return Bag(player_).Count(brings) > 0; });
}

void Titan::Wear(int item) {
    ItemEffect::Work(player_, item, 1);
    auto& titan = TitanOf(player_);
    titan.curSkin = static_cast<int32_t>(ItemEffect::Of(item).second);
    player_.Push(titan);
}

static const OnEffects titanWakes(WakeTitan);

// An earlier version had more levels, which brought the same growth. Without its row, a level would have no energy.
static void FindLevel(Player& player) {
    auto& titan = TitanOf(player);
    const int before = titan.level;
    while (titan.level > 0 && !TitanLevelUpManager::Instance()->GetDataByID(titan.level)) --titan.level;
    if (titan.level == before) return;
    WaitForEnergy(player);
    Reassess(player);
}

static const OnEnter titanOnEnter([](Player& player) {
    FindLevel(player);
    WakeTitan(player);
    player.Push(TitanOf(player));
});
static const PowerSource ofTitan(&Msg::PlayerTgS2C::TitansPower,
                                 [](Player& player) { return int64_t{TitanOf(player).power}; });

// Adds the titan's bonuses for missions to the player's effects, because the titan may join any mission. Its other
// effects count only for the army that it accompanies.
static const EffectSource ofTitanInMissions([](Player& player, EffectSums& sums) {
    for (const auto& [id, value] : Titan(player).Effects())
        if (id == EffectId::TitanPveAttack || id == EffectId::TitanPveHp) sums.Add(id, value);
});

// Uses items to give the titan experience. Each new level brings a piece of equipment.
static const Handler onAddTitanExp([](Player& player, const Msg::AddTitanExp& request) {
    auto& titan = AwakeTitan(player);
    const auto next = [&] { return TitanLevelUpManager::Instance()->GetDataByID(titan.level + 1); };
    Require(bool(next()), "ErrorCode_TopLevel");
    Require(!request.items.empty(), "ErrorCode_NoItem");
    int64_t exp = titan.exp;
    for (const auto& [item, count] : request.items) {
        Require(count > 0 && std::ranges::count(ServerConfigManager::Instance()->GetTitanLevelupItem(), item) > 0,
                "ErrorCode_NoItem");
        Bag(player).Take(item, count);
        exp += ItemEffect::Of(item).second * count;
    }
    const int before = titan.level;
    while (next() && exp >= next()->GetNeedExp()) {
        exp -= next()->GetNeedExp();
        ++titan.level;
        FindPiece(player);
    }
    titan.exp = next() ? static_cast<int32_t>(exp) : 0;
    player.Push(Msg::UpdateTitanData{.level = titan.level, .exp = titan.exp});
    if (titan.level == before) return;
    WaitForEnergy(player);
    Reassess(player);
});

static const Handler onUseTitanEquip([](Player& player, const Msg::UseTitanEquip& request) {
    const auto piece = PieceOf(player, request.id);
    for (const auto& other : TitanOf(player).Equips) {
        if (other == piece || !other->isUse || KindOfPiece(*other).GetPart() != KindOfPiece(*piece).GetPart()) continue;
        other->isUse = false;
        player.Push(Msg::GetTitanEquip{.equip = other});
    }
    piece->isUse = !piece->isUse;
    player.Push(Msg::GetTitanEquip{.equip = piece});
    Reassess(player);
});

static const Handler onRefreshTitanEffect([](Player& player, const Msg::RefreshTitanEffect& request) {
    const auto piece = PieceOf(player, request.id);
    for (const auto& need : KindOfPiece(*piece).GetRefreshDemandMaterials()) Bag(player).Take(need.at(0), need.at(1));
    RollEffects(*piece);
    player.Push(Msg::GetTitanEquip{.equip = piece});
    if (piece->isUse) Reassess(player);
});

static const Handler onTitanEquipSplit([](Player& player, const Msg::TitanEquipSplit& request) {
    for (const int64_t id : request.id) {
        const auto piece = PieceOf(player, id);
        Require(!piece->isUse, "ErrorCode_Busy");
        Bag(player).Give(KindOfPiece(*piece).GetPulverizeResidual());
        std::erase(TitanOf(player).Equips, piece);
    }
});

static const Timer loanEnds("titan's skin", [](Player& player, int64_t skin) {
    auto& titan = TitanOf(player);
    if (titan.curSkin != skin) return;
    titan.curSkin = DefaultSkin();
    player.Push(titan);
});

// Gives the titan a skin. If the item's effect has a third number, only lends the skin for that many seconds, or
// prolongs the loan.
static const ItemEffect titanSkins({ItemEffectId::TitanSkin}, [](Player& player, const ItemUse& use) {
    auto& titan = AwakeTitan(player);
    const auto& effect = ItemNewManager::Instance()->GetDataByID(use.item)->GetEffect().front();
    const int skin = effect.at(1), until = EntryOf(titan.skins, skin);
    Require(until != kForGood, "ErrorCode_AlreadyDone");
    const bool isLoan = effect.size() > 2;
    int end = isLoan ? std::max(until, static_cast<int>(player.Now())) : kForGood;
    if (isLoan) Add(end, effect[2]);
    titan.skins.Set(skin, end);
    end == kForGood ? loanEnds.Stop(player, skin) : loanEnds.Start(player, skin, end);
    player.Push(titan);
});

static const Handler onChangeTitanSkin([](Player& player, const Msg::ChangeTitanSkin& request) {
    auto& titan = AwakeTitan(player);
    const int until = EntryOf(titan.skins, request.skinId);
    Require(until == kForGood || until > player.Now(), "ErrorCode_NotOpen");
    titan.curSkin = request.skinId;
    player.Push(titan);
});

}  // namespace server
