#pragma once
#include "city/bag/ItemCell.h"

// Something that can be won at a mission. A tap tells what it is good for, and how many the player has.
class ExpeditionItem : public ItemCell {
public:
    void InitData(int itemId, int num, bool isFirstKill, UIMaskManager::OvrenUiClickEvent ce);
    void ChangeData(int index, const Value& item) override;  // a Ref<ItemInfoEntity> that can be won again and again
    void ShowItemTips();

private:
    BOUND(ExpeditionItem)
    Handle<SceneObject> firstKillGo;
};
