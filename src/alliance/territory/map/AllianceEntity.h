#pragma once
#include "world/map/entities/OvrenEntity.h"

// The fire on the model of an alliance's building.
class AllianceBuildingEffect : public Component {
public:
    void ShowFire(bool show);

private:
    BOUND(AllianceBuildingEffect)
    Handle<SceneObject> fire;
};

// A building of an alliance on the world map.
class AllianceEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void SetHUDInfo() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;
    void DestroyModel() override;

    void ChangeMainCityState(const Msg::WorldNodeData& node);
    void ShipFire(bool on);

private:
    Handle<AllianceBuildingEffect> effect;
};
