#pragma once
#include "engine/Engine.h"

namespace engine {

// The running program: puts the engine together as the command line says, and plays until the player quits.
class Application {
public:
    Application(int argc, char** argv);
    int Run();  // the exit code

private:
    Engine engine_;
};

}  // namespace engine
