#include "app/App.h"
#include "app/AppConfig.h"
#include "app/GDSUpdateManager.h"
#include "app/GameLoading.h"
#include "app/LanguageUpdateManager.h"
#include "app/NoticeOutGame.h"
#include "app/OvrenHttpRequest.h"
#include "app/VideoUpdateManager.h"
#include "content/AppAssetManager.h"
#include "content/AppDownloadProgress.h"
#include "content/AppResourceManager.h"
#include "content/AppSaveDataManager.h"
#include "content/AppUtils.h"
#include "content/LoadingErrorPanel.h"
#include "engine/Engine.h"
#include "engine/web/Network.h"
#include "net/OvrenNetworkManager.h"
#include "platform/OvrenLocalEventLogManager.h"
#include "platform/PluginManager.h"
#include "ui/text/LocalizationMgr.h"

namespace {

constexpr const char* kManifestVersion = "ManifestVersion";
constexpr const char* kTag = "TagUpdate";
// Number of checks for the version of the content, one every two seconds, after which the player is told that it is
// missing.
constexpr int kVersionCycles = 10;
constexpr double kFilmPatience = 20;  // seconds without new data before the player may skip the films

std::string TextOf(const char* key, const Values& parameters = {}) {
    return LocalizationMgr::GetTextForKey(key, parameters);
}

std::string GetSizeText(uint64_t bytes) {
    if (bytes >= 1 << 20) return fmt::format("{}MB", bytes >> 20);
    return bytes < 1024 ? fmt::format("{}B", bytes) : fmt::format("{}KB", bytes >> 10);
}

void CheckStorageEmpty() {
    const uint64_t needed = AppConfig::Instance()->HotfixStorageSub;
    if (PluginManager::GetStorageEmpty() > needed) return;
    OvrenLocalEventLogManager::RecordEvent("100066");
    LoadingErrorPanel::OpenOneButton(TextOf("Tips.MemoryLow", {GetSizeText(needed)}), {TextOf("Btn.Confirm"), nullptr},
                                     LoadingErrorPanel::Weight::Passing);
}

bool IsManifestUpToDate(const AppAssetManager& content) {
    if (AppSaveDataManager::IsInt(kManifestVersion)) {
        const auto stored = static_cast<uint32_t>(AppSaveDataManager::GetInt(kManifestVersion, 0));
        return stored >= AppAssetManager::ServerResourseVersion;
    }
    return AppAssetManager::ServerResourseVersion < AppUtils::ManifestSupportVersion() || content.IsManifestChecksum();
}

bool IsPanelClosed() { return !LoadingErrorPanel::IsActive(); }

std::vector<std::string> NeededBundles(const AppAssetManager& content) {
    const auto* needed = content.GetNeedUpdateBundleList();
    return needed ? *needed : std::vector<std::string>();
}

}  // namespace

Routine GameLoading::StartInitConfig() {
    co_await Seconds(1);
    RefreshClientVersionText();
    download_panel->SetActive(true);
    co_await FindNetwork();
    co_await QueryManifestVersion();
    OvrenLocalEventLogManager::RecordEvent("100060");
    CheckStorageEmpty();
    const AppConfig& config = *AppConfig::Instance();
    // If the player returns from the store without the new version, the message appears again.
    while (config.AppNeedUpgrade) {
        LoadingErrorPanel::OpenOneButton(TextOf("UI.NewVersionOpen"),
                                         {TextOf("Btn.NewVersionGoto"), &PluginManager::GotoAppStore});
        co_await Until(IsPanelClosed);
    }
    co_await DownloadManifest();
    co_await DownloadLocalAsset();
    ShowNextPanel();
}

