/*
 * Shares one fetch among several waiting callers and leaves the transfer itself to a derived
 * class, through OnSend, OnStop, OnUpdate and OnDone. Send works once, until Retry clears the sent
 * flag. Finish leads to the done state, in which Send, Freeze, Cancel, Retry, Abort, AbortTag and
 * Update do nothing.
 */
#include "content/AppAssetOrder.h"

#include "core/OvrenDebug.h"

static void End(ContentRequest& request, AppResource::ErrorType errorType) {
    // A request that has already ended keeps the error type it ended with.
    if (request.IsDone()) return;
    request.Finish();
    request.errorType = errorType;
}

Ref<ContentRequest> AppAssetOrder::Add(std::string_view tag, Finished finished) {
    auto request = MakeRef<ContentRequest>();
    request->SetAbort([] { OvrenDebug::LogError("a download has others who wait for it; release its tag instead"); });
    callbacks_.push_back({request, std::string(tag), std::move(finished)});
    return request;
}

void AppAssetOrder::Send() {
    if (isDone_ || isFrozen_ || isSent_) return;
    isSent_ = true;
    OnSend();
}

void AppAssetOrder::Freeze() {
    if (isDone_ || isFrozen_) return;
    isFrozen_ = true;
    OnStop();
}

void AppAssetOrder::Cancel() {
    if (!isDone_ && !isFrozen_) OnStop();
}

void AppAssetOrder::Retry() {
    if (isDone_ || isFrozen_) return;
    errorType_ = ErrorType::None;
    isSent_ = false;
}

void AppAssetOrder::Abort() {
    if (isDone_) return;
    errorType_ = ErrorType::Abort;
    Finish(false);
}

void AppAssetOrder::AbortTag(std::string_view tag) {
    if (isDone_ || isFrozen_ || tag.empty() || callbacks_.empty()) return;
    const auto isOfTag = [&](const Callback& callback) { return callback.tagName == tag; };
    for (const Callback& callback : callbacks_)
        if (isOfTag(callback)) End(*callback.request, ErrorType::Abort);
    std::erase_if(callbacks_, isOfTag);
    // When the last caller has left, nobody needs the file, so the whole order ends with the error
    // Abort.
    if (callbacks_.empty()) Abort();
}

void AppAssetOrder::Update() {
    if (isDone_ || isFrozen_) return;
    for (const Callback& callback : callbacks_)
        if (!callback.request->IsDone()) callback.request->progress = progress_;
    OnUpdate();
}

void AppAssetOrder::Finish(bool success) {
    isDone_ = true;
    progress_ = 1;
    OnStop();
    OnDone();
    // The list is emptied before the callbacks run, so a callback that reaches this order again
    // can't disturb the loop.
    for (const Callback& callback : std::exchange(callbacks_, {})) {
        End(*callback.request, errorType_);
        if (success) Guarded("after a download", [&] { callback.finishDel(path_); });
    }
}
