#include "app/ServerRecords.h"
#include "battle/field/BaseWeapon.h"
#include "battle/field/BattleBuildingController.h"
#include "battle/field/BattleNames.h"
#include "battle/field/OvrenRTSManager.h"
#include "battle/field/PassiveSkillManager.h"
#include "battle/field/RTSUnitManager.h"
#include "battle/field/UnitController.h"
#include "battle/field/UnitModelConfig.h"
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "engine/render/Renderer.h"
#include "gds/Army.h"
#include "gds/ExpeditionMission.h"
#include "gds/HeroNew.h"
#include "gds/ModelShowParameter.h"
#include "gds/ServerConfig.h"
#include "gds/TitanAppearance.h"
#include "gds/TitanLevelUp.h"
#include "gds/Tower.h"
#include "hero/campaign/ChapterModel.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"

namespace {

constexpr float kBetweenHeroes = 10;  // steps
constexpr float kWaveFarthest = 110;
constexpr double kUntilCombo = 2;          // seconds
constexpr size_t kComboAttributes = 8001;  // the effect for the first attribute; the others follow

float Thousandths(int value) { return static_cast<float>(value) / 1000; }

const char* FolderOf(int camp) {
    return camp == 1 ? AssetManager::Lanceguard_Model_Path : AssetManager::Chaos_Model_Path;
}

// Places in a row: the middle, then one below, one above, and so on.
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

void Arm(BaseUnitController& unit, float attack, float defense) {
    unit.weapon->attackDamage = unit.weapon->attackDamageModifier = attack;
    unit.defenseModifyValue = defense;
}

void SetRange(BaseUnitController& unit, float range) {
    unit.weapon->attackRange = unit.weapon->attacRangeModify = unit.GetModelRadius() + range;
    unit.weapon->CheckSpheres();
}

}  // namespace

// ---- Who stands there from the beginning ----

// How much harder or easier the mission is for a team that is weaker or stronger than it asks for.
float OvrenRTSManager::GetFightRatio() const {
    const auto heroes = Model<HeroModel>();
    int power = 0;
    for (const int id : chapterModel->GetSelectHeroList())
        if (const auto hero = heroes->GetOwnHeroDataForId(id)) power += hero->GetCombateValue();
    const int step = mission->GetRatio2(), steps = step == 0 ? 0 : (power - mission->GetNeedPower()) / step;
    const auto& config = ServerConfigManager::Instance()->GetPveBattleConfig();
    return std::min(std::max(config.at(0) - static_cast<float>(steps), config.at(2)), config.at(3));
}

