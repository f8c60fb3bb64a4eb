#pragma once
#include "ui/windows/UISounds.h"

// The titan's slot beside the heroes of a march or a garrison. It shows the titan with its energy, or how to unlock it,
// as of the time when the slot was created. A tap sends EventName::Titan_Select, which the surrounding window handles.
class TitanSlot : public UISounds {
public:
    virtual void OnSelectTitan() = 0;
    void OnClickTitan();  // shows a notice that explains the titan
    void OnCreate() override;

protected:
    virtual void ShowMarkers() = 0;
    void ShowEngaged(bool isEngaged);
    static bool IsOnMarch();
    static bool IsDefending();

    Handle<SceneObject> toggle;  // mark that the titan takes part in the march or the city's defence

private:
    BOUND(TitanSlot)
    Handle<SceneObject> unopenGo, openGo, warGo, alreadyGo;
    Handle<Text> unopenText, sliderText;
    Handle<Slider> energySlider;
    Handle<Image> titanImage;
};

// The titan's place in a march that is being prepared. EventName::Titan_Select says whether the titan takes part.
class TitanMarchHelp : public TitanSlot {
public:
    void OnSelectTitan() override;

private:
    BOUND(TitanMarchHelp)
    void ShowMarkers() override;
    static bool IsTired();  // whether the titan has less energy than a march takes
    Handle<Text> alreadyText, readyText;
};

// The titan's place on the rampart.
class TitanGarrisonHelp : public TitanSlot {
public:
    void OnSelectTitan() override;
    void UpdateGarrison();

private:
    BOUND(TitanGarrisonHelp)
    void ShowMarkers() override;
};
