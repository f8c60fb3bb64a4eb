#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitBuilder.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "events/tasks/TaskModel.h"
#include "gds/Army.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanLevelUp.h"
#include "gds/Tower.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

namespace {

constexpr float kHeroDistance = 6;  // world units between the player's heroes, who start side by side
constexpr float enemyMaxX = 110;
// The enemy's waves come as wedges: one unit ahead, then two, three and four. Distances between the units' middles, as
// multiples of their radii.
constexpr float kRankDepth = 3.4f, kFileWidth = 4.4f;
constexpr int kWidestRank = 4;
// By how many ranks lower than the leader the husks who follow look, so that a crowd has several shapes.
constexpr std::array<int, UnitController::kWithLeader> kRanksBelow{0, 2, 1, 3, 0};
constexpr double kPodStays = 6;  // seconds until the landing pod of the player's first battle disappears

// Computes offsets along the z axis for units that stand side by side: the first in the middle, the others on both
// sides in turn.
class SideBySide {
public:
    float Next() const { return isBelow_ ? below_ : above_; }
    void Take(float width) {
        (isBelow_ ? above_ : below_) += isBelow_ ? width : -width;
        isBelow_ = !isBelow_;
    }

private:
    bool isBelow_ = false;
    float below_ = 0, above_ = 0;
};

// Returns the factors by which a mission makes the enemy's troops and towers weaker or stronger than their table rows.
UnitBuilder::Ratios RatiosOf(const Ovren::GDS::ExpeditionMission& mission, float fightRatio) {
    return {mission.GetHpRatio() * fightRatio, mission.GetAttRatio(), mission.GetDefRatio()};
}

// Returns the data of the player's own hero. If the player doesn't have this hero, creates data from the tables alone.
Ref<HeroData> GetFighter(int heroId, int level) {
    const auto own = Model<HeroModel>()->GetOwnHeroDataForId(heroId);
    return own ? own : MakeStranger(heroId, level);
}

}  // namespace

// ---- Units that stand on the field from the beginning ----

int OvrenRTSManager::GetTeamPower() const {
    int power = 0;
    for (const int id : chapterModel->GetSelectHeroList())
        if (const auto hero = Model<HeroModel>()->GetOwnHeroDataForId(id)) power += hero->GetCombateValue();
    return power;
}

// Returns the factor for the health of the enemy's troops, towers and base. It rises if the chosen heroes are weaker
// than the mission requires, and falls if they are stronger.
float OvrenRTSManager::GetFightRatio() const {
    const int step = mission->GetRatio2(), steps = step == 0 ? 0 : (GetTeamPower() - mission->GetNeedPower()) / step;
    const auto& config = ServerConfigManager::Instance()->GetPveBattleConfig();
    return std::min(std::max(config.at(0) - static_cast<float>(steps), config.at(2)), config.at(3));
}

void OvrenRTSManager::InitBases() {
    const BattleData& data = *chapterModel->GetBattleData();
    attackBase->RTSManager = defenderBase->RTSManager = this;
    UnitBuilder{Attack_Group}.InitBase(*attackBase, static_cast<float>(data.attackBaseHp),
                                       static_cast<float>(data.attackDefenseValue), data.attackArmorType);
    if (data.MustHoldOut()) {
        defenderBase->Owner().SetActive(false);
        return unitManager->SaveBase(attackBase, nullptr);
    }
    if (mission->GetBOSSID() < 1) {
        UnitBuilder{Defender_Group}.InitBase(
            *defenderBase, mission->GetHpRatio() * static_cast<float>(data.defenderBaseHp) * GetFightRatio(),
            mission->GetDefRatio() * static_cast<float>(data.defenderDefenseValue), data.defenderArmorType);
        return unitManager->SaveBase(attackBase, defenderBase);
    }
    const auto boss =
        InitHeroUnit({.id = mission->GetBOSSID(), .count = 1, .isHero = true, .isNpc = true},
                     {Defender_Group, mEnemyGo, defenderBase->Owner().Position()}, mission->GetBOSSLevel());
    boss->isBoss = true;
    defenderBase->Owner().SetActive(false);
    unitManager->SaveBase(attackBase, nullptr);
}

