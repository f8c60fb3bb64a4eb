#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"

struct TitanEquipmentData;

// A cell that shows a piece of the titan's equipment, or the empty place for one. The cell's XML need not contain all
// marks, such as the checkbox.
class TitanEquipmentCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;
    void Show(const Ref<TitanEquipmentData>& piece);  // shows a piece outside of a list
    void ShowDefault(int index);                      // shows the empty place for the part with this index
    void SetHasHighGo(bool b);
    bool IsOnChoosed() const;  // whether the piece is selected for dismantling
    void OnClick() override;
    void OnCreate() override;

    Ref<TitanEquipmentData> EquipmentData;

private:
    BOUND(TitanEquipmentCell)
    void ShowChoose();
    void OnUpdateTitanEquip();

    Handle<Image> bgImage, icoImage;
    Handle<Text> levText;
    Handle<SceneObject> chooseGo, onChooseGo;  // the checkbox and its tick
    Handle<SceneObject> isNewGo, hasHighGo, isEquipedGo;
};
