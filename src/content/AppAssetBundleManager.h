#pragma once
#include "content/AppAssetBundle.h"
#include "content/AppAssetJob.h"

// Loads the objects of bundles, at once or over several frames, and keeps them as long as a tag refers to them.
class AppAssetBundleManager : public Object {
public:
    using Loaded = Delegate<void(Ref<Asset>)>;
    using Bundles = std::vector<Ref<AppAssetBundle>>;

    explicit AppAssetBundleManager(const Bundles& all) : m_bundles(all) {}

    // Returns the bundle's object, and loads it if necessary. If it is loaded already, it is returned even if it isn't
    // of the class `type`.
    Ref<Asset> Load(const std::type_info& type, std::string_view tag, const Ref<AppAssetBundle>& bundle);
    // Loads the object over several frames. `loaded` is called once: before this function returns if the object is
    // loaded already, and never after an abort.
    Ref<ContentRequest> LoadAsync(const std::type_info& type, std::string_view tag, const Ref<AppAssetBundle>& bundle,
                                  Loaded loaded);
    // Like LoadAsync, but loads the whole object at once, in the next frame.
    Ref<ContentRequest> LoadQueue(const std::type_info& type, std::string_view tag, const Ref<AppAssetBundle>& bundle,
                                  Loaded loaded);
    // Downloads the bundle and all its dependencies.
    Ref<ContentRequest> Download(std::string_view tag, AppAssetBundle& bundle, AppAsset::Finished finished);

    void Release(const Ref<Asset>& object, std::string_view tag);  // removes one of the tag's references to the object
    void ReleaseTags(std::string_view tag);
    void ReleaseAll();
    void AbortAll();
    void Update();

private:
    // Maximum number of unfinished jobs that advance in a frame, for LoadAsync and for LoadQueue.
    static constexpr int AsyncCountMax = 3, QueueCountMax = 2;

    using Jobs = std::vector<Ref<AppAssetJob::Job>>;
    struct UnloadAsset {
        Ref<AppAssetBundle> asset;
        int frame;
        std::string tag;
    };

    static Ref<ContentRequest> Answer(Ref<Asset> object, const Loaded& loaded);
    static void Advance(Jobs& jobs, int most);
    void CloseLoaded();

    const Bundles& m_bundles;
    Jobs m_asyncs, m_queues;
    // Bundles whose object is loaded and whose file is closed some frames later.
    std::vector<UnloadAsset> m_unloadAssets;
};
