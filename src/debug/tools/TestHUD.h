#pragma once
#include "core/OvrenUtils.h"

class SimpleHUD;

// Puts the label of a thing on the map over its object, to see how it looks.
class TestHUD : public Component {
public:
    void OnApply();
    void OnStart() override;

private:
    BOUND(TestHUD)
    void SetHUDInfo();

    std::string alliaceName, cityName;
    Color color;
    GameDataType gameDataType = GameDataType::World_Monster;
    int lev = 0;
    Handle<SimpleHUD> hud;
};
