#pragma once
#include <string>

// The app's keys and addresses for the services in the native part: assets/System/Platform.asset.
class PlatformSettings : public Asset {
public:
    static Ref<PlatformSettings> Load();

    std::string helpDeskKey, helpDeskDomain, helpDeskAppId;
    std::string appsFlyerKey, androidPkgName;
    std::string storePage, subscriptionsPage;
    // Address of the service that translates players' texts; empty: the configuration service does it.
    std::string translationService;
    BOUND_RECORD(PlatformSettings)
};
