#pragma once
#include "core/LocalizedString.h"
#include "core/Singleton.h"

// The versions of this build: assets/System/version.asset.
class AppVersionData : public Asset {
public:
    struct AppVersion {
        int32_t major = 1, minor = 0, maintenance = 0;
        std::string Ver() const;  // returns a text such as "1.0.0"
        BOUND_RECORD(AppVersion)
    };
    struct Version {
        AppVersion appVersion;                // version of the game, as players see it
        uint32_t codeVersion = 0;             // number of this build; sent to the configuration service
        uint16_t savedataVersion = 0;         // version that AppSaveData writes into the save file
        uint32_t manifestSupportVersion = 0;  // the oldest version of the content that this build can use
        BOUND_RECORD(Version)
    };
    Version verAndroid, verIos;
    BOUND_RECORD(AppVersionData)

    const Version& Platform() const { return verAndroid; }
};

// Where the configuration service is found: assets/System/ServerConfig.asset.
class AppServerConfigData : public Asset {
public:
    std::vector<std::string> urls;
    BOUND_RECORD(AppServerConfigData)
};

// The version numbers of this build. Until a scene has created this component, the version is 1.0.0, and all other
// numbers are 0.
class AppUtils : public MonoSingleton<AppUtils> {
public:
    static std::string Version();
    static uint32_t CodeVersion();
    static uint32_t ManifestSupportVersion();
    static uint16_t SavedataVersion();
    // Returns the addresses of the configuration service. All callers share one object, which remembers the address
    // that is in use.
    static LocalizedString::ServerURL& ServerConfigURLs();

private:
    BOUND(AppUtils)
    static const AppVersionData::Version& VersionData();
    void OnAwake() override;

    Ref<AppVersionData> m_version;
    LocalizedString::ServerURL urls_;
};
