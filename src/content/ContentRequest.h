#pragma once
#include "content/AppResource.h"

// A load or a download that goes on over several frames. A routine waits for it like this:
//
//     co_await Until([request] { return request->IsDone(); });
class ContentRequest : public Object {
public:
    float progress = 0;  // share of the work that is done, 0 to 1
    AppResource::ErrorType errorType = AppResource::ErrorType::None;

    bool IsDone() const { return isDone_; }
    bool IsError() const { return AppResource::IsError(errorType); }
    void Abort() {
        const auto onAbort = onAbort_;  // a copy, because the call may finish this request
        onAbort();
    }

    // For the code that carries out the request: SetAbort sets the function that Abort calls. Finish marks the request
    // as done, whether it has succeeded or not.
    void SetAbort(Delegate<void()> onAbort) { onAbort_ = std::move(onAbort); }
    void Finish() {
        onAbort_ = nullptr;
        isDone_ = true;
        progress = 1;
    }

private:
    bool isDone_ = false;
    Delegate<void()> onAbort_;
};
