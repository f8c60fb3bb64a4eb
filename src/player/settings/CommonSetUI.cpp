/*
 * Shows stored preferences as sliders and switches and passes changes on. A moved slider reaches
 * AudioManager at once, also when a button moved it through Step, and the payment switch is stored
 * as soon as it changes. The switch for gifts is read and sent only when the player closes the
 * window.
 */
#include "player/settings/CommonSetUI.h"

#include "core/AudioManager.h"
#include "core/PlayerPreferenceData.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"

BIND(CommonSetUI, Music, Sound, PurchaseToggle, toggle, MusicNum, AddMusic, ReduceMusic, SoundNum, AddSound,
     ReduceSound, OnChangeShowPaymentTips)

namespace {

// Changes the slider's value by `step`, but not to 0 or 100: these values need the slider itself.
void Step(const Handle<Slider>& slider, int step) {
    // The cast drops the fraction: from 0.6, a step up gives 1, while a step down gives -1 and is
    // refused.
    const int value = static_cast<int>(slider->GetValue()) + step;
    if (value >= 1 && value <= 99) slider->SetValue(value);
}

}  // namespace

void CommonSetUI::InitUIData(const Values&) {
    for (const auto& slider : {Music, Sound}) slider->SetRange(0, 100);
    Music->SetValue(PlayerPreferenceData::SystemMusic.Get());
    Sound->SetValue(PlayerPreferenceData::SystemSoundEffect.Get());
    PurchaseToggle->SetOn(PlayerPreferenceData::IsOpenPaymentTips.Get());
    const auto player = Model<PlayerInfoModel>()->GetPlayerInfo();
    // Without a player record the switch starts as off.
    toggle->SetOn(player && player->hideAllianceGift);
}

void CommonSetUI::MusicNum() { AudioManager::UpdateMusicVolume(static_cast<float>(Music->GetValue())); }
void CommonSetUI::SoundNum() { AudioManager::UpdateFxVolume(static_cast<float>(Sound->GetValue())); }

void CommonSetUI::AddMusic() { Step(Music, 1); }
void CommonSetUI::ReduceMusic() { Step(Music, -1); }
void CommonSetUI::AddSound() { Step(Sound, 1); }
void CommonSetUI::ReduceSound() { Step(Sound, -1); }

void CommonSetUI::OnChangeShowPaymentTips(bool isCheck) { PlayerPreferenceData::IsOpenPaymentTips.Set(isCheck); }

void CommonSetUI::OnClosedByPlayer() {
    const bool isHidden = toggle->IsOn();
    // The local record follows after the order. The callback holds a copy of the choice and
    // doesn't use the window.
    SendOrder(Msg::SetPlayerInfo{.hideAllianceGift = isHidden},
              [isHidden] { Model<PlayerInfoModel>()->GetPlayerInfo()->hideAllianceGift = isHidden; });
}
