#pragma once
#include "ui/windows/BaseUI.h"

namespace engine {
class Slider;
class Toggle;
}  // namespace engine

// How loud the game is, whether it asks before spending, and whether the alliance sees the player's gifts.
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
    Handle<Toggle> toggle;  // hides the gifts
};
