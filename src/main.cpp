#include <cstdio>

#include "engine/Application.h"

int main(int argc, char** argv) {
    try {
        return Application(argc, argv).Run("Loading");
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "The game cannot start: %s\n", reason.what());
        return 1;
    }
}
