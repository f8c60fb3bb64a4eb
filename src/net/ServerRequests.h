#pragma once
#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"

// True when there is no connection, and then the player is told so.
inline bool TellWithoutConnection() {
    if (OvrenNetworkManager::Instance()->IsNetWork()) return false;
    OvrenUtils::ErrorCodeShow(OvrenNetworkManager::kConnectionLost);
    return true;
}

// The very same request waits for its answer. Whoever locks a button or shows something before he asks has to know it.
inline bool IsAskedTwice(std::string_view route, Msg::MessageView request) {
    return OvrenNetworkManager::Instance()->IsAsking(route, request);
}

// Sends a request that pays or changes something, once for a double tap. The answer is a message or a Ref to one.
//
//     SendUnlessPending<Msg::DropItems>(RouteName::SellItem, Msg::SellItem{.id = item}, {this, &BagWindow::OnSold});
template <class Answer = Msg::Result, Msg::Message Request>
void SendUnlessPending(std::string_view route, const Request& request,
                       std::type_identity_t<Delegate<void(const Answer&)>> answered, bool isBlock = true,
                       bool isBlockNow = false) {
    const auto network = OvrenNetworkManager::Instance();
    if (IsAskedTwice(route, request)) return;
    typename MessageOf<Answer>::Type refusal;
    const bool canRefuse = SetErrorCode(refusal, OvrenNetworkManager::kConnectionLost);
    if (!canRefuse && TellWithoutConnection()) return;
    network->SendMessageByWebSocket(route, request, answered, isBlock, isBlockNow);
}

// What most answers come to: `done` runs once the server has agreed. Otherwise the player is told why not, and
// `refused` runs.
inline auto IfAgreed(Delegate<void()> done, Delegate<void()> refused = {}) {
    return [done, refused](const Msg::Result& answer) {
        if (answer.errorCode < 1) return done();
        OvrenUtils::ErrorCodeShow(answer.errorCode);
        refused();
    };
}

// Both together, while the screen waits:
//
//     SendOrder(RouteName::ChangeHeadC2S, Msg::ChangeHeadC2S{.Id = head}, {this, &HeadWindow::OnChanged});
template <Msg::Message Request>
void SendOrder(std::string_view route, const Request& request, Delegate<void()> done, Delegate<void()> refused = {},
               bool isBlockNow = false) {
    SendUnlessPending(route, request, IfAgreed(std::move(done), std::move(refused)), /*isBlock=*/true, isBlockNow);
}

// Asks for what the server tells or counts, to show it: `arrived` gets its answer. Without a connection the question
// waits until the player is back in the game. So a window that asks for what it shows fills by itself.
//
//     FetchFromServer<Msg::RankS2C>(RouteName::GetRankC2S, Msg::GetRankC2S{.rankType = 1}, {this, &RankWindow::Show});
template <Msg::Message Answer, Msg::Message Request>
void FetchFromServer(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived,
                     bool isBlock = true) {
    const auto network = OvrenNetworkManager::Instance();
    if (!arrived && network->IsAsking(route, request)) return;  // it brings a push, which one answer is enough for
    network->AskByWebSocket<Answer>(route, request, arrived, isBlock);
}

// Begins a tap that opens a window with what the server tells: that must not come later, over whatever the player does
// by then. So what is asked while one lives has no time to wait for a connection.
//
//     const FetchNowOrFail now;
//     FetchFromServer<Msg::RankS2C>(…, [](const auto& ranking) { UIManager::OpenMenuUI(…, {ranking}); });
using FetchNowOrFail = OvrenNetworkManager::FetchNowOrFail;
