#pragma once
#include "hero/roster/HeroData.h"

namespace engine {
class Image;
}

// One of the six places for what a hero wears. An empty one shows what belongs there, and whether he can have it.
class HeroEquipSlotItem : public Component {
public:
    void Init(const Ref<HeroData>& hero, int slot);
    void OnClick();

    bool IsCanEquipNow() const;
    // Puts it on, and puts it together first if need be. The action follows when he wears it.
    void OneKeyEquip(Delegate<void()> action);

private:
    BOUND(HeroEquipSlotItem)
    Handle<Image> iconImage, iconBackImage;
    Handle<SceneObject> HadEquipObject;  // he can have it now
    Handle<SceneObject> EqEffect;        // he wears it
    Handle<SceneObject> LockObject;      // his level is too low

    Ref<HeroData> mHeroData;
    int slotid = 0;
};
