#pragma once
#include "hero/roster/HeroData.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A skill of a hero: the one in the slot with the cell's number. A tap shows what further stars make of it.
class HeroSkillItem : public BaseItemData {
public:
    void ChangeData(int slot, const Value& item) override;  // a Ref<HeroData>
    void ShowSkill();

private:
    BOUND(HeroSkillItem)
    Handle<Image> itemIcon;
    Handle<Text> itemName, itemDescription, Level;
    Handle<SceneObject> LockObject;
    Ref<HeroData> mHeroData;
};
