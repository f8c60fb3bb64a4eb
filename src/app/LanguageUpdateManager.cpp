#include "app/LanguageUpdateManager.h"

#include "app/AppConfig.h"
#include "content/AppAssetManager.h"
#include "content/LoadingErrorPanel.h"
#include "core/OvrenDebug.h"
#include "ui/text/LocalizationMgr.h"

LanguageUpdateManager::LanguageUpdateManager()
    : TextUpdate({.subject = "language",
                  .folder = AppAssetManager::PathLanguagePrivate(),
                  .manifest = "languageManifest",
                  .checkPoint = "100114",
                  .upToDate = nullptr,
                  .progress = 10}) {}

void LanguageUpdateManager::InitData(const Json& languageData, Action handle) {
    const auto read = [](const Json& language) {
        return LanguageEntity{language["fileName"].AsText(), "", language["md5"].AsText()};
    };
    std::vector<LanguageEntity> languages = ReadOffers(languageData, read);
    for (LanguageEntity& text : languages) text.url = AppConfig::Instance()->LanguageUrl + text.fileName + ".txt.zip";
    Begin(languages, std::move(handle));
}

void LanguageUpdateManager::OnFailed(const LanguageEntity& text, bool isDamaged) {
    OvrenDebug::LogError("no newer texts in " + text.fileName);
    if (isDamaged)
        LoadingErrorPanel::OpenOneButton(LocalizationMgr::GetTextForKey("Tips.ErrorTypeWrite"),
                                         {LocalizationMgr::GetTextForKey("Btn.DownloadOK"), nullptr},
                                         LoadingErrorPanel::Weight::Passing);
    EndWaiting(text);
}
