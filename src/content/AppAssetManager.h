#pragma once
#include "content/AppAssetBundleManager.h"
#include "content/AppAssetOrder.h"
#include "content/AppPath.h"
#include "core/LocalizedString.h"

class DownloadedFiles;

// The downloadable content: the manifest, which lists all files, the files on the device, and the downloads. An update
// goes through these steps. Whenever the game is killed, it has either the old content or the new:
//
//     DownloadManifest                            downloads the new manifest and lists the bundles that have changed
//     Download, RecordUpdateDone                  for each bundle of this list
//     DeleteUpdateDonesConfig, SetupManifest      make the game use the new content
class AppAssetManager : public Object {
public:
    AppAssetManager();
    ~AppAssetManager() override;

    // ---- The content service

    // Version of the content that the server offers; 0: not known yet.
    static inline uint32_t ServerResourseVersion = 0;
    static inline uint32_t AppResourseBaseVersion = 0;
    static inline LocalizedString::ServerURL ResourceUrl;  // addresses of the content service
    static inline std::string ServerUrl;                   // address of the content service that is used now
    static std::string NextLine();  // changes to the next server of the content service, and returns its address
    static std::string UrlRoot();   // address of the folder with the offered version of the content
    // Returns the address of the folder with the files that changed in this version.
    static std::string GetUrl(uint32_t resourceVersion);

    // ---- Folders

    static std::string PathPrivate() { return AppPath::Private() + "Asset/"; }
    // Returns the path of a downloaded content file. Throws if the key leads out of the folder.
    static std::string PathOf(std::string_view key);
    static std::string PathManifest() { return PathPrivate() + "manifest"; }
    // Returns the path of a new manifest that isn't in force yet.
    static std::string PathManifestTemp() { return PathPrivate() + "manifest.temp"; }
    // Returns the path of the file that lists the bundles which an unfinished update has downloaded: "KEY,VERSION" in
    // each line.
    static std::string PathManifestProgress() { return PathPrivate() + "manifest.prog"; }
    static std::string PathCache() { return AppPath::Cache() + "Asset/"; }
    static std::string PathGDSPrivateDir() { return AppPath::Private() + "GDS"; }  // folder of the downloaded tables
    static std::string PathGDSPrivate() { return PathGDSPrivateDir() + "/"; }
    static std::string PathLanguagePrivateDir() { return AppPath::Private() + "Language"; }
    static std::string PathLanguagePrivate() { return PathLanguagePrivateDir() + "/"; }
    // Folder of the unfinished downloads of videos.
    static std::string PathVideoTemp() { return AppPath::Private() + "Video"; }
    static std::string PathVideoComp() { return AppPath::Private() + "VideoComp"; }
    static bool IsStorageSize(uint64_t size);  // returns whether the device has room for this many bytes

    // ---- Content by its key, in any letter case

    // The file that the manifest lists under this path, or nothing.
    Ref<AppAsset> getAsset(std::string_view path) const;
    Ref<AppAssetBundle> getAssetBundle(std::string_view path) const;
    const OrderedMap<std::string, Ref<AppAsset>>& Assets() const { return m_assets; }
    bool IsDownloaded(std::string_view path) const;
    bool IsNeedVerify(std::string_view path) const;  // returns whether a downloaded copy still has to be checked

    using Loaded = AppAssetBundleManager::Loaded;
    // If there is no bundle with this path, Load, LoadAsync and LoadRequest return nothing and never call `loaded`.
    Ref<Asset> Load(const std::type_info& type, std::string_view path, std::string_view tag);
    Ref<ContentRequest> LoadAsync(const std::type_info& type, std::string_view path, std::string_view tag,
                                  Loaded loaded);
    Ref<ContentRequest> LoadRequest(const std::type_info& type, std::string_view path, std::string_view tag,
                                    Loaded loaded);
    void Release(const Ref<Asset>& object, std::string_view tag) { m_bundleManager.Release(object, tag); }
    void ReleaseTags(std::string_view tag);
    void ReleaseAll() { m_bundleManager.ReleaseAll(); }

    // ---- Downloads

