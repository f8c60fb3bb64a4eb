#pragma once
#include "hero/roster/HeroData.h"

namespace Ovren::GDS {
class HeroColourItem;
}

// One of a hero's six equipment slots. An empty slot shows the piece that belongs there, and whether the player can get
// it.
class HeroEquipSlotItem : public Component {
public:
    void Init(const Ref<HeroData>& hero, int slot);
    void OnClick();       // explains the piece, or opens the window to get it if the slot is empty
    void ComposeEquip();  // opens the window to get the piece, unless the hero's page is playing an animation
    void ShowOrigion();

    bool GetSureState() const { return isCanCLick; }  // whether the hero wears a piece in this slot
    void SetSureCanUpStae();                          // shows a tick if the hero wears a piece in this slot
    const Image& GetIcon() const { return *iconImage; }

    bool IsCanEquipNow() const;
    // Puts the piece on, and composes it first if necessary. The action runs when the hero wears it.
    void OneKeyEquip(Delegate<void()> action);

private:
    BOUND(HeroEquipSlotItem)
    // Returns how many relics the player has and needs, such as "9/13", if the piece is made of relics. These are
    // pieces without an effect, because heroes don't wear them.
    static std::string RelicsFor(const Ovren::GDS::HeroColourItem& piece);
    void ShowEmpty(const Ovren::GDS::HeroColourItem& piece);
    void PlayEffectImate();
    void CloseEffect();

    Handle<Image> iconImage, iconBackImage;
    Handle<SceneObject> HadEquipObject;  // shown if the piece can be put on now
    Handle<SceneObject> EqEffect;        // shown if the hero wears the piece
    Handle<SceneObject> LockObject;      // shown if the hero's level is too low for the piece

    // Shown if the piece can't be put on yet, but the player can already go to the first place where it is found.
    Handle<SceneObject> CanGetObject;
    Handle<SceneObject> EffectOn;  // effect that plays after the piece was put on
    Handle<SceneObject> StateObject;
    Handle<Text> Relics;

    Ref<HeroData> mHeroData;
    Ref<Ovren::GDS::HeroColourItem> equipment;
    bool isCanCLick = false;
    int slotid = 0;
};
