#pragma once
#include "net/OvrenNetworkManager.h"

// The requests of a model that wait for their answers. While one does, the very same is not sent again: a double tap
// must not pay twice.
class UnansweredRequests {
public:
    using Answered = Delegate<void(const Msg::Result&)>;

    template <class Model, Msg::Message Request>
    void Ask(Model* model, std::string_view route, const Request& request, Answered answered, bool isBlock = true,
             bool isBlockNow = false) {
        std::string asked;
        Msg::WriteTo(asked, request);
        asked += route;
        if (!unanswered_.insert(asked).second) return;
        const Answered once{model, [this, asked, answered](const Msg::Result& answer) {
                                unanswered_.erase(asked);
                                answered(answer);
                            }};
        OvrenNetworkManager::Instance()->SendMessageByWebSocket(
            route, request, [once](const Msg::Result& answer) { once(answer); }, isBlock, isBlockNow);
    }

private:
    std::set<std::string> unanswered_;  // routes, each with what was asked
};
