#pragma once
#include "world/map/entities/OvrenEntity.h"

class TroopModelEffect;

// The castle of a state. It shines while it can't be attacked.
class WorldStateEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;
    void Recycle() override;

private:
    void ChangeEffectState(const Msg::WorldNodeData& node);

    Handle<TroopModelEffect> effectControl;
};

// A stronghold before the king's city, which is fought for in the same way.
class WorldBarrackEntity : public WorldStateEntity {
public:
    using WorldStateEntity::WorldStateEntity;
};
