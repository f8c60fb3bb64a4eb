#pragma once
#include "engine/Engine.h"

namespace engine {

// The running program: starts the engine and plays until the player quits. Options of the command line:
//   --data FOLDER   where settings, saves and downloads are kept
//   --trust FILE    a certificate to trust besides the system's, such as the local server's
//   --debug         lets the player open the developers' menu
class Application {
public:
    Application(int argc, char** argv);      // opens the window; throws std::invalid_argument for an unknown option
    int Run(const std::string& firstScene);  // plays until the player quits; returns the program's exit code

private:
    Engine engine_;
};

}  // namespace engine
