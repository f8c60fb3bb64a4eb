#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class LoopScrollRect;
class RedPointToggle;
class TitanEquipmentCell;
class TitanEquipmentDetail;

// The window with all titan equipment of the player. Parameter: the number of the EquipmentType to show first; 0 or
// nothing shows all types.
class TitanEquipmentUIInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnShowSelect() { ShowSelect(!IsSelect); }
    void OnShowQuickSelect();
    void OnDecompose();
    void OnDestroy() override;

private:
    BOUND(TitanEquipmentUIInfo)
    void OnToggle(bool isOn, int index);
    void ShowTargetToggle(int index);
    void ShowPieces();
    void UpdateTitanAllEquip();
    void OnClickEquipment(Handle<BaseItemData> item);
    void ShowSelect(bool isSelect);
    void OnQuickSelect(const Value& choice);
    void UpdateDecomposeState();

    Handle<TitanEquipmentDetail> detail;
    Handle<SceneObject> emptyGo;
    Handle<Button> decompseBtn;
    Handle<Text> selectText;
    std::vector<Handle<RedPointToggle>> toggles;
    Handle<LoopScrollRect> scroll;
    Handle<TitanEquipmentCell> last;
    bool IsSelect = false;  // whether taps select pieces for dismantling
    int SelectToggleIndex = 0;
};
