/*
 * Gives the game one entrance to its content, whether downloaded or built into the app. Loads ask
 * the AppAssetManager first, unless IsLocalOnly says otherwise, and fall back to built-in content
 * if it returns nothing. Built-in loads that can't answer at once wait in two lists, which OnFrame
 * works through before it updates the asset manager. Most static methods also work without an
 * instance: loads then use built-in content at once, and the others do nothing or return an empty
 * result.
 */
#include "content/AppResourceManager.h"

#include "content/AppAssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/content/Assets.h"

BIND(AppResourceManager)

namespace {

constexpr const char* kTagStatic = "TagStatic";

// Used while there is no instance, and thus no list to wait in. The callback runs before the
// caller receives the request, which is already finished.
Ref<ContentRequest> Answer(Ref<Asset> asset, const AppResourceManager::Loaded& loaded) {
    auto request = MakeRef<ContentRequest>();
    request->Finish();
    loaded(std::move(asset));
    return request;
}

}  // namespace

// Whether the folder "Asset" holds anything is asked once, here, so that BuiltInName can skip its
// lookup for each file if it is empty.
AppResourceManager::AppResourceManager()
    : m_assetManager(std::make_unique<AppAssetManager>()),
      hasLocalVersions_(!Assets::Current().List("Asset").empty()) {}
AppResourceManager::~AppResourceManager() = default;

// Returns null without an instance. The callers in this class therefore test Instance() or
// IsLocalOnly() before they use the result.
Handle<AppAssetManager> AppResourceManager::AssetManager() {
    return Instance() ? Handle(Instance()->m_assetManager.get()) : nullptr;
}

// ---- Content that is built into the app ----

// Returns the name by which built-in content is loaded: its path without the suffix. While the game has no manifest, a
// version of the file in the folder "Asset" is preferred.
std::string AppResourceManager::BuiltInName(const std::type_info& type, std::string_view path) {
    // Searching for both characters keeps a dot in a folder name from being taken for a suffix:
    // "ui/shop.prefab" becomes "ui/shop", but "v1.2/shop" stays whole because its last match is
    // the "/".
    const size_t dot = path.find_last_of("./");
    std::string name(path.substr(0, dot != path.npos && path[dot] == '.' ? dot : path.npos));
    const bool mayBeLocal = Instance() && Instance()->hasLocalVersions_ && IsLocalOnly();
    return mayBeLocal && Assets::Current().HasFile(type, "Asset/" + name) ? "Asset/" + name : name;
}

Ref<Asset> AppResourceManager::LoadBuiltIn(const std::type_info& type, std::string_view path) {
    return Assets::Current().Find(type, BuiltInName(type, path));
}

// ---- Loading ----

Ref<Asset> AppResourceManager::Load(std::string_view path) {
    // The class comes from the path; if it can't be told, the result is null. Assets loaded this
    // way share the tag kTagStatic.
    const std::type_info* type = Assets::ClassOfFile(path);
    return type ? Load(*type, path, kTagStatic) : nullptr;
}

Ref<Asset> AppResourceManager::Load(const std::type_info& type, std::string_view path, std::string_view tag) {
    if (!IsLocalOnly())
        if (auto asset = AssetManager()->Load(type, path, tag)) return asset;
    return LoadBuiltIn(type, path);
}

Ref<ContentRequest> AppResourceManager::LoadAsync(const std::type_info& type, Loaded loaded, std::string_view path,
                                                  std::string_view tag) {
    // A missing tag is reported, but the load still goes on.
    if (tag.empty()) OvrenDebug::LogError("AppResourceManager loadAsync tagName null");
    if (!Instance()) return Answer(LoadBuiltIn(type, path), loaded);
    // `loaded` is passed without a move, because the built-in load below needs it if no request
    // comes back.
    if (!IsLocalOnly())
        if (auto request = AssetManager()->LoadAsync(type, path, tag, loaded)) return request;

    auto request = MakeRef<Request>();
    // Once begun, this load can't be called off: an abort is logged, and the callback still comes.
    request->SetAbort([] { OvrenDebug::LogError("LocalAsync: Forbid Abort!!"); });
    auto loading = Assets::Current().LoadLater(type, BuiltInName(type, path));
    Instance()->m_localAsyncRequests.push_back({request, std::move(loading), std::move(loaded)});
    return request;
}

