#pragma once
#include <string>

// What the services behind the native part know this app by: assets/System/Platform.asset.
class PlatformSettings : public Asset {
public:
    static Ref<PlatformSettings> Load();

    std::string helpDeskKey, helpDeskDomain, helpDeskAppId;
    std::string appsFlyerKey, androidPkgName;
    std::string storePage, subscriptionsPage;
    std::string translationService;  // empty: the configuration service translates, too
    BOUND_RECORD(PlatformSettings)
};
