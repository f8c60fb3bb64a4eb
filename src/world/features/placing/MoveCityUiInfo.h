#pragma once
#include "ui/windows/BaseUI.h"

// The menu while the player places something on the map: the chosen place, the price, and buttons to confirm or cancel.
class MoveCityUiInfo : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void UpdateEnabled(bool enabled);
    void UpdatePosition(int key);
    void OnCityMove();
    void OnCityMoveCancle();
    void OnExit() override;
    void OnDestroy() override;

private:
    BOUND(MoveCityUiInfo)
    void ShowCityMove();
    void ShowBuilding(int typeId);
    void SetAllianceCostItem();
    void ShowCost();
    void OnQuestionClosed();
    void Confirm();
    void EndPlacing();

    Handle<Button> btnSure, btnSureFree;
    Handle<Text> btnSureText, btnSureFreeText, countText, nameText, posText, tipsText;
    Handle<Image> icoImage;
    int shownPrice_ = 0;  // price in diamonds; 0 if the player has the item or the alliance pays
    bool hasEnded_ = false;
};
