#pragma once
#include "content/ContentRequest.h"
#include "core/Singleton.h"

class AppAssetManager;
namespace engine {
class AssetRequest;
}

// Loads content by its path, such as "Prefab2/Shop.prefab": from its bundle if the manifest names one, otherwise from
// the files that were built into the app. Before this component exists, only the latter are available. For screens,
// AssetManager is simpler.
class AppResourceManager : public MonoSingleton<AppResourceManager> {
public:
    using Request = ContentRequest;
    using Loaded = Delegate<void(Ref<Asset>)>;
    using Finished = Delegate<void(const std::string& path)>;

    // ---- Loading. If the content doesn't exist, functions return nothing, and callbacks get nothing.

    template <std::derived_from<Asset> T>
    static Ref<T> Load(std::string_view path, std::string_view tag) {
        return Cast<T>(Load(typeid(T), path, tag));
    }
    // Loads a template. Returns nothing if its first object has no component of the class T.
    template <std::derived_from<Component> T>
    static Ref<Template> Load(std::string_view path, std::string_view tag) {
        auto found = Load<Template>(path, tag);
        return found && found->FindClass(T::StaticClass()) ? found : nullptr;
    }
    // Loads content as the class that its suffix stands for. Content from a bundle then stays loaded for the whole run.
    static Ref<Asset> Load(std::string_view path);
    static Ref<Asset> Load(const std::type_info& type, std::string_view path, std::string_view tag);
    // Loads content over several frames, then calls `loaded` once.
    template <std::derived_from<Asset> T>
    static Ref<Request> LoadAsync(Delegate<void(Ref<T>)> loaded, std::string_view path, std::string_view tag) {
        return LoadAsync(typeid(T), AsAny(std::move(loaded)), path, tag);
    }
    static Ref<Request> LoadAsync(const std::type_info& type, Loaded loaded, std::string_view path,
                                  std::string_view tag);
    // Loads content in one of the next frames, without spreading the work over several frames.
    template <std::derived_from<Asset> T>
    static Ref<Request> LoadRequest(Delegate<void(Ref<T>)> loaded, std::string_view path, std::string_view tag) {
        return LoadRequest(typeid(T), AsAny(std::move(loaded)), path, tag);
    }
    static Ref<Request> LoadRequest(const std::type_info& type, Loaded loaded, std::string_view path,
                                    std::string_view tag);
    // Cancels the LoadRequest calls for built-in content that were made with this tag.
    void AbortLocalRequest(std::string_view tag);

    // Removes one of the references to the asset that are counted for this tag.
    static void Release(const Ref<Asset>& object, std::string_view tag);
    // Releases all that the tag has loaded, and cancels its loads and downloads.
    static void ReleaseTags(std::string_view tag);

    // ---- Downloadable content. Before this component exists, these functions do nothing.

    static Handle<AppAssetManager> AssetManager();
    static void Setup();  // loads the manifest that is stored on the device, or the one that came with the app
    static uint32_t Version();
    static bool IsLocalOnly();  // whether only built-in content is available
    static std::string UrlRoot();
    static std::vector<std::string> GetAllAssets();  // returns all paths in the manifest
    static bool IsDownloaded(std::string_view path);
    static bool IsNeedVerify(std::string_view path);
    static void DeleteSaveData();

    static bool IsDownload();  // returns whether any file of the content is being downloaded
    static Ref<Request> Download(std::string_view path, std::string_view tag, Finished finished);
    static Ref<Request> DownloadUrl(const std::string& url, const std::string& pathStorage, std::string_view tag,
                                    Finished finished);
    static Ref<Request> DownloadUrlNoUI(const std::string& url, const std::string& pathStorage, std::string_view tag,
                                        Finished finished);

    static bool IsCacheClear();
    static void SetCacheClear(bool isWanted);
    static void CacheClear(std::string_view tag);
    static void DownloadCacheClear(std::string_view tag);

    // CopyBaniry and CopyStringSqlite3 copy files out of the app's package, for libraries that can't read inside it. At
    // present no part of the game needs them.
    Routine CopyBaniry();         // copies the sounds, one in each frame
    Routine CopyStringSqlite3();  // copies the database of texts

    static void Log(const std::string& message);
    static void LogWarning(const std::string& message);

    AppResourceManager();
    ~AppResourceManager() override;
    void OnFrame() override;

private:
    BOUND(AppResourceManager)
    struct LocalRequest {
        Ref<Request> request;
        std::string tagName;
        std::function<void()> load;
    };
    struct LocalAsyncRequest {
        Ref<Request> request;
        Ref<AssetRequest> loading;
        Loaded loaded;
    };
    template <class T>
    static Loaded AsAny(Delegate<void(Ref<T>)> loaded) {
        return [loaded](const Ref<Asset>& asset) { loaded(Cast<T>(asset)); };
    }
    static std::string BuiltInName(const std::type_info& type, std::string_view path);
    static Ref<Asset> LoadBuiltIn(const std::type_info& type, std::string_view path);
    void UpdateLocalRequests();
    void UpdateLocalAsyncRequests();

    std::unique_ptr<AppAssetManager> m_assetManager;
    // Whether the built-in content has a folder "Asset", with other versions of some files for use without a manifest.
    bool hasLocalVersions_;
    std::vector<LocalRequest> m_localRequestRequests;
    std::vector<LocalAsyncRequest> m_localAsyncRequests;
};
