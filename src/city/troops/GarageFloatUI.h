#pragma once
#include "ui/widgets/BaseItemData.h"

// What a GarageFloatUI shows beside a cell, and the callbacks of its buttons. All three callbacks receive `value`.
struct GarageFloatData {
    std::string btnTxt;  // label of the first button
    Value value;
    Delegate<void(const Value&)> callback, callbackTwo;
    Delegate<void(int)> clickCallBack;
    int gridCount = 0;  // columns of the grid in which the cell stands
    Handle<BaseItemData> ItemData;
};

// Two buttons that float beside a cell of a grid, on the side where there is room. No screen shows them at present.
class GarageFloatUI : public UISounds {
public:
    // Enlarges the picture of a tapped cell and sends Show_FloatGarage_UI with [id, cell], which asks the screen for
    // the cell's menu. No screen handles this event at present.
    static void AskFor(int id, Handle<BaseItemData> cell, SceneObject& picture);

    void ShowUI(GarageFloatData data);
    void ClickEvent();
    void ClickFirstButton();
    void ClickSecondButton();

    void OnDisable() override;

private:
    BOUND(GarageFloatUI)
    Handle<SceneObject> cellBg;
    Handle<UIRect> look, dismiss;
    Handle<Text> btnTxt;
    GarageFloatData data_;
};
