/*
 * Lets the player mark a quality level and applies it on confirmation. Until then the choice lives
 * in Quality alone; confirming stores it and loads the main scene.
 */
#include "player/settings/ImageQualitySetting.h"

#include "app/App.h"
#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(ImageQualitySetting, ToggleLevel, ovrenButton, OpenToggle, AffirmModification)

void ImageQualitySetting::InitUIData(const Values&) {
    // A stored level outside the list is moved to its nearest end: with three toggles, 7 becomes
    // 2.
    RefreshPanel(std::clamp(PlayerPreferenceData::GetImageQuality.Get(), 0, static_cast<int>(ToggleLevel.size()) - 1));
}

// Selects the quality of a toggle that was switched on. Called for each toggle that changes.
void ImageQualitySetting::OpenToggle(int level) {
    if (level != Quality && ToggleLevel[level]->IsOn()) RefreshPanel(level);
}

void ImageQualitySetting::RefreshPanel(int level) {
    // Set before the toggle, so that the resulting call of OpenToggle finds the same level and
    // stops.
    Quality = level;
    ToggleLevel[level]->SetOn(true);
    ovrenButton->SetButtonGray(Quality == PlayerPreferenceData::GetImageQuality.Get(),
                               AssetManager::Instance()->LoadGrayMat());
}

void ImageQualitySetting::AffirmModification() {
    if (Quality == PlayerPreferenceData::GetImageQuality.Get()) return CloseUI();
    PlayerPreferenceData::GetImageQuality.Set(Quality);
    // This call gets no level, so the preference is stored first.
    ZNGameState::SetGameQuality();
    UIManager::LoadSceneForName("MainPlain", [] { App::SetGameMode(GameMode::City); });
}
