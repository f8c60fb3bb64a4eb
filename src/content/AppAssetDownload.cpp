#include "content/AppAssetDownload.h"

#include "content/AppAssetManager.h"
#include "content/AppFileInfo.h"
#include "core/OvrenDebug.h"
#include "engine/device/Files.h"

namespace {

constexpr size_t kFragment = 262'144;  // bytes of a download that are written to the disk at a time
constexpr int kNoSuchRange = 416;
constexpr uint64_t kLargestFile = 256 << 20;  // maximum size in bytes of a file that no manifest lists
// Seconds without new data after which a download fails if its progress isn't shown to the player. AppDownloadProgress
// watches the downloads that are shown.
constexpr float kPatienceWithoutUI = 5;

bool IsSuccess(int status) { return status >= 200 && status < 300; }

// Returns the place in the file at which the response's body begins, from a header such as "bytes 500-999/1000".
// Returns 0 if the response holds the whole file.
uint64_t FirstByte(const HttpRequest& response) {
    constexpr std::string_view unit = "bytes ";
    const std::string range = response.Header("content-range");
    return response.Status() == 206 && range.starts_with(unit) ? std::strtoull(&range[unit.size()], nullptr, 10) : 0;
}

// Returns `url` with its server replaced by that of `line`, an address of the content service.
std::string OnServerOf(const std::string& line, const std::string& url) {
    const auto endOfServer = [](const std::string& address) { return address.find('/', address.find("://") + 3); };
    return line.substr(0, endOfServer(line)) + url.substr(endOfServer(url));
}

}  // namespace

AppAssetDownload::AppAssetDownload(AppAsset& asset)
    : AppAssetOrder(asset.Name(), false),
      asset_(&asset),
      url_(AppAssetManager::GetUrl(asset.ResourceVersion()) + asset.Name()),
      storagePath_(AppAssetManager::PathOf(asset.Name())),
      unfinishedPath_(storagePath_ + ".part") {}

AppAssetDownload::AppAssetDownload(std::string url, const std::string& path, bool isNoUI)
    : AppAssetOrder(path, isNoUI), url_(std::move(url)), storagePath_(path), unfinishedPath_(path + ".part") {}

uint64_t AppAssetDownload::Stored() const {
    return Files::Exists(unfinishedPath_) ? static_cast<uint64_t>(Files::Size(unfinishedPath_)) : 0;
}
uint64_t AppAssetDownload::Size() const { return request_ ? request_->firstByte + request_->Received() : received_; }
uint64_t AppAssetDownload::SizeMax() const { return asset_ ? asset_->Size() : 0; }

// ---- Sending ----

void AppAssetDownload::OnSend() {
    if (isNew_ && asset_ && asset_->Verify()) return Finish(true);  // the file is already on the device
    OvrenDebug::Log("download: " + url_);
    // An unfinished file of an earlier run may be of another version.
    if (std::exchange(isNew_, false)) DropUnfinished();
    request_ = HttpRequest::Get(url_, {this, &AppAssetDownload::OnResponse});
    request_->streamed = kFragment;
    request_->firstByte = Stored();
    // Switches off the request's own limit for the size of a response, because TakeBody checks the size.
    request_->largest = std::numeric_limits<uint64_t>::max();
    hasBegun_ = false;
}

void AppAssetDownload::OnStop() {
    if (!request_) return;
    received_ = Size();
    request_->handler = nullptr;
    std::exchange(request_, nullptr)->Abort();
}

void AppAssetDownload::DropUnfinished() { AppFileInfo::Of(unfinishedPath_).Delete(); }

void AppAssetDownload::OnDone() {
    if (asset_) asset_->ClearOrder();
}

void AppAssetDownload::OnUpdate() {
    if (!request_ || request_->GetState() == HttpRequest::State::Queued) return;
    const uint64_t size = Size();
    progress_ = total_ > 0 ? static_cast<float>(size) / static_cast<float>(total_) : 0;
    secondsWithoutNews_ = size > sizeAtLastUpdate_ ? 0 : secondsWithoutNews_ + Clock::RealDeltaTime();
    sizeAtLastUpdate_ = size;
    if (IsNoUI() && secondsWithoutNews_ >= kPatienceWithoutUI) Fail(ErrorType::TimeOut);
}

// ---- The response ----

// Stores the data that has arrived, and handles the end of the response. If the connection breaks off, the received
// part is kept.
void AppAssetDownload::OnResponse(HttpRequest& response) {
    using State = HttpRequest::State;
    const State state = response.GetState();
    const bool hasBody = state <= State::Finished || IsSuccess(response.Status());
    if (hasBody && !TakeBody(response)) return;
    switch (state) {
        case State::Processing: return;
        case State::Finished: return Complete();
        case State::ConnectionTimedOut:
        case State::TimedOut: return Fail(ErrorType::TimeOut);
        case State::Aborted: return Fail(ErrorType::Abort);
        default: OvrenDebug::LogWarning(fmt::format("Error: {} {}", url_, response.ErrorText())); Fail(ErrorType::Web);
    }
}

