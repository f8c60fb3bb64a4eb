#pragma once
#include "content/AppAssetOrder.h"
#include "engine/web/HttpRequest.h"

class AppAsset;

// Downloads a file from the content service. The unfinished file lies beside its final place, and is moved there once
// it is complete and checked. After a failure the download continues where it stopped, perhaps with another server.
class AppAssetDownload : public AppAssetOrder {
public:
    explicit AppAssetDownload(AppAsset& asset);
    AppAssetDownload(std::string url, const std::string& path, bool isNoUI);
    ~AppAssetDownload() override { OnStop(); }

    const std::string& Url() const { return url_; }
    uint64_t Size() const override;
    uint64_t SizeMax() const override;

private:
    void OnSend() override;
    void OnStop() override;
    void OnUpdate() override;
    void OnDone() override;

    void OnResponse(HttpRequest& response);
    bool BeginBody(HttpRequest& response);
    bool TakeBody(HttpRequest& response);
    void Complete();
    bool Install();

    void Fail(ErrorType errorType);
    void GiveUp(ErrorType errorType);
    uint64_t Stored() const;  // returns the size of the unfinished file in bytes
    void DropUnfinished();

    Handle<AppAsset> asset_;  // the content file to download; nothing if the file isn't in the manifest
    std::string url_, storagePath_, unfinishedPath_;
    uint64_t total_ = 0;     // bytes of the whole file; 0 until they are known
    uint64_t received_ = 0;  // bytes of the file that had arrived when the last request ended
    Ref<HttpRequest> request_;
    bool isNew_ = true;
    bool hasBegun_ = false;  // whether BeginBody has accepted the response, so that its body is being stored
    uint64_t sizeAtLastUpdate_ = 0;
    float secondsWithoutNews_ = 0;
};
