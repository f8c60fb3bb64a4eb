#pragma once
#include "app/App.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "server/city/City.h"
#include "tests/support/ServerBeside.h"
#include "tests/tour/Tour.h"

// What stops in the city have in common: the server gives the player what is to be shown.

inline void ChangePlayer(const std::function<void(server::Player& player)>& change) {
    server::GameServer& server = *Engine::Get<ServerBeside>().server;
    server.Change(server.GetAccounts().Find(App::accountId)->uid, change);
}

// A building that stands there from now on.
inline void Build(int block, int type, int level) {
    ChangePlayer([&](server::Player& player) {
        server::City city(player);
        city.Open({block});
        if (!city.IsUnlocked(type)) player.Get<Msg::BuildingTypeUnlockList>().BuildTypes.push_back(type);
        city.SetLevelId(block, type * 100 + level);
    });
    CityManager::GetInstance()->CreateBuilding(block,
                                               BuildingLevelManager::Instance()->GetDataByID(type * 100 + level));
}
