#pragma once
#include "core/OvrenUpdateManager.h"
#include "world/features/monsters/MonsterAnimationManager.h"
#include "world/map/entities/OvrenEntity.h"

// Base class of monsters and bosses on the map. After a defeat, the model stays for some seconds.
class BeastEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    void ReLoadModel() override;
    void DestroyModel() override {}  // does nothing, because DelayDestroyModel removes the model
    void Recycle() override { SelfRecycle(0); }

protected:
    // Returns the HUD and the ring below the model to their pools at once, and removes the model after `time` seconds.
    void SelfRecycle(int time);
    virtual void DelayDestroyModel();
    void LogMissingModel() const;

private:
    bool isDying_ = false;
};

// A monster or boss whose model has animations for standing, fighting and dying.
class AnimatedBeastEntity : public BeastEntity, public IOvrenUpdate {
public:
    using BeastEntity::BeastEntity;

    void ReLoadModel() override;
    void Battle() override;
    bool BattleResult() override;
    void OnUpdate() override;

protected:
    void DelayDestroyModel() override;

    template <class Row>
    void LookLike(const Ref<Row>& monster) {
        if (!monster) return LogMissingModel();
        SetModelConfig(monster->GetMapModel());
        clips_ = {monster->GetAttack(), monster->GetDie(), monster->GetIdle(), monster->GetRun()};
    }

    Handle<MonsterAnimationManager> manager;

private:
    AnimationName clips_;
};

// A monster on the map. It explodes when it is beaten.
class MonsterEntity : public AnimatedBeastEntity {
public:
    using AnimatedBeastEntity::AnimatedBeastEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    bool BattleResult() override;
    void PlayDieState();

private:
    void DelayDestroyModel() override;

    Handle<SceneObject> monsterEffect;
};

// A boss that needs many attacks.
class MonsterBossEntity : public AnimatedBeastEntity {
public:
    using AnimatedBeastEntity::AnimatedBeastEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
};

// A boss that only rallies can attack.
class MonsterGroupBossEntity : public BeastEntity {
public:
    using BeastEntity::BeastEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    bool BattleResult() override;
};
