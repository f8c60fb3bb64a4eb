#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a level of a hero's skill, with the number of stars that the hero needs for it.
class HeroSkillInfoItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: a HeroSkillInfo

private:
    BOUND(HeroSkillInfoItem)
    Handle<SceneObject> NowLevel;  // marks the skill level that belongs to the hero's current stars
    Handle<Text> itemLevel, itemDescription;
    std::vector<Handle<Image>> startObjs;
};
