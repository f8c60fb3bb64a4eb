#pragma once
#include "ui/widgets/BaseItemData.h"

// The cards in the lists of what can come, and of what has come.

class UIMaskManager;
namespace Ovren::GDS {
class ItemNew;
}
namespace engine {
class Image;
class Text;
}  // namespace engine

// Something that can come: the card with the cell's number in GachaModel. A tap explains it.
class GachaCardPackageItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    // What its list does when it hears of the cell: one that has just been filled becomes a hole in the mask.
    static void Answer(const Handle<BaseItemData>& cell, UIMaskManager& mask);

protected:
    void Show(const Ref<Ovren::GDS::ItemNew>& item);
    Ref<Ovren::GDS::ItemNew> data;

private:
    BOUND(GachaCardPackageItem)
    Handle<Image> itemIcon, qualityIcon;
    Handle<Text> itemName;
    bool isInit = false;
};

// The same as a hero's portrait, with what is said of him.
class GachaCardPackageHeroItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(GachaCardPackageHeroItem)
    Handle<Image> itemIcon, qualityIcon;
    Handle<Text> itemDesc;
};