Ref<ContentRequest> AppResourceManager::LoadRequest(const std::type_info& type, Loaded loaded, std::string_view path,
                                                    std::string_view tag) {
    if (tag.empty()) OvrenDebug::LogError("AppResourceManager loadRequest tagName null");
    if (!Instance()) return Answer(LoadBuiltIn(type, path), loaded);
    if (!IsLocalOnly())
        if (auto request = AssetManager()->LoadRequest(type, path, tag, loaded)) return request;

    auto request = MakeRef<Request>();
    // An abort just finishes the request; UpdateLocalRequests then drops it without calling
    // `load`. The lambda holds a plain pointer, because a Ref to the request inside the request
    // itself would keep it alive for good.
    request->SetAbort([request = request.Get()] { request->Finish(); });
    // The path is copied, since the caller's text may be gone when this runs in a later frame. The
    // type can be held by reference because type_info objects last until the program ends.
    const auto load = [&type, path = std::string(path), loaded] { loaded(LoadBuiltIn(type, path)); };
    Instance()->m_localRequestRequests.push_back({request, std::string(tag), load});
    return request;
}

void AppResourceManager::AbortLocalRequest(std::string_view tag) {
    if (tag.empty()) return OvrenDebug::LogError("AbortLocalRequest tagName == null");
    // The entries stay in the list, finished, until UpdateLocalRequests removes them.
    for (const LocalRequest& waiting : m_localRequestRequests)
        if (waiting.tagName == tag) waiting.request->Abort();
}

void AppResourceManager::OnFrame() {
    UpdateLocalRequests();
    UpdateLocalAsyncRequests();
    m_assetManager->Update();
}

// Carries out one of the waiting LoadRequest calls for built-in content. Called in each frame.
void AppResourceManager::UpdateLocalRequests() {
    // Finished entries go first, so that an aborted request doesn't use up this frame's turn.
    std::erase_if(m_localRequestRequests, [](const LocalRequest& waiting) { return waiting.request->IsDone(); });
    if (m_localRequestRequests.empty()) return;
    // The entry is taken out before its callback runs, because the callback may call LoadRequest,
    // which adds to this list and can move its elements. Entries are served in the order of their
    // arrival: three waiting loads take three frames.
    const LocalRequest next = std::move(m_localRequestRequests.front());
    m_localRequestRequests.erase(m_localRequestRequests.begin());
    // The request is finished first, so the callback already sees it as done.
    next.request->Finish();
    Guarded("after loading", next.load);
}

void AppResourceManager::UpdateLocalAsyncRequests() {
    const auto now = m_localAsyncRequests;  // a copy, because callbacks may start other loads
    // Finished loads leave the list before any callback runs; the loop still finds them in the
    // copy.
    std::erase_if(m_localAsyncRequests, [](const LocalAsyncRequest& load) { return load.loading->IsDone(); });
    for (const LocalAsyncRequest& load : now) {
        load.request->progress = load.loading->Progress();
        if (!load.loading->IsDone()) continue;
        load.request->Finish();
        Guarded("after loading", [&] { load.loaded(load.loading->Result()); });
    }
}

void AppResourceManager::Release(const Ref<Asset>& object, std::string_view tag) {
    if (!Instance()) return;
    if (!object || tag.empty()) return OvrenDebug::Log("AppResourceManager release NULL Error");
    AssetManager()->Release(object, tag);
}
void AppResourceManager::ReleaseTags(std::string_view tag) {
    if (Instance()) AssetManager()->ReleaseTags(tag);
}

// ---- Downloadable content ----

