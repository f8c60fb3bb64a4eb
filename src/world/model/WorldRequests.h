#pragma once
#include "msg/dataModel.h"
#include "net/ServerRequests.h"

// Returns a tile for a request, without a server id.
inline Ref<Msg::WPoint> TileAt(int x, int y) { return MakeRef<Msg::WPoint>(Msg::WPoint{.x = x, .y = y}); }

// Sends a request about the world map. With `isBlock` the screen is blocked until the response.
template <Msg::Message Request, class Callback>
void AskWorld(std::string_view route, const Request& request, Callback callback, bool isBlock = false) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request, std::move(callback), isBlock);
}

// Fetches data for the world map without blocking the screen. Without a connection, the request waits for it, or fails
// at once while a FetchNowOrFail exists.
template <Msg::Message Answer, Msg::Message Request>
void AskWorldFor(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived) {
    FetchFromServer<Answer>(route, request, std::move(arrived), /*isBlock=*/false);
}
