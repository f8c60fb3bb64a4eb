#pragma once
#include "engine/data/Json.h"

// One of the libraries in the native part of the app. A call reaches it as one JSON object, whose first member "call"
// says what is wanted.
struct NativeService {
    const char* name;

    bool Exists() const;
    void Call(std::string_view operation, const Json::Members& arguments = {}) const;
};

inline constexpr NativeService kAnalytics{"Analytics"}, kAttribution{"Attribution"}, kHelpDesk{"HelpDesk"},
    kInAppSupport{"InAppSupport"};

// The setting in which the attribution library keeps what it calls this device.
inline constexpr const char* kAttributionIdSetting = "AttributionId";