// Returns whether the response's body can be stored. If a server ignores the requested range and sends the whole file,
// the stored part is deleted first.
bool AppAssetDownload::BeginBody(HttpRequest& response) {
    const bool isSuccess = IsSuccess(response.Status());
    const uint64_t first = FirstByte(response);
    const bool fits = isSuccess && first == response.firstByte;
    if (!fits && (isSuccess || response.Status() == kNoSuchRange)) DropUnfinished();
    if (!isSuccess || (!fits && first > 0)) {
        OvrenDebug::LogWarning(fmt::format("ErrorStatusCode: {} {}", url_, response.Status()));
        Fail(ErrorType::Web);
        return false;
    }
    response.firstByte = first;
    total_ = asset_ ? asset_->Size() : first + std::strtoull(response.Header("content-length").c_str(), nullptr, 10);
    if (!asset_ && total_ > kLargestFile) {
        OvrenDebug::LogWarning(fmt::format("Storage Size NG: {} total:{}", storagePath_, total_));
        Fail(ErrorType::Hash);
        return false;
    }
    return hasBegun_ = true;
}

bool AppAssetDownload::TakeBody(HttpRequest& response) {
    if (!hasBegun_ && !BeginBody(response)) return false;
    const Bytes body = response.TakeBody();
    const uint64_t stored = Stored();
    if (stored + body.size() > total_) {
        OvrenDebug::LogWarning(fmt::format("Storage Size NG: {} total:{}", storagePath_, total_));
        DropUnfinished();
        Fail(ErrorType::Hash);
        return false;
    }
    if (stored < total_ && !AppAssetManager::IsStorageSize(total_ - stored)) {
        Fail(ErrorType::Storage);
        return false;
    }
    try {
        if (!body.empty()) Files::Append(unfinishedPath_, body);
        if (stored == 0) AppPath::SetNoBackupFlag(unfinishedPath_);
        return true;
    } catch (const FileError& fault) {
        OvrenDebug::LogWarning(fault.what());
        Fail(ErrorType::Write);
        return false;
    }
}

void AppAssetDownload::Complete() {
    OnStop();
    if (!Files::Exists(unfinishedPath_)) {
        OvrenDebug::LogWarning("Storage NG: " + storagePath_);
        return Fail(ErrorType::Write);
    }
    if (!Install()) return Fail(ErrorType::Hash);
    AppAssetManager::ResourceUrl.CleanRetryCount();
    AppAssetManager::ResourceUrl.CleanErrNo();
    Finish(true);
}

// Moves the complete file to its place. A wrong file is deleted, so that the next attempt starts from the beginning.
bool AppAssetDownload::Install() {
    if (asset_) return asset_->Accept(unfinishedPath_);
    if (Stored() == total_ && AppFileInfo::Of(unfinishedPath_).MoveTo(storagePath_)) return true;
    OvrenDebug::LogWarning(fmt::format("Storage Size NG: {} size:{} total:{}", storagePath_, Stored(), total_));
    DropUnfinished();
    return false;
}

// ---- Failures ----

// Tries again after a failure, or gives up. Each server gets a few attempts, then the next one is tried. All downloads
// together share the number of attempts.
void AppAssetDownload::Fail(ErrorType errorType) {
    OnStop();
    secondsWithoutNews_ = 0;
    LocalizedString::ServerURL& lines = AppAssetManager::ResourceUrl;
    if (lines.IsEmpty() || lines.TotalRetryCount() > lines.MaxTotalRetry()) return GiveUp(errorType);
    if (lines.CurrentRetryCount() > 1) {
        lines.SetCurrentLineErrNo(static_cast<int>(errorType));
        url_ = OnServerOf(AppAssetManager::NextLine(), url_);
    }
    lines.AddCurrentRetryCount();
    Retry();
    OvrenDebug::Log(fmt::format("<color=blue>download retry:{}:{}</color>", lines.TotalRetryCount(), url_));
}

void AppAssetDownload::GiveUp(ErrorType errorType) {
    OvrenDebug::Log(fmt::format("<color=red>download err:{}, {}</color>", AppAssetManager::ResourceUrl.ErrNo(), url_));
    errorType_ = errorType;
    if (IsNoUI())
        Finish(false);
    else if (errorType != ErrorType::Abort)
        AppResource::OpenErrorDialog(errorType, storagePath_);
}
