#pragma once

// A tab with a red point. Calls OnToggleAction with its Index when it is opened. For that, its Toggle needs the
// attribute change="OnToggle" in the window's XML.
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
