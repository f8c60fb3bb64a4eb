#pragma once
#include "ui/windows/UIMaskManager.h"

class AttributeDescTips;

// Part of a screen on which tips can open: it knows the holes through which taps get past them.
class TipsUiMask : public Component {
public:
    Handle<UIMaskManager> uIMaskManager;  // unless the template names one, the nearest above

    UIMaskManager::OvrenUiClickEvent GetClickEvent();

private:
    BOUND(TipsUiMask)
};

// Explains its element when that is tapped: <AttributeTipsMask TipId="12"/>, with click="OnClick" on a button.
class AttributeTipsMask : public TipsUiMask {
public:
    int TipId = 0;

    void OnClick();  // a second tap closes the tip again
    // The same, with values for the placeholders of its text; see AttributeDescTips.
    void UpdateUiDatas(const Values& parameters);

private:
    BOUND(AttributeTipsMask)
    Handle<SceneObject> parent;  // what the tip points at, when that is not the object itself
    Handle<AttributeDescTips> TipsUi;
};
