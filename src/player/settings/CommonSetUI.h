#pragma once
#include "ui/windows/BaseUI.h"

// The window of settings for the volume, for questions before spending, and for hiding alliance gifts.
class CommonSetUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClosedByPlayer() override;

    void MusicNum();
    void AddMusic();
    void ReduceMusic();
    void SoundNum();
    void AddSound();
    void ReduceSound();
    void OnChangeShowPaymentTips(bool isCheck);

private:
    BOUND(CommonSetUI)
    Handle<Slider> Music, Sound;
    Handle<Toggle> PurchaseToggle;
    // On: the player wants alliance gifts to be hidden. The server stores this choice, but it has no effect yet.
    Handle<Toggle> toggle;
};
