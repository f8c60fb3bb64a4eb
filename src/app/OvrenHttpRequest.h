#pragma once
#include <deque>
#include <optional>
#include <string>

#include "core/Singleton.h"
#include "engine/data/Bytes.h"
#include "engine/web/HttpRequest.h"

// What became of a download.
struct OvrenDownload {
    std::string id;
    HttpRequest::State state = HttpRequest::State::Error;  // an answer that refuses is an error, too
    Bytes content;                                         // after a failure: what the server said
    std::string md5;                                       // of a streamed file

    bool IsFinished() const { return state == HttpRequest::State::Finished; }  // the file is here
};

// A file that is to be downloaded.
struct OvrenRequestEntity {
    std::string id;                                 // the caller's name for it
    std::string url;                                // "http://" in front may be missing
    Delegate<void(const OvrenDownload&)> callBack;  // called once

    // A large file is kept on the disk on its way, so that it goes on where it stopped, even in another run.
    bool useStreaming = false;
    uint64_t size = 0;                          // of the whole file, if it is known
    Delegate<void(uint64_t)> progressCallBack;  // with the bytes that are new

    int retryCount = 0;
};

// Downloads one file after the other for the updates of the launch. One that fails is tried again after the others.
class OvrenHttpRequest : public Singleton<OvrenHttpRequest> {
public:
    static constexpr int MAX_RETRY_COUNT = 3;

    void AddRequestTask(OvrenRequestEntity entity);
    void Abort();  // nobody waits any more
    static std::string UnfinishedFile(const std::string& id);  // where a streamed one is on its way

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
    Ref<HttpRequest> request_;  // for it
};
