/*
 * Provides the version numbers of the build and the addresses of the configuration service, both
 * read from data assets in OnAwake. The version functions go through VersionData, which has a
 * fallback; ServerConfigURLs has none and needs the component to exist.
 */
#include "content/AppUtils.h"

#include "engine/content/DataAsset.h"

BIND(AppVersionData::AppVersion, major, minor, maintenance)
BIND(AppVersionData::Version, appVersion, codeVersion, savedataVersion, manifestSupportVersion)
BIND(AppVersionData, verAndroid, verIos)
BIND(AppServerConfigData, urls)
BIND(AppUtils)

static const bool knowsVersions = TeachData<AppVersionData>("list of versions");
// Both calls are initialisers of variables at namespace scope, so no function has to make them.
static const bool knowsServers = TeachData<AppServerConfigData>("list of servers");

std::string AppVersionData::AppVersion::Ver() const { return fmt::format("{}.{}.{}", major, minor, maintenance); }

void AppUtils::OnAwake() {
    m_version = Assets::Current().Find<AppVersionData>("System/version");
    if (const auto servers = Assets::Current().Find<AppServerConfigData>("System/ServerConfig"))
        urls_ = LocalizedString::ServerURL(servers->urls);
}

const AppVersionData::Version& AppUtils::VersionData() {
    // Static, because the caller gets a reference that must outlive this call. It also serves when
    // the version asset wasn't found.
    static const AppVersionData::Version unknown;
    return Instance() && Instance()->m_version ? Instance()->m_version->Platform() : unknown;
}

std::string AppUtils::Version() { return VersionData().appVersion.Ver(); }
uint32_t AppUtils::CodeVersion() { return VersionData().codeVersion; }
uint32_t AppUtils::ManifestSupportVersion() { return VersionData().manifestSupportVersion; }
uint16_t AppUtils::SavedataVersion() { return VersionData().savedataVersion; }
LocalizedString::ServerURL& AppUtils::ServerConfigURLs() { return Instance()->urls_; }
