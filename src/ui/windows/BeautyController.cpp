/*
 * Caps the quality level at the last entry of ProfileLevels; a negative level or an empty list
 * switches the picture effect off.
 */
#include "ui/windows/BeautyController.h"

#include "content/QualityManager.h"
#include "engine/render/ImageEffect.h"

BIND(BeautyController, ProfileLevels)

void BeautyController::OnCreate() {
    const auto effect = GetComponent<ImageEffect>();
    const int level = std::min<int>(QualityManager::GetPPRLevel(), static_cast<int>(ProfileLevels.size()) - 1);
    effect->SetEnabled(level >= 0);
    if (level >= 0) effect->profile = ProfileLevels[level];
}
