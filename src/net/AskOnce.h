#pragma once
#include "net/AskServer.h"
#include "net/UnansweredRequests.h"

// AskServer for what takes or pays something. The model keeps the requests that wait for their answers; while one does,
// a second tap does not send the very same again.
template <class Model, Msg::Message Request>
void AskOnce(UnansweredRequests& unanswered, Model* model, std::string_view route, const Request& request,
             Delegate<void()> done = {}, Delegate<void()> refused = {}) {
    unanswered.Ask(model, route, request, [done, refused](const Msg::Result& answer) {
        if (answer.errorCode < 1) return done();
        OvrenUtils::ErrorCodeShow(answer.errorCode);
        refused();
    });
}
