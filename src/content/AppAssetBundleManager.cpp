/*
 * Loads bundle objects at once or through jobs that Update advances frame by frame. A load takes
 * two references for its tag: one to the open file, given back soon after loading, and one to the
 * object, which lasts until the tag releases it. m_unloadAssets and the jobs remember which files
 * still have to be closed, so releasing a tag has to clean up there as well as in the bundles.
 */
#include "content/AppAssetBundleManager.h"

#include "core/OvrenDebug.h"
#include "engine/content/Assets.h"

// Number of frames for which a bundle's file stays open after its object was loaded, because the next objects may need
// the same file.
static constexpr int kFramesUntilClosed = 5;

Ref<Asset> AppAssetBundleManager::Load(const std::type_info& type, std::string_view tag,
                                       const Ref<AppAssetBundle>& bundle) {
    if (tag.empty()) {
        OvrenDebug::LogError("Load:" + bundle->Name() + " tagName null");
        AppResource::OpenErrorDialog(AppResource::ErrorType::RePair, "");
    }
    if (!bundle->Obj()) {
        bundle->Open(tag);
        bundle->SetObj(bundle->Load(type));
        // The entry is added even if no object was found, so that the reference taken by Open is
        // given back in that case too.
        m_unloadAssets.push_back({bundle, kFramesUntilClosed, std::string(tag)});
    }
    return bundle->GetObj(tag);
}

Ref<ContentRequest> AppAssetBundleManager::LoadAsync(const std::type_info& type, std::string_view tag,
                                                     const Ref<AppAssetBundle>& bundle, Loaded loaded) {
    if (tag.empty()) OvrenDebug::LogError("LoadAsync:" + bundle->Name() + " tagName null");
    if (bundle->Obj()) return Answer(bundle->GetObj(tag), loaded);

    // The file is read and opened within this call; only loading the object from it is spread over
    // frames.
    bundle->Open(tag);
    const auto loading = bundle->LoadAsync(type);
    const auto finish = [bundle, loaded, loading, tag = std::string(tag)] {
        // Another load of the same bundle may have set the object meanwhile; then that one is
        // kept.
        if (loading && !bundle->Obj()) bundle->SetObj(loading->Result());
        loaded(bundle->GetObj(tag));
    };
    const auto close = [bundle, tag = std::string(tag)] { bundle->Close(tag); };
    return m_asyncs.emplace_back(MakeRef<AppAssetJob::Async>(tag, loading, finish, close))->Request();
}

Ref<ContentRequest> AppAssetBundleManager::LoadQueue(const std::type_info& type, std::string_view tag,
                                                     const Ref<AppAssetBundle>& bundle, Loaded loaded) {
    if (tag.empty()) OvrenDebug::LogError("LoadQueue:" + bundle->Name() + " tagName == null");
    if (bundle->Obj()) return Answer(bundle->GetObj(tag), loaded);

    // Load looks for the object again when the job runs, so two queued loads of a bundle don't
    // load it twice. `type` can be captured by reference because type_info objects last until the
    // program ends.
    const auto load = [this, &type, bundle, loaded, tag = std::string(tag)] { loaded(Load(type, tag, bundle)); };
    return m_queues.emplace_back(MakeRef<AppAssetJob::Queue>(tag, load))->Request();
}

Ref<ContentRequest> AppAssetBundleManager::Answer(Ref<Asset> object, const Loaded& loaded) {
    auto request = MakeRef<ContentRequest>();
    request->Finish();
    loaded(std::move(object));
    return request;
}

Ref<ContentRequest> AppAssetBundleManager::Download(std::string_view tag, AppAssetBundle& bundle,
                                                    AppAsset::Finished finished) {
    for (const auto& dependency : bundle.Dependencies) Download(tag, *dependency, nullptr);
    return bundle.Download(tag, std::move(finished));
}

// ---- Loads that are under way ----

void AppAssetBundleManager::Advance(Jobs& jobs, int most) {
    for (const auto& job : Jobs(jobs)) {  // goes through a copy, because callbacks may add and remove jobs
        job->Update();
        // Jobs that finish don't count. With `most` = 2 and a first job that finishes at once, the
        // second and third still advance before the loop stops.
        if (!job->IsDone() && --most == 0) break;
    }
    std::erase_if(jobs, [](const auto& job) { return job->IsDone(); });
}

void AppAssetBundleManager::CloseLoaded() {
    // An entry that starts at 5 is closed by the fifth Update after the load.
    for (UnloadAsset& loaded : m_unloadAssets)
        if (--loaded.frame <= 0) loaded.asset->Close(loaded.tag);
    std::erase_if(m_unloadAssets, [](const UnloadAsset& loaded) { return loaded.frame <= 0; });
}

void AppAssetBundleManager::Update() {
    CloseLoaded();
    Advance(m_asyncs, AsyncCountMax);
    Advance(m_queues, QueueCountMax);
}

// ---- Releasing ----

void AppAssetBundleManager::Release(const Ref<Asset>& object, std::string_view tag) {
    const auto bundle = std::ranges::find(m_bundles, object, [](const auto& bundle) { return bundle->Obj(); });
    if (bundle == m_bundles.end()) return OvrenDebug::LogWarning("No Obj");
    (*bundle)->ReleaseObject(tag);
}

void AppAssetBundleManager::ReleaseTags(std::string_view tag) {
    // Jobs are aborted before the bundles are released, so that none of them takes a new reference
    // for the tag afterwards.
    for (Jobs* jobs : {&m_asyncs, &m_queues})
        for (const auto& job : Jobs(*jobs)) job->Abort(tag);
    // These entries need no Close, because ReleaseTag drops all of the tag's references. An entry
    // left here could later remove a reference that the tag has taken anew.
    std::erase_if(m_unloadAssets, [&](const UnloadAsset& loaded) { return loaded.tag == tag; });
    for (const auto& bundle : m_bundles) bundle->ReleaseTag(tag);
}

void AppAssetBundleManager::AbortAll() {
    // The lists are emptied before the first abort, so changes made by callbacks don't disturb the
    // loop.
    for (Jobs* jobs : {&m_asyncs, &m_queues})
        for (const auto& job : std::exchange(*jobs, {})) job->Abort();
}

void AppAssetBundleManager::ReleaseAll() {
    AbortAll();
    m_unloadAssets.clear();
    for (const auto& bundle : m_bundles) bundle->Release();
}