void GameLoading::ShowNextPanel() {
    const AppAssetManager& content = *AppResourceManager::AssetManager();
    bundleTotalSizeMax = 0;
    for (const std::string& name : NeededBundles(content)) bundleTotalSizeMax += content.getAsset(name)->Size();
    videoUpdate = MakeRef<VideoUpdateManager>();
    videoTotalSizeMax = videoUpdate->GetNeedDownloadSize();
    CheckStorageEmpty();
    if (NeededBundles(content).empty() && videoUpdate->IsDone()) {
        if (hasNewManifest_) OvrenLocalEventLogManager::RecordEvent("100090");
        return Login();
    }
    loginPanel->SetActive(false);
    const bool isAsked = AppConfig::Instance()->ShowDLCTipUI && Network::Reach() != Reachability::Local;
    dl_progress_bar_node->SetActive(!isAsked);
    dl_confirm_node->SetActive(isAsked);
    if (!isAsked) return StartUpdateResource();
    OvrenLocalEventLogManager::RecordEvent("100075");
    dl_confirm_tips->SetText(TextOf("UI.HotUpdateDownload", {GetSizeText(bundleTotalSizeMax + videoTotalSizeMax)}));
}

// Waits until there is a network. Until then, a message tells the player that there is none.
Routine GameLoading::FindNetwork() {
    if (Network::Reach() != Reachability::None) co_return;
    while (Network::Reach() == Reachability::None) {
        if (IsPanelClosed())
            LoadingErrorPanel::OpenOneButton(TextOf("Tips.NetworkNotReachable"), {TextOf("Btn.Retry"), nullptr});
        co_await NextFrame();
    }
    LoadingErrorPanel::Close();
}

// Waits until the configuration service has sent the version of the content. If it doesn't come, tells the player and
// restarts the launch.
Routine GameLoading::QueryManifestVersion() {
    while (AppAssetManager::ServerResourseVersion == 0) {
        co_await Seconds(1);
        if (AppAssetManager::ServerResourseVersion != 0) break;
        co_await Seconds(1);
        if (++GetResourceVersionRetryCount < kVersionCycles) continue;
        dl_label_tips->SetText(TextOf("Tips.DownloadManifestError"));
        LoadingErrorPanel::OpenOneButton(TextOf("Tips.DownloadManifestError"), {TextOf("Btn.Retry"), nullptr});
        co_await Until(IsPanelClosed);
        App::StartAgain();
    }
}

Routine GameLoading::DownloadManifest() {
    OvrenLocalEventLogManager::RecordEvent("100070");
    AppAssetManager* content = AppResourceManager::AssetManager().Get();
    hasNewManifest_ = !IsManifestUpToDate(*content);
    if (!hasNewManifest_) {
        content->SetupLocalManifest();
        co_return;
    }
    content->IsDownloadManifest = false;
    while (!content->IsDownloadManifest) {
        content->DownloadManifest();
        // AppAssetManager shows its errors itself. The next attempt begins when the player has closed the message.
        const auto isOver = [content] { return !content->IsDownload() && IsPanelClosed(); };
        co_await NextFrame();
        co_await Until(isOver);
    }
}

// Downloads nothing, despite its name: waits until the player has closed any message about errors in the content's
// files. Such a message may appear one frame later.
Routine GameLoading::DownloadLocalAsset() {
    AppAssetManager* content = AppResourceManager::AssetManager().Get();
    if (!hasNewManifest_ && content->IsDownloadLocalAsset && !AppResourceManager::IsCacheClear()) co_return;
    co_await NextFrame();
    co_await Until(IsPanelClosed);
    content->IsDownloadLocalAsset = true;
}

// ---- The download ----

void GameLoading::StartUpdateResource() {
    dl_confirm_node->SetActive(false);
    dl_progress_bar_node->SetActive(true);
    Begin(DownloadContent());
}

void GameLoading::UpdateResQuitGame() {
    OvrenLocalEventLogManager::RecordEvent("100076");
    Engine::Current().Quit();
}

// Downloads the bundles first, then the films, and begins the login.
Routine GameLoading::DownloadContent() {
    OvrenLocalEventLogManager::RecordEvent("100080");
    const bool hasFigures = AppConfig::Instance()->ShowDLCTipUI;
    dl_label_tips->SetText(TextOf(hasFigures ? "Tips.DownloadingUpdates" : "Tips.UnpackingResource"));
    dl_label_progress->Owner().SetActive(hasFigures);
    AppDownloadProgress::OnShort();
    AppAssetManager* content = AppResourceManager::AssetManager().Get();
    for (const std::string& name : NeededBundles(*content))
        AppResourceManager::Download(name, kTag, {content, &AppAssetManager::RecordUpdateDone});
    while (!NeededBundles(*content).empty()) {
        ShowUpdateProgress(0);
        co_await NextFrame();
    }
    videoUpdate->InitData(nullptr, {this, [this](uint64_t done, uint64_t needed) {
                                        videoTotalSizeMax = needed;
                                        ShowUpdateProgress(done);
                                    }});
    co_await DownloadFilms();
    OvrenLocalEventLogManager::RecordEvent("100090");
    Login();
}

