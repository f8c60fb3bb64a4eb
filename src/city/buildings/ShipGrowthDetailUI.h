#pragma once
#include "city/buildings/GrowthRoad.h"
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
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

    Handle<Text> shipDetailTitle, title, desc;
    std::vector<Handle<BaseItemData>> details;  // what the level opens
    std::vector<Handle<ItemInfoDataCell>> rewards;
    Handle<SceneObject> getBtn, hasGet;
    GrowthRoad::Step shipGrowth;
};
