#pragma once
#include "ui/windows/UISounds.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// The titan's place among troops: his picture and energy, or what it takes to have him. It is filled once. A tap sends
// EventName::Titan_Select, and the window around it does the rest.
class TitanSlot : public UISounds {
public:
    virtual void OnSelectTitan() = 0;
    void OnClickTitan();  // explains him
    void OnCreate() override;

protected:
    virtual void ShowMarkers() = 0;
    void ShowEngaged(bool isEngaged);
    static bool IsOnMarch();
    static bool IsDefending();

    Handle<SceneObject> toggle;  // he is chosen

private:
    BOUND(TitanSlot)
    Handle<SceneObject> unopenGo, openGo, warGo, alreadyGo;
    Handle<Text> unopenText, sliderText;
    Handle<Slider> energySlider;
    Handle<Image> titanImage;
};

// In a march that is being put together. The event tells whether he comes along.
class TitanMarchHelp : public TitanSlot {
public:
    void OnSelectTitan() override;

private:
    BOUND(TitanMarchHelp)
    void ShowMarkers() override;
    Handle<Text> alreadyText;
};

// On the rampart.
class TitanGarrisonHelp : public TitanSlot {
public:
    void OnSelectTitan() override;
    void UpdateGarrison();

private:
    BOUND(TitanGarrisonHelp)
    void ShowMarkers() override;
};
