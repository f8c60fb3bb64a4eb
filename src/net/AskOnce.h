#pragma once
#include "net/AskServer.h"
#include "net/UnansweredRequests.h"

// AskServer for what takes or pays something. The model keeps the requests that wait for their answers; while one does,
// a second tap does not send the very same again.
template <class Model, Msg::Message Request>
void AskOnce(UnansweredRequests& unanswered, Model* model, std::string_view route, const Request& request,
             Delegate<void()> done = {}) {
    unanswered.Ask(model, route, request, [done](const Msg::Result& answer) {
        answer.errorCode < 1 ? done() : OvrenUtils::ErrorCodeShow(answer.errorCode);
    });
}
