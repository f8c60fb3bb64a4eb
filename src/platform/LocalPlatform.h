#pragma once
#include <string>

#include "engine/Engine.h"

namespace engine {
class Json;
}

// Takes the place of the app's native part on a computer, where there is no platform to log in to. It has accounts of
// its own, which nobody has to make or to remember: the player's usual one, and a second one when he wants to change.
class LocalPlatform : public Module {
public:
    static void StandIn();  // does nothing where there is a native part

private:
    void OnMessage(const std::string& method, const std::string& text);
    void Login() const;
    static void Answer(const engine::Json& message);
};
