#pragma once
#include "ui/windows/BaseUI.h"

class ItemInfoDataCell;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// Shows what will be left of the chosen pieces, before they are taken apart.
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
    Handle<Toggle> comfirmGo;  // set if the player doesn't want to be asked again
};
