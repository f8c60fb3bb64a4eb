#include "player/settings/ImageQualitySetting.h"

#include "app/App.h"
#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "ui/windows/UIManager.h"

BIND(ImageQualitySetting, ToggleLevel, ovrenButton, OpenToggle, AffirmModification)
TEMPLATES(ImageQualitySetting, "FrameQualitySetting_win")

void ImageQualitySetting::InitUIData(const Values&) {
    RefreshPanel(std::clamp(PlayerPreferenceData::GetImageQuality.Get(), 0, static_cast<int>(ToggleLevel.size()) - 1));
}

// The level that goes off says so, too; by then another one is chosen.
void ImageQualitySetting::OpenToggle(int level) {
    if (level != Quality && ToggleLevel[level]->IsOn()) RefreshPanel(level);
}

void ImageQualitySetting::RefreshPanel(int level) {
    Quality = level;
    ToggleLevel[level]->SetOn(true);
    UIManager::SetButtonInteractable(ovrenButton, Quality != PlayerPreferenceData::GetImageQuality.Get());
}

void ImageQualitySetting::AffirmModification() {
    if (Quality == PlayerPreferenceData::GetImageQuality.Get()) return CloseUI();
    PlayerPreferenceData::GetImageQuality.Set(Quality);
    ZNGameState::SetGameQuality();
    UIManager::LoadSceneForName("MainPlain", [] { App::SetGameMode(GameMode::City); });
}
