/*
 * Carries out the skills that units fire by themselves and, in scenes without an OvrenRTSManager,
 * also sets up the battlefield. PassiveSkillManager decides when a skill fires and calls UseSkill,
 * which deals the area effects through SkillCasting and then hands out the buffs. OnStart settles
 * who runs the battle: either it finds an OvrenRTSManager and builds nothing, or it opens the
 * screen and creates bases, towers and the landing hint from ChapterModel's data. The screen's
 * getters and NotifyEndBattle follow that choice, so before OnStart they find no screen.
 */
#include "battle/passive/RTSManager.h"

#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/SkillCasting.h"
#include "battle/field/UnitBuilder.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/passive/BattleMap.h"
#include "battle/passive/PassiveSkillManager.h"
#include "battle/passive/UnitSelection.h"
#include "battle/screen/Battle.h"
#include "content/AssetManager.h"
#include "gds/Army.h"
#include "gds/FightBuff.h"
#include "gds/FightSkill.h"
#include "gds/HeroNew.h"
#include "gds/Tower.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroData.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(BattleMap, attackWalkPosition, defendWalkPosition, enemyPosition, selfBase, enemyBase, towersGo)
BIND(RTSManager, unitSelection, battleMap, mParentGo, mEnemyGO)

namespace {

constexpr Vector3 kAboveGround{0, 0.3f, 0};
// Seconds until the first check whether the player still needs the hint that shows where to land, and between further
// checks.
constexpr double kHintWaits = 3, kHintLooks = 2;

}  // namespace

// ---- Skills ----

void RTSManager::UseSkill(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit, Vector3 position) {
    // Skills triggered by casting go off before this one takes effect. They come back through
    // UseSkill and notify again; the set casting_ in PassiveSkillManager stops a skill from
    // triggering itself in an endless loop.
    selfUnit.passiveSkillManager->UseSkillNotify();
    UseAoeList(fightSkill, selfUnit, position);
    UseBuffList(fightSkill, selfUnit);
}

void RTSManager::UseAoeList(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit, Vector3 position) {
    SkillCasting{fightSkill, selfUnit, position, /*isPassive=*/true}.UseAoeList();
}

void RTSManager::UseBuffList(const Ovren::GDS::FightSkill& fightSkill, BaseUnitController& selfUnit) {
    const SkillArea area(fightSkill);
    // Each buff looks for its own receivers, because the buff's row, not the skill's, says whom it
    // is meant for. Ids without a row are passed over.
    for (const int32_t id : fightSkill.GetBuffList()) {
        const auto buff = FightBuffManager::Instance()->GetDataByID(id);
        if (!buff) continue;
        if (!area.IsEverywhere()) {
            // A unit that is in the list twice gets AddBuff twice. Bases can be found here too,
            // but get no buff.
            for (const auto& unit : FilterUnitForDistance(*buff, selfUnit, area.angle, area.WholeRadius()))
                if (!unit->isBase) unit->AddBuff(id, &selfUnit);
            continue;
        }
        for (const auto& unit : SkillCasting{fightSkill, selfUnit, Vector3(0)}.FindEverywhere(*buff))
            unit->AddBuff(id, &selfUnit);
        // The search over the whole field is followed by a separate step for the caster. In the
        // branch above, FilterUnitForDistance already includes it.
        if (buff->GetTargetSelf()) selfUnit.AddBuff(id, &selfUnit);
    }
}

std::vector<Handle<BaseUnitController>> RTSManager::FilterUnitForDistance(const Ovren::GDS::FightBuff& fightBuff,
                                                                          BaseUnitController& unit, float effectAngle,
                                                                          float effectSize) const {
    const Vector3 center = unit.Owner().Position();
    auto found = SkillCasting::FindAround(fightBuff, unit, Owner(), effectAngle, effectSize, center);
    if (!fightBuff.GetTargetSelf()) return found;
    // Adds the caster, which stands at distance 0 from the center. The test compares ids, not the
    // units themselves, so another unit in range with the same id is added as well if it passes
    // the angle test.
    for (const auto& other : FindUnitsAround(center, effectSize))
        if (other->id == unit.id &&
            AngleBetween(Owner().Forward(), other->Owner().Position() - Owner().Position()) < effectAngle)
            found.push_back(other);
    return found;
}

