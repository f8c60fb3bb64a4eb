#pragma once
#include <string>

// How elaborate the picture is, in tiers from 0 to 4. The device decides until the player does.
class QualityManager {
public:
    static void InitQuality();  // once, when the game starts
    static void AutoCheck();    // chooses the tier that fits the device

    static std::string GetMaterialName(const std::string& baseName);  // of the variant for the tier
    static int32_t GetPPRLevel();                                     // of the effects over the whole picture; -1: none
    static bool UseLowResource() { return false; }                    // smaller atlases, which nobody needs any more
};
