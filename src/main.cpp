#include <cstdio>

#include "engine/Application.h"
#include "ui/text/LocalizationMgr.h"

int main(int argc, char** argv) {
    try {
        Application application(argc, argv);
        LocalizationMgr::StartLoad();  // the first screen needs them, too
        return application.Run("Loading");
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "The game cannot start: %s\n", reason.what());
        return 1;
    }
}
