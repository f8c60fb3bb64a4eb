#pragma once
#include "content/AppUtils.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "engine/web/Network.h"
#include "server/host/GameServer.h"

// A game server that works in this process whenever the client makes a frame. The client finds it by itself:
//
//     ServerBeside& beside = Engine::Get<ServerBeside>();
//     Scenes::Current().Load("Loading");
class ServerBeside : public Module {
public:
    ServerBeside() {
        Start();
        const auto addresses = SceneObject::Create("Addresses");
        addresses->AddComponent<AppUtils>();
        addresses->KeepAcrossScenes();
        AppUtils::ServerConfigURLs() = LocalizedString::ServerURL({server->Address()});
    }

    std::optional<server::GameServer> server;
    void Kill() { server.reset(); }
    // Starts the server. After a restart it has the same world and the same port.
    void Start() {
        server.emplace(server::GameServer::Settings{
            .folder = Files::PrivateFolder() + "/server", .content = ContentFolder(), .port = port_});
        port_ = server->Port();
        Network::Trust(server->Certificate());
    }
    // The folder whose files the server offers to clients for download.
    static std::string ContentFolder() { return Files::PrivateFolder() + "/content"; }

    void OnPhase(Phase phase) override {
        if (phase == Phase::Input && server) server->Poll(kPatience);
    }

private:
    static constexpr double kPatience = 0.0005;  // connections need some real time, however fast the clock goes
    int port_ = 0;
};
