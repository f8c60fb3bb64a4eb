#pragma once
#include "world/map/entities/OvrenEntity.h"

// A deposit, where marches gather.
class ResourceEntity : public OvrenEntity {
public:
    using OvrenEntity::OvrenEntity;

    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void ReLoadModel() override;
    void SetHUDInfo() override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node, bool isUpdate) override;
    void DestroyModel() override;

private:
    void ShowDiggers();  // shows people at work while a march gathers here

    Handle<SceneObject> diggers_;
};
