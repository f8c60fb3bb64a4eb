#pragma once
#include "core/OvrenUtils.h"

class SimpleHUD;

// Shows the label of a world map object over this component's object, to try out how it looks.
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
