#pragma once
#include "world/map/huds/BaseHUD.h"

class AllianceLogoImageGroup;

// The label of an alliance's building on the map: the alliance and the building's name.
class AllianceBuildingHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override;
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;
    void UpdateAllianceFlag(const std::string& flag);
    void SetAllianceName(const std::string& text);
    void UpdateNameColor(Color color);

private:
    BOUND(AllianceBuildingHUD)
    Handle<Text> nameText;
    Handle<AllianceLogoImageGroup> logo;
};
