#include "net/AskServer.h"

#include "engine/Engine.h"
#include "engine/input/DoubleTap.h"

namespace {

// The last request that the server has agreed to.
struct LastAgreed : Module {
    std::string route, body;
    double asked = std::numeric_limits<double>::lowest();
};

}  // namespace

void NoteAgreed(std::string_view route, Msg::MessageView request, double asked) {
    auto& last = Engine::Get<LastAgreed>();
    last.route = route;
    last.body = Msg::ToBytes(request);
    last.asked = asked;
}

bool IsAskedTwice(std::string_view route, Msg::MessageView request) {
    if (OvrenNetworkManager::Instance()->IsAsking(route, request)) return true;
    const auto& last = Engine::Get<LastAgreed>();
    return HasJustAgreed() && last.route == route && last.body == Msg::ToBytes(request);
}

bool HasJustAgreed() { return Clock::RealTime() - Engine::Get<LastAgreed>().asked < DoubleTap::Longest(); }