    using Finished = AppAsset::Finished;
    Ref<ContentRequest> Download(std::string_view path, std::string_view tag, Finished finished);
    // DownloadUrl and DownloadUrlNoUI download any file to any path. DownloadUrlNoUI shows the player neither progress
    // nor errors.
    Ref<ContentRequest> DownloadUrl(const std::string& url, const std::string& pathStorage, std::string_view tag,
                                    Finished finished);
    Ref<ContentRequest> DownloadUrlNoUI(const std::string& url, const std::string& pathStorage, std::string_view tag,
                                        Finished finished);

    void AddOrder(Ref<AppAssetOrder> order) { m_orders.push_back(std::move(order)); }
    bool IsDownload() const { return !m_orders.empty(); }
    AppAssetOrder::Info GetOrderInfo() const;
    bool HasGrown();  // returns whether data has arrived since the last call
    void FreezeOrder();
    void CancelOrder();
    void RetryOrder();
    void AbortNoUIAll();
    void AbortAll();
    void Update();  // advances the downloads and loads; called in every frame

    // ---- The manifest and its update

    bool IsLocalOnly = true;          // true: only built-in content is used, as before a manifest is in force
    bool IsDownloadManifest = false;  // whether a new manifest has been downloaded and read
    bool IsDownloadLocalAsset = false;
    uint32_t Version() const { return m_manifest ? m_manifest->version : 0; }
    // Returns whether the save file holds the checksum of the manifest in force.
    bool IsManifestChecksum() const { return GetChecksum().has_value(); }

    void LoadStorageManifest();
    void DownloadManifest();
    // Returns the keys of the bundles that the update still has to download. Returns nothing until a new manifest has
    // been compared with the old one.
    const std::vector<std::string>* GetNeedUpdateBundleList() const;
    void RecordUpdateDone(const std::string& key);
    void DeleteUpdateDonesConfig();
    void SetupManifest();
    void SetupLocalManifest() { IsLocalOnly = false; }
    bool IsUpdating() const { return m_isUpdating; }
    void DeleteSaveData();  // removes the manifest's checksum from the save file; then only built-in content is used

    // ---- Cleaning up

    void DeleteStorage();  // deletes the downloaded content and tables; downloaded texts and videos stay
    bool IsCacheClear = false;
    // If IsCacheClear is set, deletes the folders of downloaded content that CacheClear.asset lists. Nothing in the
    // game calls this so far.
    void CacheClear(std::string_view tag);

private:
    Ref<ContentRequest> OrderUrl(const std::string& url, const std::string& pathStorage, std::string_view tag,
                                 bool isNoUI, Finished finished);
    void UpdateOrders();

    std::optional<uint64_t> GetChecksum() const;
    bool IsStoredManifestGood() const;
    void FinishSetup();
    void CheckManifestUpdate(const std::string& path);
    void BuildRecords(const AppManifestData& manifest);
    Ref<AppAsset> BuildFile(const AppManifestData::Info& entry, const std::string& key, const Ref<AppAsset>& old);
    Ref<AppAssetBundle> BuildBundle(const AppManifestData::Asset& entry, const std::string& key,
                                    const Ref<AppAssetBundle>& old);
    void MergeNeedUpdateAssets();
    static std::map<std::string, uint32_t> GetUpdateDones();

    OrderedMap<std::string, Ref<AppAsset>> m_assets;
    AppAssetBundleManager::Bundles m_bundles;  // the bundles among m_assets
    AppAssetBundleManager m_bundleManager{m_bundles};
    // All downloads. Finished ones stay until all have ended, because the progress bar counts them, too.
    std::vector<Ref<AppAssetOrder>> m_orders;
    std::ptrdiff_t m_doneOrders = 0;
    uint64_t m_sizeBefore = 0;  // bytes that had arrived at the last call of HasGrown
    std::optional<AppManifestData> m_manifest;
    std::optional<std::vector<std::string>> m_needUpdateAssets;
    std::vector<Ref<AppAsset>> m_dropped;  // files that the new manifest no longer names
    bool m_isUpdating = false;             // whether the device may hold files of both the old and the new manifest
    std::unique_ptr<DownloadedFiles> m_files;
};
