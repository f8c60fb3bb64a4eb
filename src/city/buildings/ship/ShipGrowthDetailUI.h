#pragma once
#include "city/buildings/GrowthRoad.h"
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
class OvrenButton;
class ShipGrowthDetailItem;

// The window with the features and the gift of one level of the main ship.
class ShipGrowthDetailUI : public BaseUI {
public:
    // `parameters`: [GrowthRoad::Step, the level's row of WarshipGrowthReward]
    void InitUIData(const Values& parameters) override;
    void OnClickClaim();

private:
    BOUND(ShipGrowthDetailUI)
    void RefreshState();
    void PlayRewardTween();

    Handle<Text> shipDetailTitle;
    Handle<Image> picture;                              // the ship at this level
    std::vector<Handle<ShipGrowthDetailItem>> details;  // the features that the level unlocks
    std::vector<Handle<ItemInfoDataCell>> rewards;
    Handle<OvrenButton> getBtn;
    Handle<SceneObject> hasGet, noUnlock;
    GrowthRoad::Step shipGrowth;
};
