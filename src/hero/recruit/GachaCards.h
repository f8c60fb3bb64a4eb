#pragma once
#include "ui/widgets/BaseItemData.h"

// The cards in the lists of possible results and of actual results.

class UIMaskManager;
namespace Ovren::GDS {
class ItemNew;
}

// A possible result: the card with this cell's index in GachaModel. A tap explains it.
class GachaCardPackageItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    // Handles a cell that the list has filled or the player has tapped. A filled cell becomes a tappable area of the
    // mask; a tapped one shows the tip of its item.
    static void Answer(const Handle<BaseItemData>& cell, UIMaskManager& mask);

protected:
    void Show(const Ref<Ovren::GDS::ItemNew>& item);
    Ref<Ovren::GDS::ItemNew> data;

private:
    BOUND(GachaCardPackageItem)
    Handle<Image> itemIcon, qualityIcon;
    Handle<Text> itemName, chance;
    bool isInit = false;
};

// A cell that shows a possible hero with portrait and description.
class GachaCardPackageHeroItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(GachaCardPackageHeroItem)
    Handle<Image> itemIcon, qualityIcon;
    Handle<Text> itemDesc;
};
