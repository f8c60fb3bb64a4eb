/*
 * Gives each kind of button a handler without parameters that stands for one fixed sound name.
 * They hand it to PlayBtnSFXByName, which passes it on to Play.
 */
#include "ui/UISounds.h"

BIND(UISounds, PlayNormalBtnSFX, PlayMoneyBtnSFX, PlayRewardsSFX, PlayWarningBtnSFX, PlayCloseBtnSFX, PlayBackBtnSFX,
     PlayClickToggleSFX, PlayBtnSFXByName)

void UISounds::PlayNormalBtnSFX() { PlayBtnSFXByName("Karnvelde_UI_00004"); }
void UISounds::PlayMoneyBtnSFX() { PlayBtnSFXByName("Karnvelde_UI_00005"); }
void UISounds::PlayRewardsSFX() { PlayBtnSFXByName("Karnvelde_UI_00006"); }
void UISounds::PlayWarningBtnSFX() { PlayBtnSFXByName("Karnvelde_UI_00009"); }
void UISounds::PlayCloseBtnSFX() { PlayBtnSFXByName("Karnvelde_UI_00002"); }
void UISounds::PlayBackBtnSFX() { PlayBtnSFXByName("Karnvelde_UI_00001"); }

// Only switching on asks for a sound, so a pair of toggles that change over asks once, not twice.
void UISounds::PlayClickToggleSFX(bool isOn) {
    if (isOn) PlayBtnSFXByName("Karnvelde_UI_00003");
}

void UISounds::PlayBtnSFXByName(std::string name) { Play(name); }

void UISounds::Play(const std::string&) {}
