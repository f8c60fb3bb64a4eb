#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;

// The popup with the items that are needed to renew a piece's effects. Parameter: the piece's
// Ref<Ovren::GDS::TitanEquipment>.
class TitanMaterialTipUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TitanMaterialTipUIInfo)
    std::vector<Handle<ItemInfoDataCell>> items;
};
