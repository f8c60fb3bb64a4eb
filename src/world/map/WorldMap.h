#pragma once
#include "ui/windows/BaseUI.h"

// A simple main screen for the world map: the player, the place in view, and the map's tools. The game doesn't open it,
// because City is the main screen on the map as well.
class WorldMap : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void SetPower();  // shows the power of the soldiers at home

    void ChangeCityScene();
    void OnCollecionList();
    void OnJump();
    void OnQuickFind();
    void OpenMiniMap();
    void OpenRoleUI();

    // Hide and show the bar of tools, to make room for other panels.
    void PlayBottomHideAnimation();
    void PlayBottomShowAnimation();

private:
    BOUND(WorldMap)
    void OnCenterChange(const Value& tile);
    void OnBottomControll(const Value& hides);

    Handle<Tween> bottomTweens;
    Handle<Image> PlayerIcon;
    Handle<Slider> exp, Limit;
    Handle<Text> PlayerLevel, Fighting, worldPos;
    bool isBottomHidden_ = false;
};
