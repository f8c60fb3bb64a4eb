#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Slider;
class Toggle;
}  // namespace engine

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
    // On: alliance gifts are to be hidden; the server stores this choice, but nothing reads it yet.
    Handle<Toggle> toggle;
};
