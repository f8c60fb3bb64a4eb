#pragma once
#include "core/Singleton.h"
#include "engine/data/Bytes.h"
#include "engine/web/HttpRequest.h"

// The result of a download.
struct OvrenDownload {
    std::string id;
    HttpRequest::State state = HttpRequest::State::Error;  // a response with an error status counts as Error
    Bytes content;                                         // the file; after a failure, the server's response
    std::string md5;                                       // checksum of the file, if it was streamed

    bool IsFinished() const { return state == HttpRequest::State::Finished; }  // returns whether the file has arrived
};

// A file that is to be downloaded.
struct OvrenRequestEntity {
    std::string id;   // chosen by the caller; if `useStreaming` is set, also the name of the file on the disk
    std::string url;  // address of the file; may lack "http://"
    Delegate<void(const OvrenDownload&)> callBack;  // called once, with the file or after the last failed attempt

    // Whether the unfinished file is stored on the disk. Then the download of a large file continues where it stopped,
    // even after a restart of the game.
    bool useStreaming = false;
    uint64_t size = 0;                          // bytes of the whole file; 0 if unknown
    Delegate<void(uint64_t)> progressCallBack;  // called only if `useStreaming` is set; gets the number of new bytes

    int retryCount = 0;
};

// Downloads updates while the game starts, one file at a time. A failed download is tried again after the others, at
// most MAX_RETRY_COUNT times.
class OvrenHttpRequest : public Singleton<OvrenHttpRequest> {
public:
    static constexpr int MAX_RETRY_COUNT = 3;

    void AddRequestTask(OvrenRequestEntity entity);
    void Abort();                                              // cancels all downloads without calling back
    static std::string UnfinishedFile(const std::string& id);  // path of a file that is only partly downloaded

private:
    BOUND(OvrenHttpRequest)
    void StartHTTPRequest();
    void Send();
    void SendStreaming(HttpRequest& request);
    void DownloadResponse(HttpRequest& response);
    void DownloadResponseStreaming(HttpRequest& response);
    void TakePart(HttpRequest& response);
    void CompleteStreaming();
    void Fail(HttpRequest& response);
    void Report(OvrenDownload download);

    std::deque<OvrenRequestEntity> downloadStack;
    std::optional<OvrenRequestEntity> currentDownloadEntity;
    Ref<HttpRequest> request_;  // the request that downloads currentDownloadEntity
};
