/*
 * Ends each job once. The request is finished before the callbacks run, so a callback that aborts
 * its own job finds it done, and `dispose` isn't called a second time.
 */
#include "content/AppAssetJob.h"

#include "engine/content/Assets.h"

AppAssetJob::Job::Job(std::string_view tagName, Action finish, Action dispose)
    : m_tagName(tagName), m_finishDel(std::move(finish)), m_disposeDel(std::move(dispose)) {
    m_request->SetAbort({this, [this] { Abort(); }});
}

void AppAssetJob::Job::Update() {
    if (IsDone() || !IsReady()) return;
    m_request->Finish();
    Guarded("after loading", m_finishDel);
    if (m_disposeDel) m_disposeDel();
}

void AppAssetJob::Job::Abort() {
    if (IsDone()) return;
    m_request->Finish();
    if (m_disposeDel) m_disposeDel();
}

void AppAssetJob::Job::Abort(std::string_view tag) {
    if (m_tagName == tag) Abort();
}

AppAssetJob::Async::Async(std::string_view tagName, Ref<AssetRequest> loading, Action finish, Action dispose)
    : Job(tagName, std::move(finish), std::move(dispose)), m_bundleRequest(std::move(loading)) {}

bool AppAssetJob::Async::IsReady() {
    // Without a load the job counts as ready, so `finish` still runs at the next update.
    if (m_bundleRequest) Request()->progress = m_bundleRequest->Progress();
    return !m_bundleRequest || m_bundleRequest->IsDone();
}
