#pragma once
#include "ui/windows/RewardPopup.h"

class ItemInfoDataCell;

// The popup that shows the player's rewards. The items appear one after the other and fly to where they belong.
class GetRewardsTips : public RewardPopup {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<ItemInfoEntity> for each item]
    void CloseUI() override;
    void CloseBlock(bool isShow) override;

private:
    BOUND(GetRewardsTips)
    void KeepSmall();
    void FadeGround();

    std::vector<Handle<ItemInfoDataCell>> items;
    Handle<SceneObject> BlockObj, row;
    Handle<CanvasGroup> ground;
};
