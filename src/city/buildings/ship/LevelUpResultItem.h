#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell with a result of the main ship's next level. It finds the result in ShipUpgradeServices by its index. No list
// uses this cell at present.
class LevelUpResultItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(LevelUpResultItem)
    Handle<Text> levelName, name;
    Handle<SceneObject> isNew;
};
