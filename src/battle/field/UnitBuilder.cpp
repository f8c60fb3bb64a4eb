#include "battle/field/UnitBuilder.h"

#include "battle/field/BattleHeroes.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/looks/BaseSubUnit.h"
#include "battle/field/looks/UnitModelConfig.h"
#include "battle/field/units/BattleBuildingController.h"
#include "battle/field/units/UnitController.h"
#include "battle/field/weapons/BaseWeapon.h"
#include "battle/passive/PassiveSkillManager.h"
#include "content/AssetManager.h"
#include "engine/render/Renderer.h"
#include "gds/Army.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "gds/Tower.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroData.h"
#include "hero/roster/HeroRegalia.h"
#include "net/ModelManager.h"

namespace {

using BattleNames::Thousandths;

constexpr float kFan = 0.6f;  // size of the fan of emblems behind a hero, which would otherwise hide the hero

const char* FolderOf(int camp) {
    if (camp == 1) return AssetManager::Lanceguard_Model_Path;
    return camp == 2 ? AssetManager::Chaos_Model_Path : "";
}

// Sets the values of a unit and its weapon that heroes, troops and towers have in common.
template <class Row>
void Equip(BaseUnitController& unit, const Row& row) {
    unit.id = unit.team = row.GetID();
    unit.turnSpeed = static_cast<float>(row.GetTurnSpeed());
    unit.armorType = row.GetArmorType();
    unit.attackTargeType = row.GetTargetType();
    unit.weaponType = row.GetWeaponType();
    unit.weapon = OvrenRTSManager::GetWeaponObjectForType(unit.weaponType, unit);
    BaseWeapon& weapon = *unit.weapon;
    weapon.attackInterval = weapon.attackIntervalModifier = static_cast<float>(row.GetAttackInterval());
    weapon.hurtAngle = static_cast<float>(row.GetHurtAngle());
    weapon.hurtRudius = Thousandths(row.GetHurtRudius());
    weapon.hurtLength = static_cast<float>(row.GetHurtLength());
    weapon.hurtWidth = static_cast<float>(row.GetHurtWidth());
}

void SetValues(BaseUnitController& unit, float health, float attack, float defense, float range) {
    unit.health = unit.maxHealth = health;
    unit.defenseModifyValue = defense;
    unit.weapon->attackDamage = unit.weapon->attackDamageModifier = attack;
    unit.weapon->attackRange = unit.weapon->attacRangeModify = unit.GetModelRadius() + range;
    unit.weapon->CheckSpheres();
}

void AddModelConfig(BaseUnitController& unit, const SceneObject& model) {
    if (const auto config = model.GetComponent<UnitModelConfig>()) unit.modelConfigs.push_back(config);
}

}  // namespace

// Creates an object from the XML file `name`_Parent, which has the components of a fighter, and the model `name` inside
// it. Returns the outer object.
Handle<SceneObject> UnitBuilder::CreateModel(const std::string& name, const std::string& folder) const {
    const auto object = BattleNames::Create(name + "_Parent", AssetManager::Model_ParentPrefab_Path, parent);
    object->SetLocalPosition(position);
    const auto unit = object->GetComponent<BaseUnitController>();
    unit->group = group;
    AddModelConfig(*unit, *BattleNames::Create(name, folder, unit->figure ? unit->figure : object));
    return object;
}

Handle<UnitController> UnitBuilder::InitUnitController(int modelShowId, const std::vector<std::string>& subNames,
                                                       const std::string& folder) const {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(modelShowId);
    const auto unit = CreateModel(look->GetBattelModel(), folder)->GetComponent<UnitController>();
    unit->signal = look->GetInterMusic();
    for (const std::string& name : subNames) {
        const auto model = BattleNames::Create(name, folder, parent);
        if (!model) continue;
        model->SetPosition(unit->Owner().Position());
        unit->subUnit = model->AddComponent<BaseSubUnit>();
        AddModelConfig(*unit, *model);
    }
    return unit;
}

