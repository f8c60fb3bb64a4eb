#pragma once
#include "hero/roster/growth/HeroGrowthWindow.h"

class EquipMaterialOriginItem;
class LoopScrollRect;
namespace Ovren::GDS {
class HeroColourItem;
}
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A piece that a hero wears, or could wear: what it is good for, whether there is one, and what it is made of.
class HeroEquipmentComposeLogic : public HeroGrowthWindow {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>, slot]
    void OnEquip();
    void OneKeyComposeAndEquip();
    void Compose();
    void ShowOrigion();                      // where the piece comes from
    void ShowMaterialOrigion(int material);  // the same for what it is made of
    void ShowTips(Handle<SceneObject> element);

protected:
    bool CanGrow(const HeroData& hero) const override;  // he wears nothing there
    void ShowHero() override;

private:
    BOUND(HeroEquipmentComposeLogic)
    int Count() const;
    bool IsOldEnough() const;
    void ShowWays();
    void CanCompose();
    void ShowItemCellOrigin(Handle<BaseItemData> cell);
    void Finish();

    Handle<Image> EquipImage, EquipQualityImage;
    Handle<Text> EquipName, DescText, HaveText, LimitLevelText;
    Handle<Text> NameText;                    // of the chosen material
    std::vector<Handle<SceneObject>> Equips;  // what it is made of; where it is found
    Handle<LoopScrollRect> LoopScroll, ScrollRectItems, ScrollRectItemsOrigin, ScrollRectOrigin;
    Handle<Button> OnEquipButton, OneKeyButton, ComposeButton;

    Handle<EquipMaterialOriginItem> item;  // the chosen one
    int slotId = 0;
    Ref<Ovren::GDS::HeroColourItem> itemCompose;
};
