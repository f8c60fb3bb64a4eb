#pragma once
#include "city/bag/ItemCell.h"

// Something that can be won at a mission. A tap tells what it is good for, and how many the player has.
class ExpeditionItem : public ItemCell {
public:
    void InitData(int itemId, int num, bool isFirstKill, UIMaskManager::OvrenUiClickEvent ce);
    // A Ref<ItemInfoEntity> for a reward that can be won repeatedly.
    void ChangeData(int index, const Value& item) override;
    void ShowItemTips();

private:
    BOUND(ExpeditionItem)
    Handle<SceneObject> firstKillGo;
};