Handle<BaseUnitController> RTSManager::GetUseSkillPosition(const Ovren::GDS::FightSkill& fightSkill,
                                                           UnitController& controller, Vector3& position,
                                                           bool isRotationCtrl) {
    // The reach is cut to a whole number before the search: 7.8 becomes 7.
    const auto aim = SkillCasting::FindAim(controller, std::trunc(SkillArea(fightSkill).reach), isRotationCtrl);
    // Directions 1 and 4 use the place that the aim itself yields. The others use the spot where
    // the found unit stands, so they need a unit.
    const bool goesAhead = fightSkill.GetSkillDirection() == 1 || fightSkill.GetSkillDirection() == 4;
    position = goesAhead ? aim.position : aim.unit->Owner().Position();
    return aim.unit;
}

// ---- The screen ----

Handle<Battle> RTSManager::GetScreen() const { return leader_ ? Cast<Battle>(leader_->GetBattleObject()) : battle; }

float RTSManager::GetAddEnergyTime() const { return GetScreen() ? GetScreen()->GetAddEnergyTime() : 0; }

Delegate<void(int)> RTSManager::GetReduceEnergyHandler() const {
    const auto screen = GetScreen();
    if (!screen) return {};
    return {screen.Get(), &Battle::ReduceEnergy};
}

Handle<SceneObject> RTSManager::GetSkillParentObject() const {
    return GetScreen() ? GetScreen()->GetSkillParent() : nullptr;
}

void RTSManager::NotifyEndBattle(EndBattleType endBattleResult) {
    // The flag is set before anyone is told, so if a tower or the screen calls back into this
    // method, that call returns here.
    if (std::exchange(endBattle, true)) return;
    // Covers only the towers from InitTowers; with an OvrenRTSManager the list is empty.
    for (const auto& tower : buildingControllers) tower->EndBattle();
    if (leader_)
        leader_->EndPVEBattle(endBattleResult);
    else if (battle)
        battle->EndBattle(endBattleResult);
}

// ---- Battles without an OvrenRTSManager ----

void RTSManager::OnStart() {
    // If an OvrenRTSManager runs the battle, it creates the towers, and this class must not create them a second time.
    if ((leader_ = SceneObject::FindComponent<OvrenRTSManager>())) return;
    // Without a UIManager the battle has no screen, but bases and towers are still created.
    if (UIManager::Instance()) battle = Cast<Battle>(UIManager::OpenMenuUI(UIName::UI_Battle));
    InitBases();
    InitTowers();
    landerTipsGo = BattleNames::Create("BattleLanderTips", AssetManager::Art_UIEffect_Path);
    landerTipsGo->SetPosition(CalLanderPosition() + kAboveGround);
    // The checks come 3, 5, 7 and so on seconds after the start, until UpdateLanderTipPosition
    // cancels them.
    CallEvery(kHintLooks, &RTSManager::UpdateLanderTipPosition, kHintWaits);
}

// The bases already stand in the map, and only get their values here. The player attacks, so the
// defender's base goes into the list of enemy buildings.
void RTSManager::InitBases() {
    const BattleData& data = *Model<ChapterModel>()->GetBattleData();
    UnitBuilder{Defender_Group}.InitBase(*battleMap->enemyBase, static_cast<float>(data.defenderBaseHp),
                                         static_cast<float>(data.defenderDefenseValue), data.defenderArmorType);
    UnitBuilder{Attack_Group}.InitBase(*battleMap->selfBase, static_cast<float>(data.attackBaseHp),
                                       static_cast<float>(data.attackDefenseValue), data.attackArmorType);
    unitSelection->enemyBuilds.push_back(battleMap->enemyBase);
    unitSelection->selfBuilds.push_back(battleMap->selfBase);
}

