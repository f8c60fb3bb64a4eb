#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;

// The popup that shows which items the player gets for dismantling the chosen pieces, and asks for confirmation.
class TitanDecomposeUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnDecompose();
    void CancleDecompose();

private:
    BOUND(TitanDecomposeUIInfo)
    void SureDecompose();

    Handle<Text> desText;
    std::vector<Handle<ItemInfoDataCell>> itemCells;
    // Toggle "don't ask again"; if it is set, the next pieces are dismantled without this popup.
    Handle<Toggle> comfirmGo;
};
