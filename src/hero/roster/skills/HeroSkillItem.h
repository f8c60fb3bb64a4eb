#pragma once
#include "hero/roster/HeroData.h"
#include "ui/widgets/BaseItemData.h"

// A cell that shows a skill of a hero. The cell's index is the slot. A tap shows the effect of further stars.
class HeroSkillItem : public BaseItemData {
public:
    void ChangeData(int slot, const Value& item) override;  // `item`: a Ref<HeroData>
    void ShowSkill();

private:
    BOUND(HeroSkillItem)
    Handle<Image> itemIcon;
    Handle<Text> itemName, itemDescription, Level;
    Handle<SceneObject> LockObject;
    Ref<HeroData> mHeroData;
};