void AppResourceManager::Setup() {
    if (Instance()) AssetManager()->LoadStorageManifest();
}
uint32_t AppResourceManager::Version() { return Instance() ? AssetManager()->Version() : 0; }
// Also true without an instance, so after a false result AssetManager() can be used without
// another test.
bool AppResourceManager::IsLocalOnly() { return !Instance() || AssetManager()->IsLocalOnly; }
std::string AppResourceManager::UrlRoot() { return AppAssetManager::UrlRoot(); }
bool AppResourceManager::IsDownloaded(std::string_view path) {
    return Instance() && AssetManager()->IsDownloaded(path);
}
bool AppResourceManager::IsNeedVerify(std::string_view path) {
    return Instance() && AssetManager()->IsNeedVerify(path);
}
void AppResourceManager::DeleteSaveData() {
    if (Instance()) AssetManager()->DeleteSaveData();
}
std::vector<std::string> AppResourceManager::GetAllAssets() {
    std::vector<std::string> paths;
    if (!Instance()) return paths;
    // The paths are copied, so a caller such as CopyBaniry can walk them over many frames while
    // the manager's own list changes.
    for (const auto& [path, asset] : AssetManager()->Assets()) paths.push_back(path);
    return paths;
}

bool AppResourceManager::IsDownload() { return Instance() && AssetManager()->IsDownload(); }
// Without an instance the result is null and `finished` isn't called, unlike LoadAsync, which then
// answers from built-in content. The same holds for the two methods below.
Ref<ContentRequest> AppResourceManager::Download(std::string_view path, std::string_view tag, Finished finished) {
    return Instance() ? AssetManager()->Download(path, tag, std::move(finished)) : nullptr;
}
Ref<ContentRequest> AppResourceManager::DownloadUrl(const std::string& url, const std::string& pathStorage,
                                                    std::string_view tag, Finished finished) {
    return Instance() ? AssetManager()->DownloadUrl(url, pathStorage, tag, std::move(finished)) : nullptr;
}
Ref<ContentRequest> AppResourceManager::DownloadUrlNoUI(const std::string& url, const std::string& pathStorage,
                                                        std::string_view tag, Finished finished) {
    return Instance() ? AssetManager()->DownloadUrlNoUI(url, pathStorage, tag, std::move(finished)) : nullptr;
}

bool AppResourceManager::IsCacheClear() { return Instance() && AssetManager()->IsCacheClear; }
// Without an instance the setting is dropped, and IsCacheClear keeps returning false.
void AppResourceManager::SetCacheClear(bool isWanted) {
    if (Instance()) AssetManager()->IsCacheClear = isWanted;
}
void AppResourceManager::CacheClear(std::string_view tag) {
    if (Instance()) AssetManager()->CacheClear(tag);
}
// Nothing is called at the end of this download, and the request isn't passed on to the caller.
void AppResourceManager::DownloadCacheClear(std::string_view tag) { Download(kCacheClearList, tag, nullptr); }

Routine AppResourceManager::CopyBaniry() {
    for (const std::string& path : GetAllAssets()) {
        // Takes "sound/a.bank" but leaves out "sound/sound004.bank". Skipped paths cost no frame,
        // because the wait stands after the copy.
        if (path.find("sound/") == path.npos || path.find("sound004") != path.npos) continue;
        // Each asset is looked up when its turn comes, since it may have gone in the frames
        // between; a null result is passed over.
        if (const auto asset = m_assetManager->getAsset(path)) asset->CopyBaniry();
        co_await NextFrame();
    }
}

Routine AppResourceManager::CopyStringSqlite3() {
    if (const auto asset = m_assetManager->getAsset("string/strings.sqlite3")) asset->CopyBaniry();
    // Makes this function a coroutine although it waits for nothing, so it can be started like
    // CopyBaniry.
    co_return;
}

void AppResourceManager::Log(const std::string& message) {
    OvrenDebug::Log("[Resource] <color=red>" + message + "</color>");
}
void AppResourceManager::LogWarning(const std::string& message) {
    OvrenDebug::LogWarning("[Resource] <color=lime>" + message + "</color>");
}
