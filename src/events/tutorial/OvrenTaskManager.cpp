#include "events/tutorial/OvrenTaskManager.h"

#include "app/SceneName.h"
#include "city/scene/CityManager.h"
#include "city/screen/City.h"
#include "core/AppState.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"

BIND(OvrenTaskManager, waitEffectTime)

Handle<City> OvrenTaskManager::GetCity() {
    if (const auto scene = CityManager::GetInstance()) return scene->GetCityObject();
    if (const auto map = WorldMapManager::Instance()) return map->CityUI;
    return Cast<City>(UIManager::GetCityUI());
}

void OvrenTaskManager::InCity(Step step) {
    if (AppState::GetGameMode() == GameMode::City) return step();
    WorldMapManager::LevelWorld();
    SetSceneChangedAction(std::move(step));
    UIManager::LoadSceneForName(SceneName::MainPlain);
}

void OvrenTaskManager::OnWorldMap(Step step) {
    static constexpr float kTimeToLook = 2;
    if (AppState::GetGameMode() == GameMode::World) return step();
    UIManager::LoadSceneForName(SceneName::StarMap, [this, step] {
        WorldMapManager::Instance()->EnterWorld({this, step}, kTimeToLook);
    });
}

void OvrenTaskManager::OpenExpedition() {
    CallAfter(0, [] { UIManager::OpenMenuUI(UIName::UI_Expedition); });
}
