#pragma once
#include "msg/dataModel.h"
#include "net/ServerRequests.h"

// A tile as requests name it: without its server.
inline Ref<Msg::WPoint> TileAt(int x, int y) { return MakeRef<Msg::WPoint>(Msg::WPoint{.x = x, .y = y}); }

// The map goes on while most of its requests are under way.
template <Msg::Message Request, class Callback>
void AskWorld(std::string_view route, const Request& request, Callback callback, bool isBlock = false) {
    OvrenNetworkManager::Instance()->SendMessageByWebSocket(route, request, std::move(callback), isBlock);
}

// The same for what the server only tells: it waits for a connection.
template <Msg::Message Answer, Msg::Message Request>
void AskWorldFor(std::string_view route, const Request& request, Delegate<void(const Ref<Answer>&)> arrived) {
    FetchFromServer<Answer>(route, request, std::move(arrived), /*isBlock=*/false);
}
