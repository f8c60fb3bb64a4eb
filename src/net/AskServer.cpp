#include "net/AskServer.h"

#include "engine/Engine.h"
#include "engine/input/DoubleTap.h"

namespace {

// The last request that the server has agreed to.
struct LastAgreed : Module {
    std::string route, body;
    double asked = std::numeric_limits<double>::lowest();
};

std::string BodyOf(Msg::MessageView request) {
    std::string body;
    Msg::WriteTo(body, request);
    return body;
}

}  // namespace

void NoteAgreed(std::string_view route, Msg::MessageView request, double asked) {
    auto& last = Engine::Get<LastAgreed>();
    last.route = route;
    last.body = BodyOf(request);
    last.asked = asked;
}

bool IsAskedTwice(std::string_view route, Msg::MessageView request) {
    if (OvrenNetworkManager::Instance()->IsAsking(route, request)) return true;
    const auto& last = Engine::Get<LastAgreed>();
    return HasJustAgreed() && last.route == route && last.body == BodyOf(request);
}

bool HasJustAgreed() { return Clock::RealTime() - Engine::Get<LastAgreed>().asked < DoubleTap::Longest(); }