void RTSManager::InitTowers() {
    const auto& towers = Model<ChapterModel>()->GetBattleData()->towerIds;
    // The index links a tower id to its place on the map: the ids 5, 0, 7 fill the places 0 and 2,
    // and leave place 1 empty. The map needs a place for each positive id, or at() throws.
    for (size_t i = 0; i < towers.size(); ++i)
        if (towers[i] > 0)
            buildingControllers.push_back(UnitBuilder{Defender_Group, battleMap->towersGo.at(i)}.BuildTower(
                *TowerManager::Instance()->GetDataByID(towers[i]), {}));
}

// Hides the hint that shows where to land, once all of the player's stacks have been landed.
void RTSManager::UpdateLanderTipPosition() {
    // Compares the number of landings with the number of stacks: with 3 stacks, the third landing
    // hides the hint. There is no hint if an OvrenRTSManager runs the battle.
    if (!landerTipsGo || useLanderTeamId.size() < Model<ChapterModel>()->GetMyTroopsData().size()) return;
    landerTipsGo->SetActive(false);
    CancelCall(&RTSManager::UpdateLanderTipPosition);
}

void RTSManager::LoadAttackTroopsByTeamIndex(int teamId, Vector3 position) {
    // The landing is recorded before the check, so that the last one hides the hint at once
    // instead of at the next repeat.
    useLanderTeamId.push_back(teamId);
    UpdateLanderTipPosition();
    // Each of the player's stacks puts a single unit on the field, whatever its count; defenders
    // get as many units as their stack counts.
    for (const auto& stack : Model<ChapterModel>()->GetSelfTroopDataByTeamIndex(teamId))
        InitUnitData(*stack, 1, Attack_Group, position);
}

void RTSManager::LoadDefenderTroops() {
    if (const auto stack = Model<ChapterModel>()->GetCurrentEnemyTroopData())
        InitUnitData(*stack, stack->count, Defender_Group, battleMap->enemyPosition->LocalPosition());
}

void RTSManager::InitUnitData(const BattleUnit& stack, int count, int group, Vector3 position) {
    const bool isPlayers = group == Attack_Group;
    const UnitBuilder builder{group, isPlayers ? mParentGo : mEnemyGO, position, isPlayers};
    for (int i = 0; i < count; ++i) {
        // A hero or titan that FindHero doesn't find is built as a troop, and its id then needs a
        // row in the army table.
        const auto hero = stack.isHero || stack.isTitan ? FindHero(stack.id) : nullptr;
        const auto unit = hero ? builder.BuildHero(*hero, hero->gdsHero->GetModelID())
                               : builder.BuildTroop(*ArmyManager::Instance()->GetDataByID(stack.id), {});
        // The number runs on across stacks and sides: after 3 attackers, the first defender gets
        // 4.
        unit->saveKey = ++unitIndex;
        unit->RTSManager = leader_;
        unit->SetEnabled(bool(leader_));  // without an OvrenRTSManager, the unit only stands there
        unitSelection->AddUnit(unit);
    }
}

bool RTSManager::IsTeamIdUsed(int teamId) const { return std::ranges::count(useLanderTeamId, teamId) > 0; }

// The hint is only hidden after the last landing, not destroyed, so its place can still be read.
Vector3 RTSManager::GetLanderPosition() const { return landerTipsGo ? landerTipsGo->Position() : CalLanderPosition(); }

Vector3 RTSManager::GetTargetPositionForGroup(int group) const {
    // Any group but the attackers gets the place where LoadDefenderTroops puts its units.
    return (group == Attack_Group ? battleMap->attackWalkPosition : battleMap->enemyPosition)->LocalPosition();
}

int RTSManager::GetDefenderCurrentBaseHP() const {
    // Damage can push the health below 0, which is reported as 0. Rounding goes to the nearest
    // whole number, so a base with 0.4 left also reads 0.
    return static_cast<int>(std::lround(std::max(battleMap->enemyBase->health, 0.f)));
}

// Rounds in the same way as the current health, so an undamaged base shows two equal numbers.
int RTSManager::GetDefenderMaxBaseHP() const { return static_cast<int>(std::lround(battleMap->enemyBase->maxHealth)); }
