#include "app/GDSUpdateManager.h"

#include "app/App.h"
#include "content/AppAssetManager.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"
#include "tables/TableSource.h"

std::optional<std::string> GDSUpdateManager::ReadTable(const std::string& name) {
    const std::string downloaded = AppAssetManager::PathGDSPrivate() + name + ".txt";
    return Files::Exists(downloaded) ? Files::ReadText(downloaded) : ReadOwnTable(name);
}

GDSUpdateManager::GDSUpdateManager()
    : TextUpdate({.subject = "gds",
                  .folder = AppAssetManager::PathGDSPrivate(),
                  .manifest = "gdsManifest",
                  .checkPoint = "100112",
                  .upToDate = "100111",
                  .progress = 35}) {}

void GDSUpdateManager::InitData(const Json& gdsData, Action handle) {
    const auto read = [](const Json& table) {
        return GDSEntity{table["fileName"].AsText(), table["url"].AsText(), table["md5"].AsText()};
    };
    Begin(ReadOffers(gdsData, read), std::move(handle));
}

std::string GDSUpdateManager::OwnMd5(const std::string& fileName) const {
    const auto text = ReadOwnTable(fileName);
    return text ? OvrenUtils::EncryptString(*text) : "";
}

// Shows an error whose button restarts the launch, because the client needs the same tables as the server. The restart
// also repeats the account request, which lists the tables, because the address or checksum in it may be wrong.
void GDSUpdateManager::OnFailed(const GDSEntity& table, bool isDamaged) {
    OvrenDebug::LogError("no table " + table.fileName);
    LoadingErrorPanel::OpenOneButton(isDamaged ? AppResource::ErrorType::Write : AppResource::ErrorType::Web,
                                     &App::StartAgain);
}
