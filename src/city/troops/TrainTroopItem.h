#pragma once
#include "city/troops/TroopModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

class TroopPortrait;

// A list cell that shows a kind of soldiers that a barracks trains. Marks show whether it is locked or can be promoted.
class TrainTroopItem : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TroopModel::Unit
    void OnClick() override { SelectArmy(); }
    void SelectArmy();  // selects this cell; a tap on the selected cell doesn't deselect it

    TroopModel::Unit GetItemData() const { return army; }
    bool IsLockStatus() const { return islock; }
    bool IsCanUpgrade() const { return isCanUpgrade; }

private:
    BOUND(TrainTroopItem)
    Handle<TroopPortrait> icon;
    Handle<Text> level;
    Handle<SceneObject> lockGo, upgradeGo;

    TroopModel::Unit army;
    bool islock = false, isCanUpgrade = false;
};