void OvrenRTSManager::InitBases() {
    const BattleData& data = *chapterModel->GetBattleData();
    const auto init = [&](BattleBuildingController& base, int group, float health, float defense) {
        base.isBase = true;
        base.group = group;
        base.RTSManager = this;
        base.health = base.maxHealth = health;
        base.defenseModifyValue = defense;
    };
    init(*attackBase, Attack_Group, static_cast<float>(data.attackBaseHp), static_cast<float>(data.attackDefenseValue));
    if (mission->GetBOSSID() < 1) {
        init(*defenderBase, Defender_Group,
             mission->GetHpRatio() * static_cast<float>(data.defenderBaseHp) * GetFightRatio(),
             mission->GetDefRatio() * static_cast<float>(data.defenderDefenseValue));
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
    for (size_t i = 0; i < towers.size(); ++i)
        if (towers[i] > 0) InitTower(towers[i], towersGo.at(i));
}

void OvrenRTSManager::InitTower(int id, const Handle<SceneObject>& slot) {
    const auto row = TowerManager::Instance()->GetDataByID(id);
    const auto object =
        CreateModel(row->GetModel(), AssetManager::Model_SubPrefab_Path + row->GetModelGroup() + "/", slot);
    const auto tower = object->GetComponent<BattleBuildingController>();
    tower->id = id;
    tower->saveKey = ++unitIndex;
    tower->group = Defender_Group;
    tower->RTSManager = this;
    tower->isBase = tower->isWeapon = true;
    tower->aoeBlastRange = row->GetAoeBlastRange();
    tower->health = tower->maxHealth = mission->GetHpRatio() * static_cast<float>(row->GetHP()) * GetFightRatio();
    tower->turnSpeed = static_cast<float>(row->GetTurnSpeed());
    tower->attackTargeType = row->GetTargetType();
    tower->passiveSkillManager->InitPassiveSkillData(row->GetSkill());
    tower->weapon = BaseWeapon::Create(row->GetWeaponType(), *tower);
    tower->weapon->attackInterval = tower->weapon->attackIntervalModifier =
        static_cast<float>(row->GetAttackInterval());
    tower->weapon->hurtAngle = static_cast<float>(row->GetHurtAngle());
    tower->weapon->hurtRudius = Thousandths(row->GetHurtRudius());
    Arm(*tower, mission->GetAttRatio() * static_cast<float>(row->GetAttackValue()),
        mission->GetDefRatio() * static_cast<float>(row->GetDefenseValue()));
    SetRange(*tower, static_cast<float>(row->GetAttackRange() / 1000));
    unitManager->SaveDefenderTower(tower);
}

void OvrenRTSManager::InitHeroes() {
    SideBySide places;
    for (const auto& stack : chapterModel->GetMyTroopsData()) {
        if (!stack->isHero) continue;
        InitHeroUnit(*stack, {Attack_Group, mParentGo, originAttackPosition + Vector3(0, 0, places.Next())}, 1);
        places.Take(kBetweenHeroes);
    }
    if (!chapterModel->comboEffect.empty()) CallAfter(kUntilCombo, &OvrenRTSManager::ShowComboEff);
}

// The player sees that they fight well together.
void OvrenRTSManager::ShowComboEff() {
    for (const int id : chapterModel->GetSelectHeroList())
        if (const auto hero = GetHeroControllerForId(id))
            BattleNames::Create("EF_combo_scenes", AssetManager::Art_ModelEffect_Path, &hero->Owner());
}

// ---- Who comes later ----

void OvrenRTSManager::LoadAttackTroopsByTeamIndex(int teamIndex, Vector3 position) {
    for (const auto& stack : chapterModel->GetSelfTroopDataByTeamIndex(teamIndex))
        InitUnitData(*stack, {Attack_Group, mParentGo, {position.x, 0, position.z}});
}

void OvrenRTSManager::LoadDefenderTroops() {
    const auto stack = chapterModel->GetCurrentEnemyTroopData();
    if (!stack) return;
    Vector3 position = enemyPosition->LocalPosition();
    position.x = std::min(position.x - 5 * enemyPosition->LocalScale().x, kWaveFarthest);
    InitUnitData(*stack, {Defender_Group, mEnemyGo, position});
}

// The player's units leave their craft together; the others come side by side.
void OvrenRTSManager::InitUnitData(const BattleUnit& stack, const Place& place) {
    SideBySide places;
    for (int i = 0; i < stack.count; ++i) {
        Place own = place;
        own.position.z += places.Next();
        const auto unit = InitUnit(stack, own);
        if (place.group == Defender_Group) places.Take(2 * unit->GetModelRadius());
    }
}

Handle<UnitController> OvrenRTSManager::InitUnit(const BattleUnit& unit, const Place& place) {
    if (unit.isHero) return InitHeroUnit(unit, place, 1);
    return unit.isTitan ? InitTitanUnit(unit, place) : InitArmyUnit(unit, place);
}

// ---- Building them ----

// The model stands in a template of its own that makes a fighter of it.
Handle<SceneObject> OvrenRTSManager::CreateModel(const std::string& name, const std::string& folder,
                                                 const Handle<SceneObject>& parent) {
    const auto object = BattleNames::Create(name + "_Parent", AssetManager::Model_ParentPrefab_Path, parent);
    const auto model = BattleNames::Create(name, folder, object);
    if (const auto config = model->GetComponent<UnitModelConfig>())
        object->GetComponent<BaseUnitController>()->modelConfigs.push_back(config);
    return object;
}

// What heroes and troops have in common.
template <class Row>
Handle<UnitController> OvrenRTSManager::InitUnitController(const Row& row, int modelShowId, const Place& place) {
    const auto look = ModelShowParameterManager::Instance()->GetDataByID(modelShowId);
    const Handle<SceneObject> object = CreateModel(look->GetBattelModel(), FolderOf(row.GetArmsCamp()), place.parent);
    object->SetLocalPosition(place.position);
    const auto unit = object->GetComponent<UnitController>();
    unit->id = row.GetID();
    unit->saveKey = ++unitIndex;
    unit->group = place.group;
    unit->RTSManager = this;
    unit->originSpeed = Thousandths(row.GetMoveSpeed());
    unit->acceleration = row.GetAcceleration();
    unit->turnSpeed = static_cast<float>(row.GetTurnSpeed());
    unit->canJump = row.GetIsJump();
    unit->fallTime = Thousandths(row.GetFallTime());
    unit->moveType = row.GetMoveType();
    unit->attackTargeType = row.GetTargetType();
    unit->permanentSoundName = row.GetAppearMusic();
    unit->moveSoundName = row.GetMoveMusic();
    unit->weapon = BaseWeapon::Create(row.GetWeaponType(), *unit);
    unit->weapon->attackInterval = unit->weapon->attackIntervalModifier = static_cast<float>(row.GetAttackInterval());
    unit->weapon->hurtAngle = static_cast<float>(row.GetHurtAngle());
    unit->weapon->hurtRudius = Thousandths(row.GetHurtRudius());
    unitManager->SaveUnit(unit);
    return unit;
}

Handle<UnitController> OvrenRTSManager::InitArmyUnit(const BattleUnit& stack, const Place& place) {
    const auto row = ArmyManager::Instance()->GetDataByID(stack.id);
    const auto unit = InitUnitController(*row, row->GetModelID(), place);
    unit->passiveSkillManager->InitPassiveSkillData(row->GetSkill_1());
    auto health = static_cast<float>(row->GetHPMax()), attack = static_cast<float>(row->GetAttackValue());
    auto defense = static_cast<float>(row->GetDefenseValue());
    if (place.group != Attack_Group) {
        health *= mission->GetHpRatio() * GetFightRatio();
        attack *= mission->GetAttRatio();
        defense *= mission->GetDefRatio();
    }
    const int building = row->GetBuildId();
    const auto& skills = row->GetSkill_1();
    unit->health = unit->maxHealth = chapterModel->GetPVETroopHP(health, building, skills);
    Arm(*unit, chapterModel->GetPVEAttackVal(attack, building, skills),
        chapterModel->GetPVEDefenderVal(defense, building, skills));
    SetRange(*unit, Thousandths(row->GetAttackRange()));
    return unit;
}

Handle<UnitController> OvrenRTSManager::InitHeroUnit(const BattleUnit& stack, const Place& place, int level) {
    useUnitList.push_back(stack.id);
    auto hero = stack.isNpc ? nullptr : Model<HeroModel>()->GetOwnHeroDataForId(stack.id);
    if (!hero) hero = MakeRef<HeroData>(MakeRef<Msg::Hero>(Msg::Hero{.heroId = stack.id, .level = level}), false);
    const auto unit = InitHero(*hero, hero->gdsHero->GetModelID(), place);
    if (place.group == Attack_Group && stack.Mission)
        unit->reliveCD = static_cast<float>(stack.Mission->GetHeroReliveCD());
    return unit;
}

Handle<UnitController> OvrenRTSManager::InitHero(const HeroData& hero, int modelShowId, const Place& place) {
    const auto unit = InitUnitController(*hero.gdsHero, modelShowId, place);
    unit->isHero = true;
    unit->passiveSkillManager->InitPassiveSkillData(hero.GetPassiveSkillIds());
    for (size_t i = 0; i < unit->attributes.size(); ++i)
        unit->attributes[i] = static_cast<float>(hero.GetAttrbuteValueByType(static_cast<int>(i)));
    if (place.group == Attack_Group)
        for (const auto& [effect, value] : chapterModel->comboEffect)
            if (const size_t index = static_cast<size_t>(effect) - kComboAttributes; index < unit->attributes.size())
                unit->attributes[index] += static_cast<float>(value);
    unit->health = unit->maxHealth = static_cast<float>(hero.GetHpMaxOnEquip());
    unit->weapon->critDam = hero.GetCritDam();
    Arm(*unit, static_cast<float>(hero.GetAttackValueOnEquip()), static_cast<float>(hero.GetDeffenceValueOnEquip()));
    SetRange(*unit, static_cast<float>(hero.GetAttackRange()));
    if (place.group == Defender_Group && unit->heroFlag)
        unit->heroFlag->SetMaterial(
            AssetManager::Instance()->LoadMaterial("EF_Mat_Projector_Red", AssetManager::Art_EffectMaterial_Path));
    return unit;
}

// He is a hero who fights with the strength of his own levels.
Handle<UnitController> OvrenRTSManager::InitTitanUnit(const BattleUnit& stack, const Place& place) {
    const auto titans = Model<TitanModel>();
    const auto titan = titans ? titans->Get<Msg::TitanInfo>() : nullptr;
    const HeroData hero(MakeRef<Msg::Hero>(Msg::Hero{.heroId = stack.id, .level = 1}), false);
    const auto skin = TitanAppearanceManager::Instance()->GetDataByID(titan ? titan->curSkin : 0);
    const auto unit = InitHero(hero, skin ? skin->GetModel() : hero.gdsHero->GetModelID(), place);
    unit->isTitan = true;
    const auto strength = TitanLevelUpManager::Instance()->GetDataByID(titan ? titan->level : 1);
    const auto effects = Model<EffectModel>();
    const auto with = [](int value, int bonus) {
        return static_cast<float>(value) * (1 + static_cast<float>(bonus) / EffectModel::MaxPercent);
    };
    unit->health = unit->maxHealth = with(strength->GetPveHp(), effects->GetTitanPveHp());
    Arm(*unit, with(strength->GetPveAtt(), effects->GetTitanPveAttack()), 0);
    return unit;
}