template <class Row>
Handle<UnitController> UnitBuilder::BuildFighter(const Row& row, int modelShowId) const {
    const auto unit = InitUnitController(modelShowId, row.GetSubModel(), FolderOf(row.GetArmsCamp()));
    Equip(*unit, row);
    unit->weapon->attackType = row.GetAttackType();
    unit->originSpeed = Thousandths(row.GetMoveSpeed());
    unit->acceleration = row.GetAcceleration();
    unit->canJump = row.GetIsJump();
    unit->fallTime = Thousandths(row.GetFallTime());
    unit->moveType = row.GetMoveType();
    unit->alwaysLookAtTarget = row.GetTankAttackTarget();
    unit->subOffsets = row.GetSubModelCoordinate();
    unit->permanentSoundName = row.GetAppearMusic();
    unit->moveSoundName = row.GetMoveMusic();
    return unit;
}

Handle<UnitController> UnitBuilder::BuildTroop(const Ovren::GDS::Army& row, const Ratios& ratios) const {
    // The models of a kind have consecutive ids, in the order of their ranks.
    const auto unit = BuildFighter(row, row.GetModelID() - std::min(ranksBelow, row.GetUnitRank() - 1));
    unit->name = row.GetUnitName();
    unit->weapon->hurtLength /= 1000;
    unit->weapon->hurtWidth /= 1000;
    const auto& skills = row.GetSkill_1();
    unit->passiveSkillManager->InitPassiveSkillData(skills);
    const auto campaign = Model<ChapterModel>();
    const int building = row.GetBuildId();
    const float health = ratios.health * static_cast<float>(row.GetHPMax()),
                attack = ratios.attack * static_cast<float>(row.GetAttackValue()),
                defence = ratios.defense * static_cast<float>(row.GetDefenseValue());
    SetValues(*unit, campaign->GetPVETroopHP(health, building, skills, isPlayers),
              campaign->GetPVEAttackVal(attack, building, skills, isPlayers),
              campaign->GetPVEDefenderVal(defence, building, skills, isPlayers), Thousandths(row.GetAttackRange()));
    return unit;
}

Handle<UnitController> UnitBuilder::BuildHero(const HeroData& hero, int modelShowId) const {
    const auto unit = BuildFighter(*hero.gdsHero, modelShowId);
    unit->name = hero.gdsHero->GetHeroName();
    unit->isHero = true;
    if (const auto regalia = unit->Owner().GetComponentInChildren<HeroRegalia>()) {
        regalia->Wear(hero);
        for (const auto& part : regalia->Fan())
            if (part) part->SetLocalScale(Vector3(kFan));
    }
    unit->voice = ModelShowParameterManager::Instance()->GetDataByID(modelShowId)->GetHeroActDelay();
    unit->passiveSkillManager->InitPassiveSkillData(hero.GetPassiveSkillIds());
    unit->attributes = AttributesOf(hero, isPlayers);
    unit->weapon->critDam = hero.GetCritDam();
    SetValues(*unit, static_cast<float>(hero.GetHpMaxOnEquip()), static_cast<float>(hero.GetAttackValueOnEquip()),
              static_cast<float>(hero.GetDeffenceValueOnEquip()), static_cast<float>(hero.GetAttackRange()));
    if (isPlayers)
        unit->InitModelPosition();
    else if (unit->heroFlag)
        unit->heroFlag->SetMaterial(FigureLook::Load("EF_Mat_Projector_Red"));
    return unit;
}

Handle<BattleBuildingController> UnitBuilder::BuildTower(const Ovren::GDS::Tower& row, const Ratios& ratios) const {
    const std::string folder = AssetManager::Model_SubPrefab_Path + row.GetModelGroup() + "/";
    const auto tower = CreateModel(row.GetModel(), folder)->GetComponent<BattleBuildingController>();
    Equip(*tower, row);
    tower->isBase = tower->isWeapon = true;
    tower->aoeBlastRange = row.GetAoeBlastRange();
    tower->weapon->attackType = row.GetTargetType();
    tower->passiveSkillManager->InitPassiveSkillData(row.GetSkill());
    SetValues(*tower, ratios.health * static_cast<float>(row.GetHP()),
              ratios.attack * static_cast<float>(row.GetAttackValue()),
              ratios.defense * static_cast<float>(row.GetDefenseValue()),
              static_cast<float>(row.GetAttackRange() / 1000));
    return tower;
}

void UnitBuilder::InitBase(BattleBuildingController& base, float health, float defense, int armorType) const {
    base.isBase = true;
    base.group = base.team = group;
    base.health = base.maxHealth = health;
    base.defenseModifyValue = defense;
    base.armorType = armorType;
}
