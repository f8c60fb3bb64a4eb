#pragma once
#include "hero/roster/skills/HeroSkillText.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A level of a skill with its description.
struct HeroSkillInfo {
    int SkillLevel = 1;
    std::string SkillDes;
    bool IsNowLevel = false;  // whether this level belongs to the hero's current stars
};

// The window with a hero's skill and its effect at each level.
class SkillInfoUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [slot, Ref<HeroData>]

private:
    BOUND(SkillInfoUi)
    Handle<Image> itemIcon;
    Handle<Text> itemName, itemLevel, itemDescription;
    Handle<SceneObject> LockObject;
    Handle<LoopScrollRect> Scroll;
};
