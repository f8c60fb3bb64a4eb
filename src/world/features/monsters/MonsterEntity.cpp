/*
 * Shows monsters and bosses on the map and keeps their models for a while after a defeat. InitData
 * picks the model and, for animated kinds, the clip names from the tables; ReLoadModel then loads
 * the model and starts the clips. A defeat goes through BattleResult to SelfRecycle, which gives
 * back the label at once and sets an alarm for the model. All removal of models ends in
 * DelayDestroyModel, where each class first cleans up what it has attached and then calls its
 * base.
 */
#include "world/features/monsters/MonsterEntity.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "gds/Boss.h"
#include "gds/Monster.h"
#include "world/map/MapGridManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/EntityKind.h"

namespace {

constexpr int kMonsterDyingTime = 11, kGroupBossDyingTime = 10;  // seconds for which the model stays after the defeat
constexpr const char* kMonsterExplosion = "ef_Model_ChaosR1_Explosion";

const EntityKind kMonsters = EntityKind::For<MonsterEntity>({GameDataType::World_Monster}, "MonsterHUD");
const EntityKind kBosses = EntityKind::For<MonsterBossEntity>({GameDataType::World_Monster_Boss}, "MonsterHUD");
const EntityKind kGroupBosses = EntityKind::For<MonsterGroupBossEntity>(
    {GameDataType::World_GroupBoss_Smaller, GameDataType::World_GroupBoss}, "MonsterBossHUD");

}  // namespace

// ---- All monsters and bosses ----

void BeastEntity::LogMissingModel() const {
    OvrenDebug::Log(fmt::format("World_Monster  model not exist:{}", NodeData->cid));
}

void BeastEntity::ReLoadModel() {
    OvrenEntity::ReLoadModel();
    // There is no configuration if InitData found no row for the monster; then no model is loaded.
    if (!modelConfig) return LogMissingModel();
    LoadModel(modelConfig->GetModel(), AssetManager::Art_ShipNPC_Path);
    ShowFront();
}

void BeastEntity::SelfRecycle(int time) {
    // Has to name the base class: the virtual Recycle of this class calls SelfRecycle again and
    // would never end.
    OvrenEntity::Recycle();
    isDying_ = time != 0;
    if (!isDying_) return DelayDestroyModel();
    // Alarms are found by their names. The prefix distinguishes this one from the alarm of a city that lands on the
    // same tile.
    const std::string alarm = fmt::format("death {}", MapGridManager::GridPoint2Key(NodeData->point));
    OvrenTimeManager::Instance()->AddAlarm(alarm, OvrenUtils::GetCurrentSeverTime() + time, [self = Handle(this)] {
        // The handle covers an entity that is gone by then. The exchange covers one that was
        // recycled with a time of 0 meanwhile: its flag is false and its model already removed, so
        // the alarm must do nothing.
        if (!self || !std::exchange(self->isDying_, false)) return;
        self->DelayDestroyModel();
        self->RecycleAfterBattle();
    });
}

// Calls the base version by name, because the override in this class is empty.
void BeastEntity::DelayDestroyModel() { OvrenEntity::DestroyModel(); }

// ---- Monsters and bosses with an animated model ----

void AnimatedBeastEntity::ReLoadModel() {
    BeastEntity::ReLoadModel();
    // Not every model has an animation manager, so the other methods check for null.
    manager = entityModel ? entityModel->GetComponentInChildren<MonsterAnimationManager>() : nullptr;
    if (manager) manager->InitAnimation(clips_);
    OvrenUpdateManager::Instance()->AddListener(this);
}

void AnimatedBeastEntity::OnUpdate() {
    if (manager) manager->OnUpdate();
}

void AnimatedBeastEntity::Battle() {
    if (manager) manager->Play(MonsterAnimation::Attack);
}

bool AnimatedBeastEntity::BattleResult() {
    // The current clip may finish first, but holds up the death for about 6 seconds at most. With
    // 11 seconds until the removal, at least about 5 remain for dying.
    if (manager) manager->PrePlay(MonsterAnimation::Die);
    SelfRecycle(kMonsterDyingTime);
    return true;
}

void AnimatedBeastEntity::DelayDestroyModel() {
    if (OvrenUpdateManager::Instance()) OvrenUpdateManager::Instance()->RemoveListener(this);
    // Clears the queued death. Otherwise the next monster with this model would start with it,
    // because InitAnimation plays a queued clip first.
    if (manager) manager->PrePlay(MonsterAnimation::None);
    manager = nullptr;  // the animation manager belongs to the model, which may be used again for another monster
    BeastEntity::DelayDestroyModel();
}

// ---- The kinds ----

void MonsterEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    LookLike(MonsterManager::Instance()->GetDataByID(node->cid));
}

bool MonsterEntity::BattleResult() {
    AnimatedBeastEntity::BattleResult();
    // The model is still there, since the base class only sets an alarm. The check for an existing
    // effect prevents a second explosion if the result comes twice.
    if (entityModel && !monsterEffect)
        monsterEffect = MapEffectManager::Instance()->LoadUnder(entityModel, kMonsterExplosion,
                                                                AssetManager::Art_ExplosionEffect_Path);
    return true;
}

void MonsterEntity::PlayDieState() {
    if (!manager) return;
    manager->Play(MonsterAnimation::Die);
    // Queues the clip that already plays, which stops OnUpdate from going on to idling or running.
    manager->PrePlay(MonsterAnimation::Die);
}

void MonsterEntity::DelayDestroyModel() {
    // The effect hangs below the model, so it goes first. Setting the member to null lets the
    // entity explode again in a later fight.
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(monsterEffect, nullptr), kMonsterExplosion);
    AnimatedBeastEntity::DelayDestroyModel();
}

void MonsterBossEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    LookLike(BossManager::Instance()->GetDataByID(node->cid));
}

void MonsterGroupBossEntity::InitData(const Ref<Msg::WorldNodeData>& node) {
    OvrenEntity::InitData(node);
    const auto monster = BossManager::Instance()->GetDataByID(node->cid);
    monster ? SetModelConfig(monster->GetMapModel()) : LogMissingModel();
}

bool MonsterGroupBossEntity::BattleResult() {
    // This kind has no clips and no explosion; its model just stays for 10 seconds.
    SelfRecycle(kGroupBossDyingTime);
    return true;
}
