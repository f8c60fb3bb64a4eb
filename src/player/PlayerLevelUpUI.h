#pragma once
#include "core/OvrenUtils.h"
#include "ui/windows/BaseUI.h"

struct ItemInfoEntity;

// The window that celebrates a new level of the player, with the rewards for all levels since the last time.
class PlayerLevelUpUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnExit() override;
    void CloseUI() override { Close(); }
    void Close();

private:
    BOUND(PlayerLevelUpUI)
    void CollectRewards(int before, int now);

    Handle<Image> PlayerIcon;
    Handle<Text> OldLevel, CurLevel, StrategicPoint;
    Handle<SceneObject> UpgradeItem;  // parent of the rewards
    OvrenUtils::Cells cells_;
    std::vector<Ref<ItemInfoEntity>> entities;
};
