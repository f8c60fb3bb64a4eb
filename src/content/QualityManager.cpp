/*
 * Turns the stored tier into settings. The tier is read anew for each question, so a change counts
 * from the next call on.
 */
#include "content/QualityManager.h"

#include "core/PlayerPreferenceData.h"
#include "core/ZNGameState.h"
#include "engine/device/Device.h"

static int32_t Tier() { return PlayerPreferenceData::GetImageQuality.Get(); }

void QualityManager::InitQuality() {
    // A negative tier means that none has been chosen yet.
    if (Tier() < 0) AutoCheck();
    ZNGameState::SetGameQuality();
}

void QualityManager::AutoCheck() {
    const DeviceFacts& device = Device::Current().facts;
    int tier = 4;
    // The first match wins: memory 5000 with graphics memory 1500 gives tier 3.
    if (device.memory < 2001 || device.graphicsMemory < 1024)
        tier = 1;
    else if (device.memory < 4001)
        tier = 2;
    else if (device.memory < 6001 || device.graphicsMemory < 2048)
        tier = 3;
    PlayerPreferenceData::GetImageQuality.Set(tier);
}

std::string QualityManager::GetMaterialName(const std::string& baseName) {
    if (Tier() < 2) return baseName + "_low";
    return Tier() == 2 ? baseName + "_mid" : baseName;
}

// Tiers 2, 3 and 4 give levels 0, 1 and 2.
int32_t QualityManager::GetPPRLevel() { return Tier() >= 2 && Tier() <= 4 ? Tier() - 2 : -1; }
