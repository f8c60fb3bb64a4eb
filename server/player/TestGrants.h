#pragma once
#include "engine/Engine.h"

namespace server {

// Says whether players may use the developers' menu to give themselves items, heroes and soldiers.
struct TestGrants : Module {
    static TestGrants& Current() { return Engine::Get<TestGrants>(); }
    bool areAllowed = false;
};

}  // namespace server
