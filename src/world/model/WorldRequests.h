#pragma once
#include "msg/dataModel.h"
#include "net/ServerRequests.h"

// The tile of a request, without a server id.
inline Ref<Msg::WPoint> TileAt(int x, int y) { return MakeRef<Msg::WPoint>(Msg::WPoint{.x = x, .y = y}); }

// Sends a request of the map. Most of them don't block the screen.
template <Msg::Message Request, class Callback>
void AskWorld(std::string_view route, const Request& request, Callback callback, bool isBlock = false) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request, std::move(callback), isBlock);
}

// Fetches data for the map without blocking the screen. Without a connection it waits.
template <Msg::Message Answer, Msg::Message Request>
void AskWorldFor(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived) {
    FetchFromServer<Answer>(route, request, std::move(arrived), /*isBlock=*/false);
}
