#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Animator;
}

// The notice that there is new land around the city. It closes by itself, and then the land is shown.
class MainPlainExpandUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    // Closes the notice, which starts the flight over the new land; called by the back key.
    void CloseUI() override { OnClose(); }
    void DelayCloseUI();
    void OnClose();
    void OnFrame() override { playedTime += Clock::DeltaTime(); }

private:
    BOUND(MainPlainExpandUI)
    Handle<Animator> CloseAnimator;
    float ShowTime = 3;  // minimum time in seconds; without effect, because the notice stays longer anyway
    float playedTime = 0;
};
