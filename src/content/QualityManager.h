#pragma once

// The quality of the picture, in tiers from 0 to 4. At the first start the game chooses a tier that fits the device.
// The player can choose another.
class QualityManager {
public:
    static void InitQuality();  // applies the chosen tier; at the first start, chooses one
    static void AutoCheck();    // chooses the tier that fits the device's memory, even if the player has chosen another

    // Returns the name of the material's variant for the current tier.
    static std::string GetMaterialName(const std::string& baseName);
    static int32_t GetPPRLevel();  // level of the full-screen effects; -1: none
    // Returns whether smaller atlases are loaded on weak devices. They are no longer needed, so it returns false.
    static bool UseLowResource() { return false; }
};
