#pragma once
#include "core/OvrenUtils.h"
#include "net/OvrenNetworkManager.h"
#include "protocol/MessageType.h"

// Returns true if there is no connection, and then also shows the player a message about it.
inline bool TellWithoutConnection() {
    if (OvrenNetworkManager::Instance()->IsNetWork()) return false;
    OvrenUtils::ErrorCodeShow(OvrenNetworkManager::kConnectionLost);
    return true;
}

// A request with its route. The route is only given if it differs from the name of the message:
//     SendOrder({RouteName::UseItems, Msg::UseItem{.id = item}}, …);
struct RoutedRequest {
    template <Msg::Message Request>
    RoutedRequest(const Request& message) : RoutedRequest(Request::Descriptor.name, message) {}
    RoutedRequest(std::string_view route, Msg::MessageView message) : route(route), message(message) {}

    std::string_view route;
    Msg::MessageView message;
};

// Returns whether an equal request still waits for its response. Check it before you lock a button or show something
// for the request.
inline bool IsAskedTwice(const RoutedRequest& request) {
    return OvrenNetworkManager::Instance()->IsAsking(request.route, request.message);
}

// Sends a request that pays or changes something, unless an equal one still waits for its response, as after a double
// tap. `Answer` is the type of the response: a message or a Ref to one.
//
//     SendUnlessPending<Msg::DropItems>(Msg::SellItem{.id = item}, {this, &BagWindow::OnSold});
template <class Answer = Msg::Result>
void SendUnlessPending(const RoutedRequest& request, std::type_identity_t<Delegate<void(const Answer&)>> answered,
                       bool isBlock = true, bool isBlockNow = false) {
    const auto network = OvrenNetworkManager::Instance();
    if (IsAskedTwice(request)) return;
    typename MessageOf<Answer>::Type refusal;
    const bool canRefuse = SetErrorCode(refusal, OvrenNetworkManager::kConnectionLost);
    if (!canRefuse && TellWithoutConnection()) return;
    network->SendMessageByWebSocket(request.route, request.message, answered, isBlock, isBlockNow);
}

// Returns a callback for a response that only says whether the server has agreed. If it has, `done` runs. Otherwise the
// player is told the reason, and `refused` runs.
inline auto IfAgreed(Delegate<void()> done, Delegate<void()> refused = {}) {
    return [done, refused](const Msg::Result& answer) {
        if (answer.errorCode < 1) return done();
        OvrenUtils::ErrorCodeShow(answer.errorCode);
        refused();
    };
}

// Sends an order with SendUnlessPending and IfAgreed. An overlay covers the screen until the response arrives:
//
//     SendOrder(Msg::ChangeHeadC2S{.Id = head}, {this, &HeadWindow::OnChanged});
inline void SendOrder(const RoutedRequest& request, Delegate<void()> done, Delegate<void()> refused = {},
                      bool isBlockNow = false) {
    SendUnlessPending(request, IfAgreed(std::move(done), std::move(refused)), /*isBlock=*/true, isBlockNow);
}

// Fetches data to show it: `arrived` gets the response. Without a connection the request waits until the player is back
// in the game. So a window that fetches its content fills by itself.
//
//     FetchFromServer<Msg::RankS2C>(Msg::GetRankC2S{.rankType = 1}, {this, &RankWindow::Show});
template <Msg::Message Answer>
void FetchFromServer(const RoutedRequest& request, Delegate<void(const Ref<Answer>&)> arrived, bool isBlock = true) {
    const auto network = OvrenNetworkManager::Instance();
    // A request without a callback gets its data by a push. It isn't sent again while an equal request waits for its
    // response.
    if (!arrived && IsAskedTwice(request)) return;
    network->AskByWebSocket<Answer>(request.route, request.message, arrived, isBlock);
}

// Create an instance before a request whose response opens a window. While it exists, requests for data fail at once if
// there is no connection. A late response would open the window over whatever the player is doing by then.
//
//     const FetchNowOrFail now;
//     FetchFromServer<Msg::RankS2C>(…, [](const auto& ranking) { UIManager::OpenMenuUI(…, {ranking}); });
using FetchNowOrFail = OvrenNetworkManager::FetchNowOrFail;
