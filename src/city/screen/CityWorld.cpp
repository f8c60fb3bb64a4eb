#include "app/App.h"
#include "app/SceneName.h"
#include "city/screen/City.h"
#include "core/SceneObjActive.h"
#include "engine/text/Text.h"
#include "msg/dataModel.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"

void City::InitWorldSide() {
    const bool isOnMap = App::GetGameMode() == GameMode::World;
    for (const auto& part : Owner().GetComponentsInChildren<SceneObjActive>(true))
        part->SetActive(isOnMap ? SceneObjActiveSate::OnlyInWorld : SceneObjActiveSate::OnlyInCity);
    AddEventHandler(EventName::CenterChange, &City::OnCenterChange);
}

void City::ChangeWorldMap() {
    UIManager::LoadSceneForName(SceneName::StarMap, [] { WorldMapManager::Instance()->EnterWorld(); });
}

void City::ChangeCityScene() { UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld); }

void City::ShowMiniMap() {
    activityArea->SetActive(false);
    miniMap->SetActive(true);
}

void City::ShowActivityArea() {
    miniMap->SetActive(false);
    activityArea->SetActive(true);
}

void City::OnCenterChange(const Value& tile) { SetPoint(*tile.As<Ref<Msg::WPoint>>()); }

void City::SetPoint(const Msg::WPoint& point) { worldPos->SetText(fmt::format("x:{0}, y:{1}", point.x, point.y)); }

// What floats over the map is seen only together with this screen.
void City::ShowWhatFloats(bool isShown) {
    const auto world = WorldMapManager::Instance();
    if (!world) return;
    MapEffectManager::Instance()->CityDistanceVisible(isShown);
    world->GetHUDRoot()->SetActive(isShown);
}