// Downloads the films. The player may skip them, because the game can be played without them.
Routine GameLoading::DownloadFilms() {
    uint64_t size = 0;
    double lastNews = Clock::RealTime();
    bool isAsked = false;
    while (videoUpdate && !videoUpdate->IsDone()) {
        isAsked = isAsked && !IsPanelClosed();
        const bool isNew = videoUpdate->GetNowDownloadSize() != std::exchange(size, videoUpdate->GetNowDownloadSize());
        if (isNew || !IsPanelClosed()) lastNews = Clock::RealTime();
        if (Clock::RealTime() - lastNews > kFilmPatience) {
            OfferToSkipFilms();
            isAsked = true;
        }
        co_await NextFrame();
    }
    if (isAsked) LoadingErrorPanel::Close();  // closes the offer to skip the films
}

void GameLoading::OfferToSkipFilms() {
    const auto skip = [this] {
        videoUpdate = nullptr;
        OvrenHttpRequest::Instance()->Abort();
    };
    LoadingErrorPanel::OpenTwoButton(TextOf("Tips.ErrorTypeTimeOut"), {TextOf("Btn.Skip"), {this, skip}},
                                     {TextOf("Btn.Retry"), nullptr});
}

void GameLoading::ShowUpdateProgress(uint64_t videoBytes) {
    const uint64_t total = bundleTotalSizeMax + videoTotalSizeMax;
    if (total == 0) return;
    uint64_t done = bundleTotalSizeMax + videoBytes;
    const auto& orders = AppDownloadProgress::Instance()->CurOrderInfo;
    if (videoBytes == 0) done = orders ? std::min(orders->totalSize, bundleTotalSizeMax) : 0;
    const double part = std::min(1.0, static_cast<double>(done) / static_cast<double>(total));
    dl_progress->SetValue(part);
    dl_label_progress->SetText(
        TextOf("Tips.DownloadProgress", {fmt::format("{:.2f}", part * 100), GetSizeText(done), GetSizeText(total)}));
}

// ---- Repair ----

void GameLoading::ShowRepair() { dl_repair_dlc->SetActive(true); }

void GameLoading::ShowRepairConfirm() {
    const auto restore = [this, hadPanel = loginPanel->IsActive(), hadBar = loginProgress->Owner().IsActive()] {
        loginPanel->SetActive(hadPanel);
        if (hadBar) loginProgress->Owner().SetActive(true);
    };
    loginPanel->SetActive(false);
    loginProgress->Owner().SetActive(false);
    LoadingErrorPanel::OpenTwoButton(TextOf("Tips.RepairDate"), {TextOf("Btn.Cancel"), {this, restore}},
                                     {TextOf("Btn.DownloadOK"), {this, &GameLoading::RepairDLC}});
}

// Deletes the downloaded content and downloads it again, at whatever step the launch is.
void GameLoading::RepairDLC() {
    StopAllRoutines();
    CancelAllCalls();
    OvrenNetworkManager::Instance()->CloseNetWork();
    gdsUpdate = nullptr;
    languageUpdate = nullptr;
    videoUpdate = nullptr;
    noticeOut->Hide();
    AppResourceManager::AssetManager()->DeleteStorage();
    AppResourceManager::Setup();
    isLogin = enterGame = isInGame_ = false;
    dl_confirm_node->SetActive(false);
    dl_progress_bar_node->SetActive(true);
    loginProgress->Owner().SetActive(false);
    Begin(StartInitConfig());
}

void GameLoading::RefreshClientVersionText() {
    const auto content =
        AppSaveDataManager::GetInt(kManifestVersion, static_cast<int32_t>(AppUtils::ManifestSupportVersion()));
    client_version_label->SetText(fmt::format("{}({})_{}_ol", AppUtils::Version(), AppUtils::CodeVersion(), content));
}
