#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;

// What new effects for a piece are paid with: [its row of TitanEquipment].
class TitanMaterialTipUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TitanMaterialTipUIInfo)
    std::vector<Handle<ItemInfoDataCell>> items;
};
