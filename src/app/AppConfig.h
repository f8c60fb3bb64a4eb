#pragma once
#include <map>
#include <string>

#include "core/Singleton.h"
#include "engine/data/Json.h"

// The settings that the configuration service gives to this build, and where its content is found.
class AppConfig : public MonoSingleton<AppConfig> {
public:
    // Reads the service's response. Throws if it is malformed; the caller then treats it as missing.
    void Init(const std::string& jsonString);

    bool AppNeedUpgrade = false;  // this build is too old to play
    bool ShowDLCTipUI = false;    // the player is asked before a download over a mobile network
    bool ShowCDK = false;         // players can enter gift codes
    bool ShowRechargePushGift = false;
    Json LanguageJsonData;  // list of the languages whose texts are newer on the server
    std::string LanguageUrl;

    Json VideoData, VideoMaxCount;  // checksums and sizes of the videos, by their ids
    std::string VideoUrl;
    uint64_t HotfixStorageSub = kUsualStorage;  // free bytes below which the player is warned
    bool OpenServerChange = false, OpenMonthCard = true, OpenSub = false;
    // All constants of the response as text, also those with a field of their own.
    std::map<std::string, std::string> ConstantConfig;

private:
    BOUND(AppConfig)
    static constexpr uint64_t kUsualStorage = 1 << 30;

    void ReadConstants(const Json& constants);
    template <class T>
    T ReadConstant(const Json& constants, const char* key, T otherwise, T ifWrong);
};
