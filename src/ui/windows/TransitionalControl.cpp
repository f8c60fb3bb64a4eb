#include "ui/windows/TransitionalControl.h"

#include "core/AppState.h"
#include "core/AudioManager.h"
#include "ui/tips/Tips.h"

BIND(TransitionalControl, center, opening, chrysanthemum, tips)

void TransitionalControl::PlayStartAnimation(Delegate<void()> covered, const std::string& name) {
    sceneName = name;
    ShowCenter();
    if (name == "video_Battle") ChangeOpeningBg();
    PlaySound();
    if (tips) tips->ShowTips();
    covered();
}

void TransitionalControl::PlayEndAnimation() { HideCenter(); }

void TransitionalControl::ShowCenter() {
    Owner().SetActive(true);
    opening->SetActive(false);
    center->SetActive(true);
    chrysanthemum->SetActive(true);
    if (tips) tips->Owner().SetActive(true);
}

void TransitionalControl::HideCenter() { Owner().SetActive(false); }

void TransitionalControl::ChangeOpeningBg() {
    center->SetActive(false);
    if (tips) tips->Owner().SetActive(false);
    opening->SetActive(true);
}

void TransitionalControl::PlaySound() {
    if (!AppState::hasInOpeningAnimScene) AudioManager::ClearAllSound();
    if (sceneName == "MainPlain") AudioManager::PlaySfx(AudioManager::TransitionCitySound);
    if (sceneName == "WorldMap") AudioManager::PlaySfx(AudioManager::TransitionWorldSound);
}
