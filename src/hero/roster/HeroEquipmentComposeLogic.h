#pragma once
#include "hero/roster/HeroData.h"
#include "ui/windows/BaseUI.h"

class Tiptip;
namespace Ovren::GDS {
class HeroColourItem;
}
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// A piece that a hero wears, or could wear: what it is good for, whether there is one, and what it is made of.
class HeroEquipmentComposeLogic : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [Ref<HeroData>, slot]
    void OnEquip();
    void ShowOrigion();  // where the parts come from

private:
    BOUND(HeroEquipmentComposeLogic)
    void ShowParts();
    void ShowButton();
    void Finish();

    Handle<Image> EquipImage, EquipQualityImage;
    Handle<Text> EquipName, DescText, HaveText, LimitLevelText;
    std::vector<Handle<Tiptip>> Effects;
    Handle<SceneObject> PartsObj;
    Handle<Image> PartImage, PartQualityImage;
    Handle<Text> PartName, PartCount;
    Handle<Button> OnEquipButton;
    Handle<Text> EquipButtonText;
    Handle<SceneObject> WornObj;

    Ref<HeroData> heroData;
    int slotId = 0;
    Ref<Ovren::GDS::HeroColourItem> itemCompose;
};
