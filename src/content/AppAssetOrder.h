#pragma once
#include "content/ContentRequest.h"

// A file that is being fetched, for all callers that wait for it. The content manager's queue sends the order, and
// sends it again after a Retry. The order is done when it has succeeded, failed for good, or no caller waits any more.
class AppAssetOrder : public Object {
public:
    using ErrorType = AppResource::ErrorType;
    using Finished = Delegate<void(const std::string& path)>;

    // The progress of all orders together.
    struct Info {
        float nowProgress = 0;  // progress of the first unfinished order, 0 to 1
        uint64_t nowSize = 0, nowSizeMax = 0;
        float totalProgress = 0;
        uint64_t totalSize = 0, totalSizeMax = 0;  // received and expected bytes of all orders
        int totalCount = 0, finishCount = 0;
        int uiCount = 0;  // unfinished orders whose progress is shown to the player
    };

    // Adds a caller that waits for the file. The returned request ends together with the order. `finished` gets the
    // path, but only after a success.
    Ref<ContentRequest> Add(std::string_view tag, Finished finished);

    void Send();
    void Freeze();  // stops the order for good: no Retry continues it
    void Cancel();  // stops the order until the next Retry
    void Retry();
    void Abort();
    void AbortTag(std::string_view tag);  // removes the requests of this tag; other tags still get the file
    void Update();

    bool IsSend() const { return isSent_; }
    bool IsFreeze() const { return isFrozen_; }
    bool IsDone() const { return isDone_; }
    bool IsError() const { return errorType_ != ErrorType::None; }
    // Returns whether all data has arrived, or the order has ended without it.
    bool IsFinish() const { return progress_ == 1; }
    // Returns whether the order's progress and errors are hidden from the player.
    bool IsNoUI() const { return isNoUI_; }
    float Progress() const { return progress_; }
    virtual uint64_t Size() const = 0;     // returns the number of bytes that have arrived
    virtual uint64_t SizeMax() const = 0;  // returns the expected number of bytes; 0 if no manifest lists the file

protected:
    AppAssetOrder(std::string path, bool isNoUI) : path_(std::move(path)), isNoUI_(isNoUI) {}
    virtual void OnSend() = 0;
    virtual void OnStop() = 0;
    virtual void OnUpdate() = 0;
    virtual void OnDone() {}

    void Finish(bool success);
    const std::string& Path() const { return path_; }

    ErrorType errorType_ = ErrorType::None;
    float progress_ = 0;

private:
    struct Callback {
        Ref<ContentRequest> request;
        std::string tagName;
        Finished finishDel;
    };
    std::string path_;
    std::vector<Callback> callbacks_;
    bool isNoUI_, isSent_ = false, isFrozen_ = false, isDone_ = false;
};
