/*
 * Gives templates named functions for button sounds, each of which hands one sound to
 * AudioManager; the toggle sound alone depends on state.
 */
#include "ui/windows/UISounds.h"

#include "core/AudioManager.h"
#include "ui/windows/BaseUI.h"

BIND(UISounds, PlayNormalBtnSFX, PlayMoneyBtnSFX, PlayRewardsSFX, PlayWarningBtnSFX, PlayCloseBtnSFX, PlayBackBtnSFX,
     PlayClickToggleSFX, PlayBtnSFXByName)

void UISounds::PlayNormalBtnSFX() { AudioManager::PlayClick(); }
void UISounds::PlayMoneyBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnMoneySound); }
void UISounds::PlayRewardsSFX() { AudioManager::PlaySfx(AudioManager::BtnRewardsSound); }
void UISounds::PlayWarningBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnWarningSound); }
void UISounds::PlayCloseBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnCloseSound); }
void UISounds::PlayBackBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnBackSound); }

void UISounds::PlayClickToggleSFX(bool isOn) {
    // While a window opens, its code switches on the first tabs. That would sound like further taps.
    const auto window = GetComponentInParents<BaseUI>();
    // A toggle outside a BaseUI has no opening phase to wait for, so it sounds as soon as it is
    // switched on. Inside one, it stays silent until IsDoneInit.
    if (isOn && (!window || window->IsDoneInit())) AudioManager::PlaySfx(AudioManager::ToggleSound);
}

void UISounds::PlayBtnSFXByName(std::string name) { AudioManager::PlaySfx(name); }
