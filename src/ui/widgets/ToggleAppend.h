#pragma once
#include "engine/canvas/Layout.h"

namespace engine {
class Toggle;
}

// A tab that moves out of its row and lights up while it is on. Its toggle says change="OnVauleChange".
class ToggleAppend : public Component {
public:
    Handle<Toggle> toggleLogic;  // that of its object, unless the template names another

    void OnVauleChange(bool isActive);
    void DoMove(float endValue, float durTime);  // across its row
    void ChangeColor(Color color);               // of all that it shows

    void OnCreate() override;

private:
    BOUND(ToggleAppend)

    bool isOn = false;  // how it begins
    bool IsInitOnAwake = true, isChangeMyColor = true;
    Axis mAxis = Axis::Horizontal;  // of the row
    float ChoosenMoveDistance = 20, NotChoosenMoveDistance = 0, MoveTime = 0.2f;
    Handle<SceneObject> moved;  // the object itself, unless the template names another
};