void OvrenRTSManager::InitTowers() {
    const auto& towers = chapterModel->GetBattleData()->towerIds;
    for (size_t i = 0; i < towers.size(); ++i) {
        if (towers[i] <= 0) continue;
        const auto row = TowerManager::Instance()->GetDataByID(towers[i]);
        const auto tower =
            UnitBuilder{Defender_Group, towersGo.at(i)}.BuildTower(*row, RatiosOf(*mission, GetFightRatio()));
        tower->saveKey = ++unitIndex;
        tower->RTSManager = this;
        unitManager->SaveDefenderTower(tower);
    }
}

void OvrenRTSManager::InitHeroes() {
    SideBySide places;
    for (const auto& stack : chapterModel->GetMyTroopsData()) {
        if (!stack->isHero) continue;
        InitHeroUnit(*stack, {Attack_Group, mParentGo, originAttackPosition + Vector3(0, 0, places.Next())}, 1);
        places.Take(kHeroDistance);
    }
}

// Shows on the field that the chosen heroes form a combo.
void OvrenRTSManager::ShowComboEff() {
    BattleNames::Create("EF_combo_scenes", AssetManager::Art_ModelEffect_Path, &Owner());
}

// ---- Units that come later ----

void OvrenRTSManager::LoadAttackTroopsByTeamIndex(int teamIndex, Vector3 position) {
    for (const auto& stack : chapterModel->GetSelfTroopDataByTeamIndex(teamIndex))
        InitUnitData(*stack, {Attack_Group, mParentGo, {position.x, 0, position.z}});
}

void OvrenRTSManager::LoadDefenderTroops() {
    if (const auto stack = chapterModel->GetCurrentEnemyTroopData())
        InitUnitData(*stack, {Defender_Group, mEnemyGo, GetWavePosition()});
}

Vector3 OvrenRTSManager::GetCurTroopPosition() {
    return chapterModel->GetCurrentEnemyTroopData() ? GetWavePosition() : Vector3(0);
}

Vector3 OvrenRTSManager::GetWavePosition() const {
    Vector3 position = enemyPosition->LocalPosition();
    position.x = std::min(position.x - 5 * enemyPosition->LocalScale().x, enemyMaxX);
    return position;
}

// Builds all units of a stack as a wedge. The player's units start at the same place; only their figures form a wedge.
void OvrenRTSManager::InitUnitData(const BattleUnit& stack, const Place& place) {
    for (int left = stack.count, rank = 0; left > 0; ++rank) {
        const int width = std::min({rank + 1, kWidestRank, left});
        for (int file = 0; file < width; ++file, --left) {
            const int follower = (stack.count - left) % UnitController::kWithLeader;  // 0 for a leader
            Place own = place;
            if (place.group == Defender_Group) own.ranksBelow = kRanksBelow[follower];
            const auto unit = InitUnit(stack, own);
            unit->isLeader = follower == 0;
            const float radius = unit->GetModelRadius();
            const float side = static_cast<float>(file) - static_cast<float>(width - 1) / 2;
            const Vector3 behind(static_cast<float>(rank) * kRankDepth, 0, side * kFileWidth);
            if (place.group == Defender_Group)
                unit->Owner().SetPosition(unit->Owner().Position() + behind * radius);
            else
                unit->aside = Vector3(-behind.x, 0, behind.z) * radius;
        }
    }
}

Handle<UnitController> OvrenRTSManager::InitUnit(const BattleUnit& unit, const Place& place) {
    if (unit.isHero) return InitHeroUnit(unit, place, 1);
    return unit.isTitan ? InitTitanUnit(unit, place, 1) : InitArmyUnit(unit, place);
}

// ---- Building the units ----

