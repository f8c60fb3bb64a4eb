#pragma once
#include "engine/controls/Toggle.h"

// A tab with a red point. It reports its number when it is opened. Its toggle needs change="OnToggle".
class RedPointToggle : public Component {
public:
    int Index = 0;
    Delegate<void(bool isOn, int index)> OnToggleAction;

    void ShowRedPoint(bool IsShow);
    bool IsOn() const { return toggle->IsOn(); }
    void SetOn(bool isOn) { toggle->SetOn(isOn); }
    void OnToggle(bool IsOn);

private:
    BOUND(RedPointToggle)
    Handle<Toggle> toggle;
    Handle<SceneObject> newAct;  // the tab's red point, switched on and off by ShowRedPoint
};
