#pragma once
#include <map>
#include <string>

#include "core/Singleton.h"
#include "engine/data/Json.h"

// The settings that the configuration service gives to this build, and where its content is found.
class AppConfig : public MonoSingleton<AppConfig> {
public:
    // Takes the service's answer. Throws when it makes no sense; then it counts as none.
    void Init(const std::string& jsonString);

    bool AppNeedUpgrade = false;  // this build is too old to play
    bool ShowDLCTipUI = false;    // ask before downloading much by a carrier's network
    bool ShowCDK = false;         // gift codes
    bool ShowRechargePushGift = false;
    Json LanguageJsonData;  // the texts that are newer than those in the game, and where they are
    std::string LanguageUrl;

    Json VideoData, VideoMaxCount;  // checksums and sizes of the videos, by their ids
    std::string VideoUrl;
    uint64_t HotfixStorageSub = kUsualStorage;  // free bytes below which the player is warned
    bool OpenServerChange = false, OpenMonthCard = true, OpenSub = false;
    std::map<std::string, std::string> ConstantConfig;  // all of these, and whatever else there is

private:
    BOUND(AppConfig)
    static constexpr uint64_t kUsualStorage = 1 << 30;

    void ReadConstants(const Json& constants);
    template <class T>
    T ReadConstant(const Json& constants, const char* key, T otherwise, T ifWrong);
};
