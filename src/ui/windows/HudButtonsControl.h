#pragma once

namespace engine {
class VerticalLayout;
}  // namespace engine

// A small panel with a column of buttons. ShowHud sets how many of them are visible.
class HudButtonsControl : public Component {
public:
    // Shows as many buttons as `buttonIndex` has entries. `action` gets the index of the tapped button.
    void ShowHud(const std::vector<int>& buttonIndex, Delegate<void(int)> action);
    void HideHud();
    void SetPos(Vector3 pos);                        // moves the buttons inside the panel
    void OnClickButton(Handle<SceneObject> button);  // each button passes itself: click="OnClickButton(first)"

private:
    BOUND(HudButtonsControl)
    Handle<UIRect> BackImage;
    std::vector<Handle<Image>> Buttons;
    Handle<SceneObject> ButtonsTransform;
    Handle<VerticalLayout> Layout;
    Delegate<void(int)> clickAction;
};
