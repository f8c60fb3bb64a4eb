#include "ui/windows/UISounds.h"

#include "core/AudioManager.h"

BIND(UISounds, PlayNormalBtnSFX, PlayMoneyBtnSFX, PlayRewardsSFX, PlayWarningBtnSFX, PlayCloseBtnSFX, PlayBackBtnSFX,
     PlayClickToggleSFX, PlayBtnSFXByName)

void UISounds::PlayNormalBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnNormalSound); }
void UISounds::PlayMoneyBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnMoneySound); }
void UISounds::PlayRewardsSFX() { AudioManager::PlaySfx(AudioManager::BtnRewardsSound); }
void UISounds::PlayWarningBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnWarningSound); }
void UISounds::PlayCloseBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnCloseSound); }
void UISounds::PlayBackBtnSFX() { AudioManager::PlaySfx(AudioManager::BtnBackSound); }

void UISounds::PlayClickToggleSFX(bool isOn) {
    if (isOn) AudioManager::PlaySfx(AudioManager::ToggleSound);
}

void UISounds::PlayBtnSFXByName(std::string name) { AudioManager::PlaySfx(name); }
