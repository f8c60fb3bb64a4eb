#include "app/VideoUpdateManager.h"

#include "app/AppConfig.h"
#include "app/OvrenHttpRequest.h"
#include "content/AppAssetManager.h"
#include "content/AssetManager.h"
#include "content/VideoClip.h"
#include "core/OvrenDebug.h"
#include "engine/content/Assets.h"
#include "engine/device/Files.h"

namespace {

// Seconds before the second attempt to download a film; each further pause is twice as long.
constexpr double kPause = 2;

std::string ManifestFile() { return AppAssetManager::PathVideoComp() + "/VideoManifest.txt"; }

// Reads the list of films on the device. Until the first film has been downloaded, it names only those that came with
// the game.
Json ReadManifest() {
    Json manifest = Json::Object();
    Guarded("the list of films", [&] {
        if (Files::Exists(ManifestFile()))
            manifest = Json::Parse(Files::ReadText(ManifestFile()));
        else if (const auto file = Assets::Current().Open("Video/VideoManifest.txt"))
            manifest = Json::Parse(file->Text());
    });
    return manifest;
}

}  // namespace

std::string VideoUpdateManager::GetFile(const std::string& id) {
    const auto file = Files::Inside(AppAssetManager::PathVideoComp(), id + ".mp4");
    if (!file) throw FileError(id + " is no name for a video");
    return *file;
}

std::string VideoUpdateManager::FindFilm(const std::string& id) {
    const std::string downloaded = GetFile(id);
    if (Files::Exists(downloaded)) return downloaded;
    const auto clip = AssetManager::Instance()->LoadVideoClip(id, "Video/");
    return clip ? clip->path : "";
}

VideoUpdateManager::VideoUpdateManager() : localManifestConfig(ReadManifest()) {
    const AppConfig& config = *AppConfig::Instance();
    for (const auto& [id, md5] : config.VideoData.GetMembers()) {
        if (!Files::Inside(AppAssetManager::PathVideoComp(), id + ".mp4")) continue;
        Guarded("a film of the list", [&] {
            if (GetVideoMD5(id) == md5.AsText()) return;
            const Json* size = config.VideoMaxCount.Find(id);
            li_left.push_back({.id = id, .md5 = md5.AsText(), .size = size ? size->AsUnsigned() : 0});
        });
    }
}

std::string VideoUpdateManager::GetVideoMD5(const std::string& id) const {
    const Json* md5 = localManifestConfig.Find(id);
    return md5 ? md5->AsText() : "";
}

uint64_t VideoUpdateManager::GetNeedDownloadSize() const {
    uint64_t total = 0;
    for (const Video& video : li_left) {
        const std::string unfinished = OvrenHttpRequest::UnfinishedFile(video.id);
        const uint64_t stored = Files::Exists(unfinished) ? static_cast<uint64_t>(Files::Size(unfinished)) : 0;
        total += video.size - std::min(stored, video.size);
    }
    return total;
}

void VideoUpdateManager::InitData(Delegate<void()> finish, Progress progress) {
    finishCallBack = std::move(finish);
    progress_ = std::move(progress);
    needDownloadSize = GetNeedDownloadSize();
    for (const Video& video : li_left) Request(video);
    if (IsDone()) finishCallBack();
}

void VideoUpdateManager::EndWaiting(const std::string& id) {
    std::erase_if(li_left, [&](const Video& video) { return video.id == id; });
    if (IsDone()) finishCallBack();
}

void VideoUpdateManager::Request(const Video& video) {
    OvrenHttpRequest::Instance()->AddRequestTask({.id = video.id,
                                                  .url = AppConfig::Instance()->VideoUrl + "/" + video.id + ".mp4",
                                                  .callBack = {this, &VideoUpdateManager::DownloadFinish},
                                                  .useStreaming = true,
                                                  .size = video.size,
                                                  .progressCallBack = {this, &VideoUpdateManager::AddProgress}});
}

void VideoUpdateManager::AddProgress(uint64_t bytes) {
    nowDownloadSize = std::min(nowDownloadSize + bytes, needDownloadSize);
    progress_(nowDownloadSize, needDownloadSize);
}

void VideoUpdateManager::DownloadFinish(const OvrenDownload& download) {
    const auto video = std::ranges::find(li_left, download.id, &Video::id);
    if (video == li_left.end()) return;
    const bool isGood = download.IsFinished() && download.md5 == video->md5;
    if (isGood && Guarded("a film", [&] { Save(*video, download); })) return EndWaiting(download.id);
    OvrenDebug::LogError("the film " + download.id + " has not arrived well");
    Guarded("a part of a film", [&] { Files::Delete(OvrenHttpRequest::UnfinishedFile(download.id)); });
    needDownloadSize = GetNeedDownloadSize();
    nowDownloadSize = 0;
    if (++video->attempts >= kMaxAttempts) return EndWaiting(download.id);
    const double pause = kPause * (1 << (video->attempts - 1));
    OvrenHttpRequest::Instance()->CallAfter(pause, [self = Handle(this), again = *video] {
        if (self) self->Request(again);
    });
}

void VideoUpdateManager::Save(const Video& video, const OvrenDownload& download) {
    Files::Write(GetFile(video.id), download.content);
    localManifestConfig.Set(video.id, video.md5);
    Files::Write(ManifestFile(), localManifestConfig.ToText());
}
