#pragma once

// A tab that moves out of its row and becomes brighter while it is on. For that, its Toggle needs the attribute
// change="OnVauleChange" in the window's XML.
class ToggleAppend : public Component {
public:
    Handle<Toggle> toggleLogic;  // the toggle of its own object, unless the template names another

    void OnVauleChange(bool isActive);
    void DoMove(float endValue, float durTime);  // moves the tab out of its row, or back into it
    void ChangeColor(Color color);               // colours all graphics of the tab

    void OnCreate() override;

private:
    BOUND(ToggleAppend)

    bool isOn = false;  // whether the tab is on at first
    bool IsInitOnAwake = true, isChangeMyColor = true;
    Axis mAxis = Axis::Horizontal;  // direction of the row
    float ChoosenMoveDistance = 20, NotChoosenMoveDistance = 0, MoveTime = 0.2f;
    Handle<SceneObject> moved;  // what moves out of the row: the object itself, unless the template names another
};
