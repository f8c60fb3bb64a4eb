#pragma once
#include "world/menus/CityMenuData.h"

// One button of the map's menu, at the end of an arm that turns about the menu's middle.
class CityMenuButton : public Component {
public:
    void Init(const std::string& iconName, const std::string& text, Delegate<void()> action);
    void SetLocalEulerAngles(Vector3 angles);  // turns the arm; the button stays upright
    void SetGray(bool isGray);

private:
    BOUND(CityMenuButton)
    void OnClick();

    Handle<Button> btn;
    Handle<Image> btnIcon;
    Handle<Text> btnText;
    Delegate<void()> btnAction;
};

// The ring of buttons of the map's menu. Buttons are kept for reuse.
class MenuButton : public Component {
public:
    void InitButton(const std::vector<CityMenuData::Choice>& choices);
    void ApplySettings();  // spreads the buttons over the ring
    void HideButton();
    void SetButtonGray(bool gray);
    static float AngleOf(int index, int count);

private:
    BOUND(MenuButton)
    Handle<CityMenuButton> GetButton(int index);

    int buttonCount = 0;
    std::vector<Handle<CityMenuButton>> buttons;
};
