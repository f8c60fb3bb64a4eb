#pragma once
#include "ui/windows/BaseUI.h"

// Tells the player that there is new land around the city. It goes by itself, and then the land is shown.
class MainPlainExpandUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClose();

private:
    BOUND(MainPlainExpandUI)
    float ShowTime = 3;  // seconds, at least
};
