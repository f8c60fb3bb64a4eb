#pragma once
#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"

// Sends a request that pays or changes something. While it waits for its answer, the very same is not sent again: a
// double tap must not pay twice.
template <Msg::Message Request>
void AskOnce(std::string_view route, const Request& request, Delegate<void(const Msg::Result&)> answered,
             bool isBlock = true, bool isBlockNow = false) {
    const auto network = OvrenNetworkManager::Instance();
    if (network->IsAsking(route, request)) return;
    network->SendMessageByWebSocket(
        route, request, [answered](const Msg::Result& answer) { answered(answer); }, isBlock, isBlockNow);
}

// The same, while the screen waits. It goes on once the server has agreed. Otherwise the player is told why not, and
// `refused` runs:
//
//     AskServer(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = head}, {this, &HeadWindow::OnChanged});
template <Msg::Message Request>
void AskServer(std::string_view route, const Request& request, Delegate<void()> done, Delegate<void()> refused = {},
               bool isBlockNow = false) {
    const auto answered = [done, refused](const Msg::Result& answer) {
        if (answer.errorCode < 1) return done();
        OvrenUtils::ErrorCodeShow(answer.errorCode);
        refused();
    };
    AskOnce(route, request, answered, /*isBlock=*/true, isBlockNow);
}

// Asks for what the server tells or counts: `arrived` gets its answer.
//
//     AskServerFor<Msg::RankS2C>(RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = 1}, {this, &RankWindow::Show});
template <Msg::Message Answer, Msg::Message Request>
void AskServerFor(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(
        route, request, [arrived](const Ref<Answer>& answer) { arrived(answer); }, /*isBlock=*/true);
}
