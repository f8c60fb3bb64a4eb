#pragma once
#include <string>

// The quality of the picture, in tiers from 0 to 4. At the first start the game chooses a tier that fits the device.
// The player can choose another.
class QualityManager {
public:
    static void InitQuality();  // applies the chosen tier; at the first start, chooses one
    static void AutoCheck();    // chooses the tier that fits the device

    // Returns the name of the material's variant for the current tier.
    static std::string GetMaterialName(const std::string& baseName);
    static int32_t GetPPRLevel();                   // level of the full-screen effects; -1: none
    static bool UseLowResource() { return false; }  // always false, because smaller atlases are no longer needed
};
