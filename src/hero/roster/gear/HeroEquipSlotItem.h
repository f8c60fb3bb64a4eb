#pragma once
#include "hero/roster/HeroData.h"

namespace Ovren::GDS {
class HeroColourItem;
}
namespace engine {
class Image;
}

// One of the six places for what a hero wears. An empty one shows what belongs there, and whether he can have it.
class HeroEquipSlotItem : public Component {
public:
    void Init(const Ref<HeroData>& hero, int slot);
    void OnClick();       // explains what he wears, or shows how to get it
    void ComposeEquip();  // the latter, unless his page is celebrating
    void ShowOrigion();

    bool GetSureState() const { return isCanCLick; }  // he wears a piece here
    void SetSureCanUpStae();                          // ticks it then
    const Image& GetIcon() const { return *iconImage; }

    bool IsCanEquipNow() const;
    // Puts it on, and puts it together first if need be. The action follows when he wears it.
    void OneKeyEquip(Delegate<void()> action);

private:
    BOUND(HeroEquipSlotItem)
    void ShowEmpty(const Ovren::GDS::HeroColourItem& piece);
    void PlayEffectImate();
    void CloseEffect();

    Handle<Image> iconImage, iconBackImage;
    Handle<SceneObject> HadEquipObject;  // he can have it now
    Handle<SceneObject> EqEffect;        // he wears it
    Handle<SceneObject> LockObject;      // his level is too low

    Handle<SceneObject> CanGetObject;  // the way to it is open
    Handle<SceneObject> EffectOn;      // he has just put it on
    Handle<SceneObject> StateObject;

    Ref<HeroData> mHeroData;
    Ref<Ovren::GDS::HeroColourItem> equipment;
    bool isCanCLick = false;
    int slotid = 0;
};
