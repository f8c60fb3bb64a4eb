/*
 * Turns content keys into records, device paths and server addresses, and passes loads on to the
 * bundle manager. Lookups use the lower-case path and see just the records built from a manifest.
 * Addresses depend on the static ServerUrl and version, so a result must be fetched again after
 * NextLine has changed the server. The cleaning methods delete files but keep the records, whose
 * check results they therefore clear.
 */
#include "content/AppAssetManager.h"

#include "content/AppAssetDownload.h"
#include "content/AppDownloadProgress.h"
#include "content/AppFileInfo.h"
#include "content/CacheClearScriptableObject.h"
#include "content/ContentFile.h"
#include "content/DownloadedFiles.h"
#include "core/OvrenDebug.h"
#include "engine/content/DataAsset.h"
#include "engine/device/Files.h"

BIND(CacheClearScriptableObject, paths)

namespace {

const bool knowsFolders = TeachData<CacheClearScriptableObject>("list of folders");

std::string ResourceFolder() { return AppAssetManager::PathPrivate() + "resource"; }

}  // namespace

AppAssetManager::AppAssetManager() : m_files(std::make_unique<DownloadedFiles>(*this)) { NextLine(); }
// Defined here because the header only declares DownloadedFiles, and unique_ptr needs the complete
// type to delete it.
AppAssetManager::~AppAssetManager() = default;

// ---- Places ----

std::string AppAssetManager::NextLine() {
    // Without addresses ServerUrl keeps its former value, although the result is empty.
    if (ResourceUrl.IsEmpty()) return "";
    return ServerUrl = ResourceUrl.Next() + "master/";
}
std::string AppAssetManager::UrlRoot() { return fmt::format("{}Android-{}/", ServerUrl, ServerResourseVersion); }
std::string AppAssetManager::GetUrl(uint32_t resourceVersion) {
    // Version 0 leaves out the number: it gives "Android/resource/", while 12 gives
    // "Android-12/resource/".
    const std::string version = resourceVersion == 0 ? "" : fmt::format("-{}", resourceVersion);
    return fmt::format("{}Android{}/resource/", ServerUrl, version);
}

std::string AppAssetManager::PathOf(std::string_view key) {
    const auto path = Files::Inside(ResourceFolder(), key);
    if (!path) throw FileError(fmt::format("{} is no content file", key));
    return *path;
}

bool AppAssetManager::IsStorageSize(uint64_t size) {
    const int64_t free = Files::FreeSpace(Files::CacheFolder());
    // A negative free space counts as enough room, so it doesn't block a download. Otherwise the
    // size must be strictly smaller: 100 free bytes refuse a file of 100 bytes.
    if (free < 0 || size < static_cast<uint64_t>(free)) return true;
    OvrenDebug::LogWarning(fmt::format("StorageError storage:{} data:{}", free, size));
    return false;
}

// ---- Content by its key ----

Ref<AppAsset> AppAssetManager::getAsset(std::string_view path) const {
    const Ref<AppAsset>* asset = m_assets.Find(ToLower(path));
    return asset ? *asset : nullptr;
}
Ref<AppAssetBundle> AppAssetManager::getAssetBundle(std::string_view path) const {
    // A key that names a plain file gives nothing here, so the load methods treat it like an
    // unknown key.
    return Cast<AppAssetBundle>(getAsset(path));
}

bool AppAssetManager::IsDownloaded(std::string_view path) const {
    const auto asset = getAsset(path);
    return asset && asset->IsDownloaded();
}
bool AppAssetManager::IsNeedVerify(std::string_view path) const {
    const auto asset = getAsset(path);
    // The test for a record comes first, so an unlisted path gives false and never reaches PathOf,
    // which may throw.
    return asset && !asset->IsFile() && Files::Exists(PathOf(asset->Name()));
}

Ref<Asset> AppAssetManager::Load(const std::type_info& type, std::string_view path, std::string_view tag) {
    const auto bundle = getAssetBundle(path);
    return bundle ? m_bundleManager.Load(type, tag, bundle) : nullptr;
}
Ref<ContentRequest> AppAssetManager::LoadAsync(const std::type_info& type, std::string_view path, std::string_view tag,
                                               Loaded loaded) {
    const auto bundle = getAssetBundle(path);
    return bundle ? m_bundleManager.LoadAsync(type, tag, bundle, std::move(loaded)) : nullptr;
}
Ref<ContentRequest> AppAssetManager::LoadRequest(const std::type_info& type, std::string_view path,
                                                 std::string_view tag, Loaded loaded) {
    const auto bundle = getAssetBundle(path);
    return bundle ? m_bundleManager.LoadQueue(type, tag, bundle, std::move(loaded)) : nullptr;
}

void AppAssetManager::ReleaseTags(std::string_view tag) {
    m_bundleManager.ReleaseTags(tag);
    // Goes through a copy, because an aborted order's callback may change the queue.
    for (const auto& order : std::vector(m_orders)) order->AbortTag(tag);
}

void AppAssetManager::Update() {
    UpdateOrders();
    m_bundleManager.Update();
}

// ---- Cleaning up ----

void AppAssetManager::DeleteStorage() {
    OvrenDebug::LogWarning("All Storage Delete !!!");
    // Comes before the deletion, so that no queued download goes on writing into the folders that
    // are removed.
    AbortAll();
    for (const std::string& folder : {PathPrivate(), PathCache(), PathGDSPrivate()}) AppFileInfo::Of(folder).Delete();
    for (const auto& [key, asset] : m_assets) asset->ClearVerify();
    if (!m_assets.empty()) Assets::Current().ForgetAll();
}

void AppAssetManager::CacheClear(std::string_view tag) {
    // The flag is cleared before anything else, so one request causes one attempt, even if the
    // list can't be loaded.
    if (!std::exchange(IsCacheClear, false)) return;
    const auto list = Cast<CacheClearScriptableObject>(Load(typeid(CacheClearScriptableObject), kCacheClearList, tag));
    if (!list) return;
    for (const std::string& path : list->paths) {
        // Keys are in lower case and have no slash at the end: "Foo/Bar//" becomes "foo/bar", to
        // which "/" and the file name are added below.
        const std::string name = ToLower(std::string_view(path).substr(0, path.find_last_not_of('/') + 1));
        const auto folder = Files::Inside(ResourceFolder(), name);
        if (!folder || !Files::FolderExists(*folder)) continue;
        // This has to precede the deletion, since the folder's own listing tells which records are
        // affected.
        for (const std::string& file : Files::ListAll(*folder))
            if (const auto asset = getAsset(name + "/" + file)) asset->ClearVerify();
        AppFileInfo::Of(*folder).Delete();
    }
}
