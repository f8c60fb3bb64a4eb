#include <csignal>
#include <cstdio>

#include "engine/Engine.h"
#include "server/GameServer.h"

static std::sig_atomic_t volatile isStopped = 0;

// The server as a program: karnvelde-server FOLDER PORT
int main(int argc, char** argv) {
    if (argc != 3) return std::fprintf(stderr, "Say where to keep the game, and its port: FOLDER PORT\n"), 2;
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, [](int) { isStopped = 1; });
    try {
        Engine engine;
        server::GameServer server(argv[1], std::atoi(argv[2]));
        LogInfo("The game server listens on {}", server.Address());
        while (!isStopped) server.Poll(0.05);
        return 0;
    } catch (const std::exception& reason) {
        std::fprintf(stderr, "The server cannot start: %s\n", reason.what());
        return 1;
    }
}