UnitBuilder OvrenRTSManager::GetBuilder(const Place& place) const {
    return {place.group, place.parent, place.position, place.group == Attack_Group, place.ranksBelow};
}

Ref<BaseWeapon> OvrenRTSManager::GetWeaponObjectForType(int weaponType, BaseUnitController& unit) {
    return BaseWeapon::Create(weaponType, unit);
}

void OvrenRTSManager::Enlist(const Handle<UnitController>& unit, const Place& place) {
    unit->saveKey = ++unitIndex;
    unit->RTSManager = this;
    place.group == Attack_Group ? unitManager->SaveAttackUnit(unit) : unitManager->SaveDefenderUnit(unit);

    // In the player's first battle, a pod shows how the first unit lands.
    const auto player = Model<PlayerInfoModel>();
    if (!player || !std::exchange(player->InExpeditionGuide, false)) return;
    if (const auto pod = BattleNames::Create("ch_m_QX_DropPod_01_1", AssetManager::Lanceguard_Model_Path)) {
        pod->SetPosition(place.position);
        pod->DestroyAfter(kPodStays);
    }
}

Handle<UnitController> OvrenRTSManager::InitArmyUnit(const BattleUnit& stack, const Place& place) {
    const auto ratios = place.group == Attack_Group ? UnitBuilder::Ratios() : RatiosOf(*mission, GetFightRatio());
    const auto unit = GetBuilder(place).BuildTroop(*ArmyManager::Instance()->GetDataByID(stack.id), ratios);
    Enlist(unit, place);
    return unit;
}

Handle<UnitController> OvrenRTSManager::InitHeroUnit(const BattleUnit& stack, const Place& place, int level) {
    useUnitList.push_back(stack.id);
    const auto hero = GetFighter(stack.id, level);
    const auto unit = GetBuilder(place).BuildHero(*hero, hero->gdsHero->GetModelID());
    // The hero of the second day has twice the health until the first victory, so that players see what she can do.
    constexpr float kDebut = 2;
    const auto tasks = Model<TaskModel>();
    const bool isDebut = place.group == Attack_Group && !isVideo && tasks && tasks->IsDebutOpen() &&
                         stack.id == ServerConfigManager::Instance()->GetSecondDayLandingShow();
    if (isDebut) unit->health = unit->maxHealth = kDebut * unit->maxHealth;
    if (place.group == Attack_Group && stack.Mission)
        unit->reliveCD = static_cast<float>(stack.Mission->GetHeroReliveCD());
    Enlist(unit, place);
    return unit;
}

// Builds the titan as a hero, but with the health and attack of the titan's own level.
Handle<UnitController> OvrenRTSManager::InitTitanUnit(const BattleUnit& stack, const Place& place, int level) {
    const auto titans = Model<TitanModel>();
    const auto titan = titans ? titans->TitanData() : nullptr;
    const auto hero = GetFighter(stack.id, level);
    const auto skin = titans ? titans->GetCurTitanSkinData() : nullptr;
    const auto unit = GetBuilder(place).BuildHero(*hero, skin ? skin->GetModel() : hero->gdsHero->GetModelID());
    unit->isTitan = true;
    const auto strength = TitanLevelUpManager::Instance()->GetDataByID(titan ? titan->level : 1);
    const auto effects = Model<EffectModel>();
    const auto with = [](int value, int bonus) {
        return static_cast<float>(value) * (1 + static_cast<float>(bonus) / EffectModel::MaxPercent);
    };
    unit->health = unit->maxHealth = with(strength->GetPveHp(), effects->GetTitanPveHp());
    unit->weapon->attackDamage = unit->weapon->attackDamageModifier =
        with(strength->GetPveAtt(), effects->GetTitanPveAttack());
    unit->defenseModifyValue = 0;
    Enlist(unit, place);
    if (place.group == Attack_Group) titan_ = unit, titanTime = Clock::GameTime();
    return unit;
}
