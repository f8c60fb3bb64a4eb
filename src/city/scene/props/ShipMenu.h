#pragma once

// A button that stands for a type of buildings. No XML file uses this class at present.
class ShipMenu : public Component {
public:
    void InitData(const std::string& text, const std::string& sprite, Delegate<void(int buildingType)> click);
    void ClickButton() { clickButton(buildingType); }

private:
    BOUND(ShipMenu)
    int buildingType = 0;
    Handle<Image> buttonImg;
    Handle<Text> buttonTxt;
    Delegate<void(int)> clickButton;
};
