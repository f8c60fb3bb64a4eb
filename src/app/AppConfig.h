#pragma once
#include "core/Singleton.h"
#include "engine/data/Json.h"

// The settings that the configuration service gives to this build, and where its content is found.
class AppConfig : public MonoSingleton<AppConfig> {
public:
    // Reads the response of the configuration service. Throws if the response is malformed; the caller then treats it
    // as missing.
    void Init(const std::string& jsonString);

    bool AppNeedUpgrade = false;  // whether this build is too old to play
    // Whether the player sees the size of a download, and is asked before a download over a mobile network.
    bool ShowDLCTipUI = false;
    bool ShowCDK = false;  // whether players can enter gift codes
    bool ShowRechargePushGift = false;
    Json LanguageJsonData;  // the server's text files, with the checksum of each
    std::string LanguageUrl;

    Json VideoData, VideoMaxCount;  // checksums and sizes of the videos, by their ids
    std::string VideoUrl;
    uint64_t HotfixStorageSub = kUsualStorage;  // the player is warned if the device has no more free bytes than this
    bool OpenServerChange = false, OpenMonthCard = true, OpenSub = false;
    // The constants in the service's response, as text by their names. Some of them are also fields of this class.
    std::map<std::string, std::string> ConstantConfig;

private:
    BOUND(AppConfig)
    static constexpr uint64_t kUsualStorage = 1 << 30;

    void ReadConstants(const Json& constants);
    template <class T>
    T ReadConstant(const Json& constants, const char* key, T otherwise, T ifWrong);
};
