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
    void ShowHolders(const Msg::WorldNodeData& node) const;  // shows the flags of the alliance that holds the castle

    Handle<TroopModelEffect> effectControl;
};

// A stronghold in front of the king's city. It is shown in the same way as the castle of a state.
class WorldBarrackEntity : public WorldStateEntity {
public:
    using WorldStateEntity::WorldStateEntity;
};
