#include "app/App.h"
#include "city/scene/CityManager.h"
#include "core/OvrenEventManager.h"
#include "core/ZNGameState.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"

static constexpr double kScenesBegin = 0.1;

void ZNGameState::Init() { CallAfter(kScenesBegin, &ZNGameState::InitGameState); }

// Returns whether the city is still loading, as it may be on a slow device.
static bool IsCityComing() {
    const GameMode mode = App::GetGameMode();
    const auto city = CityManager::GetInstance();
    return mode == GameMode::StartLoading || mode == GameMode::SwitchLoading || (city && !city->IsLoadCityFinish());
}

void ZNGameState::InitGameState() {
    const auto player = Model<PlayerInfoModel>();
    const bool isFirst = CityManager::FirstEnterGame && player && player->GetPlayerInfo() && !player->GetFTE();
    if (isFirst && IsCityComing()) return CallAfter(kScenesBegin, &ZNGameState::InitGameState);
    if (!isFirst || App::GetGameMode() != GameMode::City) return CallAfter(0.4, &ZNGameState::ActiveTouch);
    CityManager::FirstEnterGame = false;
    for (const EventName name : {EventName::Notice_Force, EventName::FirstChangeScene, EventName::ChangeScenes})
        OvrenEventManager::SendMessage(name);
}
