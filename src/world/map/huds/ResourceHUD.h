#pragma once
#include "core/OvrenUtils.h"
#include "world/map/huds/BaseHUD.h"

// The label of a deposit: its level, and a bubble while a march gathers there.
class ResourceHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    bool UseConfigColor() const override { return state == AllianceRelationState::Self; }

    void SetLevel(int level);
    void SetFlag(std::string_view name);

private:
    BOUND(ResourceHUD)

    Handle<Image> flagImage;
    Handle<Text> levText;
    // The player's relation to the owner of the gathering march; Self while no march gathers.
    AllianceRelationState state = AllianceRelationState::Self;
};
