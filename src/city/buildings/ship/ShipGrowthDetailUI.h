#pragma once
#include "city/buildings/GrowthRoad.h"
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
class OvrenButton;
class ShipGrowthDetailItem;
namespace engine {
class Text;
}

// What a level of the main ship brings, and its gift.
class ShipGrowthDetailUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [a row of the table]
    void OnClickClaim();

private:
    BOUND(ShipGrowthDetailUI)
    void RefreshState();
    void PlayRewardTween();

    Handle<Text> shipDetailTitle;
    std::vector<Handle<ShipGrowthDetailItem>> details;  // what the level opens
    std::vector<Handle<ItemInfoDataCell>> rewards;
    Handle<OvrenButton> getBtn;
    Handle<SceneObject> hasGet, noUnlock;
    GrowthRoad::Step shipGrowth;
};
