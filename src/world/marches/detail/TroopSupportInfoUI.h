#pragma once
#include "world/marches/detail/RadarMarchWindow.h"

// A widget that shows the amount of one resource that a transport brings.
class RadarSupportInfo : public Component {
public:
    void InitData(int count);

private:
    BOUND(RadarSupportInfo)
    Handle<Text> amount;
};

// The window about a transport that is on its way to the player.
class TroopSupportInfoUI : public RadarMarchWindow {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TroopSupportInfoUI)
    void RedarSupportDetails(const Msg::RebarArmyInfo& answer);

    std::vector<Handle<RadarSupportInfo>> resources;  // index: a value of ResourcesType
};
