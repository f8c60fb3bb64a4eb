#include "app/OvrenHttpRequest.h"

#include "content/AppAssetManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/data/Crypto.h"
#include "engine/device/Files.h"
#include "engine/web/HttpRequest.h"

BIND(OvrenHttpRequest)

namespace {

constexpr size_t kPart = 256 << 10;
constexpr uint64_t kLargestFilm = 512 << 20;  // bytes after which a streamed download of unknown size fails
constexpr double kPartInterval = 20;          // seconds without a new part of the file after which the download fails
constexpr int kWholeFile = 200;  // HTTP status of a response with the whole file; a continued download has another

}  // namespace

std::string OvrenHttpRequest::UnfinishedFile(const std::string& id) {
    const auto file = Files::Inside(AppAssetManager::PathVideoTemp(), id + ".mp4");
    if (!file) throw FileError(id + " is no name for a video");
    return *file;
}

void OvrenHttpRequest::AddRequestTask(OvrenRequestEntity entity) {
    downloadStack.push_back(std::move(entity));
    StartHTTPRequest();
}

void OvrenHttpRequest::Abort() {
    CancelAllCalls();
    downloadStack.clear();
    currentDownloadEntity.reset();
    if (!request_) return;
    request_->handler = nullptr;
    std::exchange(request_, nullptr)->Abort();
}

void OvrenHttpRequest::StartHTTPRequest() {
    if (currentDownloadEntity || downloadStack.empty()) return;
    currentDownloadEntity = std::move(downloadStack.front());
    downloadStack.pop_front();
    CallAfter(0, &OvrenHttpRequest::Send);
}

void OvrenHttpRequest::Send() {
    const OvrenRequestEntity& entity = *currentDownloadEntity;
    const bool isWhole = entity.url.find("://") != entity.url.npos;
    const auto request = request_ = HttpRequest::Get(isWhole ? entity.url : "http://" + entity.url);
    if (entity.useStreaming) {
        if (!Guarded(*this, "a download", [&] { SendStreaming(*request); })) Fail(*request);
    } else {
        request->handler = {this, &OvrenHttpRequest::DownloadResponse};
    }
}

void OvrenHttpRequest::DownloadResponse(HttpRequest& response) {
    if (!response.IsSuccess()) return Fail(response);
    Report({.id = currentDownloadEntity->id, .state = HttpRequest::State::Finished, .content = response.TakeBody()});
}

// ---- Large files ----

void OvrenHttpRequest::SendStreaming(HttpRequest& request) {
    const OvrenRequestEntity& entity = *currentDownloadEntity;
    const std::string file = UnfinishedFile(entity.id);
    uint64_t stored = Files::Exists(file) ? static_cast<uint64_t>(Files::Size(file)) : 0;
    if (entity.size > 0 && stored > entity.size) {
        Files::Delete(file);
        stored = 0;
    }
    if (entity.size > 0 && stored == entity.size) {
        request.Abort();
        return CompleteStreaming();
    }
    request.firstByte = stored;
    request.streamed = kPart;
    request.largest = entity.size > 0 ? entity.size : kLargestFilm;
    request.timeout = kPartInterval;
    request.handler = {this, &OvrenHttpRequest::DownloadResponseStreaming};
}

void OvrenHttpRequest::DownloadResponseStreaming(HttpRequest& response) {
    const bool isGood = response.IsSuccess() || !response.IsDone();
    const bool isStored = isGood && Guarded(*this, "a part of a download", [&] { TakePart(response); });
    if (!response.IsDone()) return isStored ? void() : response.Abort();
    isStored ? CompleteStreaming() : Fail(response);
}

void OvrenHttpRequest::TakePart(HttpRequest& response) {
    const std::string file = UnfinishedFile(currentDownloadEntity->id);
    // The game has asked only for the missing part of the file. If the server sends the whole file instead, the part on
    // the disk is deleted.
    if (response.firstByte > 0 && response.Status() == kWholeFile) {
        Files::Delete(file);
        response.firstByte = 0;
    }
    const Bytes part = response.TakeBody();
    if (part.empty()) return;
    Files::Append(file, part);
    currentDownloadEntity->progressCallBack(part.size());
}

void OvrenHttpRequest::CompleteStreaming() {
    const std::string file = UnfinishedFile(currentDownloadEntity->id);
    OvrenDownload download{.id = currentDownloadEntity->id, .state = HttpRequest::State::Finished};
    if (Files::Exists(file)) download.content = Files::Read(file);
    download.md5 = OvrenUtils::ShortMd5(download.content);
    Files::Delete(file);
    Report(std::move(download));
}

// ---- The end of a download ----

void OvrenHttpRequest::Fail(HttpRequest& response) {
    using State = HttpRequest::State;
    const bool isLate = response.GetState() == State::TimedOut || response.GetState() == State::ConnectionTimedOut;
    response.Abort();
    OvrenRequestEntity& entity = *currentDownloadEntity;
    if (entity.retryCount >= MAX_RETRY_COUNT)
        return Report(
            {.id = entity.id, .state = isLate ? response.GetState() : State::Error, .content = response.TakeBody()});
    ++entity.retryCount;
    downloadStack.push_back(std::move(entity));
    currentDownloadEntity.reset();
    StartHTTPRequest();
}

void OvrenHttpRequest::Report(OvrenDownload download) {
    const auto callBack = currentDownloadEntity->callBack;
    currentDownloadEntity.reset();
    Guarded(*this, "what follows a download", [&] { callBack(download); });
    StartHTTPRequest();
}
