#pragma once

namespace engine {
class Button;
class Image;
}  // namespace engine

// Stands for a node of the map when the camera is too far away for its model.
class WorldEntityIcon : public Component {
public:
    void SetEntityIcon(const std::string& icon);  // for when it is shown
    void ResetEntityIcon(const std::string& icon) { SetEntityIcon(icon); }
    void ShowEntityIcon(const std::string& icon);
    void ShowEntityIcon();
    void SetEntityIconColor(Color color);

    void SetButtonEnable(bool enabled);
    Delegate<void()> FocusTarget;  // what a tap does
    void FocusToTarget() { FocusTarget(); }

    void OnDisable() override { SetButtonEnable(false); }

private:
    BOUND(WorldEntityIcon)
    void AddButton();

    Handle<Image> entityiconImage;
    Handle<Button> entityButton;
    std::string lastEntityIcon, showEntityIcon;  // asked for, and shown
};
