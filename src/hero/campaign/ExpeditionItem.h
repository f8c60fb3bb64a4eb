#pragma once
#include "city/bag/ItemCell.h"

// A cell that shows a possible reward of a mission. A tap shows its description and how many the player has.
class ExpeditionItem : public ItemCell {
public:
    void InitData(int itemId, int num, bool isFirstKill, UIMaskManager::OvrenUiClickEvent ce);
    // Shows a reward that the player can get at every victory, not only at the first. `item`: a Ref<ItemInfoEntity>.
    void ChangeData(int index, const Value& item) override;
    void ShowItemTips();

private:
    BOUND(ExpeditionItem)
    Handle<SceneObject> firstKillGo;
};
