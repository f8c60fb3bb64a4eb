#pragma once

// Keys and addresses of outside services, such as the help desk and the app's store page. They stand in
// assets/System/Platform.asset.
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
