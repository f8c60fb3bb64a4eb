#include "platform/PlatformSettings.h"

#include "engine/content/Assets.h"
#include "engine/content/DataAsset.h"

BIND(PlatformSettings, helpDeskKey, helpDeskDomain, helpDeskAppId, appsFlyerKey, androidPkgName, storePage,
     subscriptionsPage, translationService)

static const bool settingsAreKnown = TeachData<PlatformSettings>("settings of the platform");

Ref<PlatformSettings> PlatformSettings::Load() {
    return Assets::Current().Get<PlatformSettings>("System/Platform.asset");
}
