#pragma once
#include "engine/data/Json.h"

struct OvrenDownload;

// Downloads the game's films that are missing or have changed, as AppConfig lists them.
class VideoUpdateManager : public Object {
public:
    using Progress = Delegate<void(uint64_t done, uint64_t needed)>;

    VideoUpdateManager();
    // Returns the bytes to download, without the parts that earlier runs have stored.
    uint64_t GetNeedDownloadSize() const;
    uint64_t GetNowDownloadSize() const { return nowDownloadSize; }
    std::string GetVideoMD5(const std::string& id) const;  // checksum of the stored film; empty if there is none
    void InitData(Delegate<void()> finish, Progress progress);
    bool IsDone() const { return li_left.empty(); }

    // Returns the path of a downloaded film, whether it exists or not.
    static std::string GetFile(const std::string& id);
    // Returns the path of the downloaded film, or else of the one that came with the game; empty if there is neither.
    static std::string FindFilm(const std::string& id);

private:
    static constexpr int kMaxAttempts = 3;  // attempts to download a film before it is left out
    struct Video {
        std::string id, md5;
        uint64_t size = 0;
        int attempts = 0;
    };
    void Request(const Video& video);
    void EndWaiting(const std::string& id);
    void AddProgress(uint64_t bytes);
    void DownloadFinish(const OvrenDownload& download);
    void Save(const Video& video, const OvrenDownload& download);

    std::vector<Video> li_left;
    Json localManifestConfig;  // checksums of the films on this device
    uint64_t nowDownloadSize = 0, needDownloadSize = 0;
    Delegate<void()> finishCallBack;
    Progress progress_;
};
