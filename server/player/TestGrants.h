#pragma once
#include "engine/Engine.h"

namespace server {

// Whether players may give themselves things, from the developers' menu.
struct TestGrants : Module {
    static TestGrants& Current() { return Engine::Get<TestGrants>(); }
    bool areAllowed = false;
};

}  // namespace server
