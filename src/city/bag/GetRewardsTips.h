#pragma once
#include "ui/windows/RewardPopup.h"

class ItemInfoDataCell;

// Shows what the player has got. The items come up one after the other and fly to where they belong.
class GetRewardsTips : public RewardPopup {
public:
    void InitUIData(const Values& parameters) override;  // a Ref<ItemInfoEntity> for each item
    void CloseUI() override;
    void CloseBlock(bool isShow) override;

private:
    BOUND(GetRewardsTips)
    void FadeGround();

    std::vector<Handle<ItemInfoDataCell>> items;
    Handle<SceneObject> BlockObj;
    Handle<CanvasGroup> ground;
};
