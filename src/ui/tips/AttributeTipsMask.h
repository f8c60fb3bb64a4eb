#pragma once
#include "ui/windows/UIMaskManager.h"

class AttributeDescTips;

// An area of a screen in which tips can open. It knows the holes in the mask through which taps reach the buttons
// below.
class TipsUiMask : public Component {
public:
    // The mask with the holes: the nearest one above the object, unless the template names another.
    Handle<UIMaskManager> uIMaskManager;

    UIMaskManager::OvrenUiClickEvent GetClickEvent();

private:
    BOUND(TipsUiMask)
};

// Explains its element when that is tapped: <AttributeTipsMask TipId="12"/>, with click="OnClick" on a button.
class AttributeTipsMask : public TipsUiMask {
public:
    int TipId = 0;

    void OnClick();  // opens the tip; a second tap closes it
    // Opens the tip, and fills the placeholders of its text with these values; see AttributeDescTips.
    void UpdateUiDatas(const Values& parameters);

private:
    BOUND(AttributeTipsMask)
    Handle<SceneObject> parent;  // the element that the tip points at; nothing: the object itself
    Handle<AttributeDescTips> TipsUi;
};
