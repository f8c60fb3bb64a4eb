#pragma once
#include "ui/windows/BaseUI.h"

// Base class of the windows about a march on the radar. It shows the player who sends the march, and the tile from
// which the march comes. Parameter: the march's Ref<Msg::RaderInfo>.
class TroopDetailUIData : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;

protected:
    Handle<Text> nameText, descText, coordinateText;
    Ref<Msg::RaderInfo> raderInfo;

private:
    BOUND(TroopDetailUIData)
    Handle<Image> headImage;
    Handle<Text> levelText;
};

// Base class of the windows that show the army or goods of a march on the radar. They fetch these from the server,
// count down to the arrival, and close when the march has left the radar.
class RadarMarchWindow : public TroopDetailUIData {
public:
    void InitUIData(const Values& parameters) override;
    void CoordinaJump();

protected:
    void Ask(const std::string& barSprite, Delegate<void(const Msg::RebarArmyInfo&)> show);
    void StartCountdown();

private:
    BOUND(RadarMarchWindow)
    void Time();
    void DeleteRaderData(const Value& marchId);

    Handle<Slider> progress;
    Handle<Image> fillImage;
    Handle<Text> timeText;
};
