#pragma once
#include "engine/data/Json.h"

// A library in the native part of the app. A call is one JSON object, whose first member "call" names the operation.
struct NativeService {
    const char* name;

    bool Exists() const;
    void Call(std::string_view operation, const Json::Members& arguments = {}) const;
};

inline constexpr NativeService kAnalytics{"Analytics"}, kAttribution{"Attribution"}, kHelpDesk{"HelpDesk"},
    kInAppSupport{"InAppSupport"};

// The setting in which the attribution library stores its id for this device.
inline constexpr const char* kAttributionIdSetting = "AttributionId";
