#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Shows one of the results that ShipUpgradeServices holds.
class LevelUpResultItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(LevelUpResultItem)
    Handle<Text> levelName, name;
    Handle<SceneObject> isNew;
};
