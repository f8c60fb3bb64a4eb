#pragma once

// The icon that replaces the model of a map node while the camera is high above the map.
class WorldEntityIcon : public Component {
public:
    // Sets the icon. If the object is inactive, the icon appears with the next ShowEntityIcon.
    void SetEntityIcon(const std::string& icon);
    void ResetEntityIcon(const std::string& icon) { SetEntityIcon(icon); }
    void ShowEntityIcon(const std::string& icon);
    void ShowEntityIcon();
    void SetEntityIconColor(Color color);
    // Gives the roofs of the building on the icon the colour of this flag.
    void SetFlag(const std::string& flag);

    void SetButtonEnable(bool enabled);
    Delegate<void()> FocusTarget;  // called when the icon is tapped
    void FocusToTarget() { FocusTarget(); }

    void OnDisable() override { SetButtonEnable(false); }

private:
    BOUND(WorldEntityIcon)
    void AddButton();
    void ShowFace();

    Handle<Image> entityiconImage;
    Handle<Image> face;  // what stands on the icon, from the picture with the same name and "_face"
    Handle<Button> entityButton;
    std::string lastEntityIcon, showEntityIcon;  // names of the requested icon and of the shown one
    std::string flag_;
};
