/*
 * Runs a game server within the client's process and logs a player in to it. Enter() points the
 * client to the server's address and certificate, creates the managers, registers the models and
 * connects. It then runs frames itself until the city's data has arrived. A component polls the
 * server in each frame, so the server moves on as the frames do.
 */
#include "LocalGame.h"

#include <thread>

#include "app/App.h"
#include "city/BlockButtonModel.h"
#include "city/EffectModel.h"
#include "city/ResourceModel.h"
#include "core/OvrenConstant.h"
#include "core/OvrenObjectPool.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenTimer.h"
#include "engine/Engine.h"
#include "engine/device/Files.h"
#include "engine/web/Network.h"
#include "net/ConnectServerManager.h"
#include "net/ModelManager.h"
#include "player/BagModel.h"
#include "player/PlayerInfoModel.h"
#include "player/VipModel.h"
#include "server/GameServer.h"

namespace {

template <class Manager>
void Need() {
    if (Manager::Instance()) return;
    const auto object = SceneObject::Create("manager");
    object->AddComponent<Manager>();
    object->KeepAcrossScenes();
}

// Old models go first, so that a repeated login does not add to them. The new ones are registered
// in the order of the template's arguments, and InitFinish follows the last.
template <class... Models>
void Register() {
    ModelManager& models = ModelManager::GetInstance();
    models.UnRegisterModel();
    (models.RegisterModel(MakeRef<Models>()), ...);
    models.InitFinish();
}

// Lets the server work once in every frame. The network needs real time, however fast the clock goes.
class ServerAtWork : public Component {
public:
    void OnFrame() override {
        LocalGame::Server().Poll();
        std::this_thread::sleep_for(std::chrono::microseconds(300));
    }

private:
    BOUND(ServerAtWork)
};
BIND(ServerAtWork)

}  // namespace

server::GameServer& LocalGame::Server() {
    // Created by the first call and kept until the process ends.
    static server::GameServer server({.folder = Files::PrivateFolder() + "/server"});
    return server;
}

void LocalGame::Enter(const std::string& account) {
    Network::Trust(Server().Certificate());
    OvrenConstant::SERVER_URL = LocalizedString::ServerURL({Server().Address()});
    Need<OvrenTimeManager>();
    Need<OvrenNetworkManager>();
    Need<OvrenTimer>();
    Need<OvrenObjectPool>();
    if (!SceneObject::FindComponent<ServerAtWork>()) {
        const auto host = SceneObject::Create("server");
        host->AddComponent<ServerAtWork>();
        host->KeepAcrossScenes();
    }
    ConnectServerManager::Instance()->InitRegister();
    Register<JobModel, ResourceModel, PlayerInfoModel, BuildingInfoModel, BlockButtonModel, EffectModel, BagModel,
             VipModel>();
    App::SetGameMode(GameMode::City);
    App::accountId = account;
    OvrenNetworkManager::Instance()->StartConnectWebSocket();
    // At most 5000 frames. As the server's component sleeps 300 microseconds in each, they take at
    // least 1.5 seconds of real time.
    for (int patience = 5000; patience > 0; --patience) {
        Engine::Current().Frame(0);
        const auto known = Server().GetAccounts().Find(account);
        // Being in the game on the server is not enough: a ship level above 0 shows that the
        // buildings have reached the client's model.
        if (known && Server().IsInGame(known->uid) && Model<BuildingInfoModel>()->GetShipLevel() > 0) return;
    }
    throw std::runtime_error("the login does not succeed");
}

// Needs a successful Enter() before it, since the account that was found is used directly.
int64_t LocalGame::Player() { return Server().GetAccounts().Find(App::accountId)->uid; }
