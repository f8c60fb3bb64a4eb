#pragma once
#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"

// Sends a request while the screen waits, and goes on once the server has agreed. Otherwise the player is told why not,
// and `refused` runs:
//
//     AskServer(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = head}, {this, &HeadWindow::OnChanged});
template <Msg::Message Request>
void AskServer(std::string_view route, const Request& request, Delegate<void()> done, Delegate<void()> refused = {},
               bool isBlockNow = false) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        route, request,
        [done, refused](const Msg::Result& answer) {
            if (answer.errorCode < 1) return done();
            OvrenUtils::ErrorCodeShow(answer.errorCode);
            refused();
        },
        /*isBlock=*/true, isBlockNow);
}

// The same for what the server tells or counts: `arrived` gets its answer.
//
//     AskServerFor<Msg::RankS2C>(RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = 1}, {this, &RankWindow::Show});
template <Msg::Message Answer, Msg::Message Request>
void AskServerFor(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        route, request, [arrived](const Ref<Answer>& answer) { arrived(answer); }, /*isBlock=*/true);
}
