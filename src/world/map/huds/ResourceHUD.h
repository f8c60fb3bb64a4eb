#pragma once
#include "core/OvrenUtils.h"
#include "world/map/huds/BaseHUD.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// The level of a deposit, and a bubble while somebody gathers there.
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
    AllianceRelationState state = AllianceRelationState::Self;  // of who gathers; a free one looks like the player's
};
