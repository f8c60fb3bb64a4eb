#pragma once
#include "hero/roster/growth/HeroGrowthWindow.h"

class EquipMaterialOriginItem;
class LoopScrollRect;
namespace Ovren::GDS {
class HeroColourItem;
}

// The window of a piece of equipment that a hero can put on. It shows the effects, how many the player has, and the
// materials or the sources.
class HeroEquipmentComposeLogic : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [Ref<HeroData>, slot]
    void OnEquip();
    void OneKeyComposeAndEquip();
    void Compose();
    void ShowOrigion();                      // opens the sources of the piece
    void ShowMaterialOrigion(int material);  // opens the sources of a material
    void ShowTips(Handle<SceneObject> element);

protected:
    // Whether the equipment slot that this window shows is empty, and a piece for it exists.
    bool CanGrow(const HeroData& hero) const override;
    void ShowHero() override;

private:
    BOUND(HeroEquipmentComposeLogic)
    void OnHeroesChanged();
    void CloseIfWorn();
    int Count() const;
    bool IsOldEnough() const;
    void ShowWays();
    void CanCompose();
    void ShowItemCellOrigin(Handle<BaseItemData> cell);
    void Finish();

    Handle<Image> EquipImage, EquipQualityImage;
    Handle<Text> EquipName, DescText, HaveText, LimitLevelText;
    Handle<Text> NameText;                    // name of the chosen material
    std::vector<Handle<SceneObject>> Equips;  // panels for the materials and for the sources
    Handle<LoopScrollRect> LoopScroll, ScrollRectItems, ScrollRectItemsOrigin, ScrollRectOrigin;
    Handle<Button> OnEquipButton, OneKeyButton, ComposeButton;

    Handle<EquipMaterialOriginItem> item;  // the chosen material
    int slotId = 0;
    Ref<Ovren::GDS::HeroColourItem> itemCompose;
};
