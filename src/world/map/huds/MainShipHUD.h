#pragma once
#include "world/map/huds/BaseHUD.h"

// The label of a city: its owner and its level.
class MainShipHUD : public BaseHUD {
public:
    void InitData(const Ref<Msg::WorldNodeData>& node) override { UpdateData(node); }
    void UpdateData(const Ref<Msg::WorldNodeData>& node) override;

private:
    BOUND(MainShipHUD)

    Handle<Text> playerNameText, playerLevText;
};
