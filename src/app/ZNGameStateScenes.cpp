#include "app/App.h"
#include "city/scene/CityManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

void ZNGameState::Init() { CallAfter(0.1, &ZNGameState::InitGameState); }

void ZNGameState::InitGameState() {
    const auto player = Model<PlayerInfoModel>();
    if (!CityManager::FirstEnterGame || App::GetGameMode() != GameMode::City || !player || player->GetFTE())
        return CallAfter(0.4, &ZNGameState::ActiveTouch);
    CityManager::FirstEnterGame = false;
    for (const EventName name : {EventName::Notice_Force, EventName::FirstChangeScene, EventName::ChangeScenes})
        OvrenEventManager::SendMessage(name);
}
