/*
 * Moves the player between the city and the world map and switches the parts of the main screen
 * that depend on the scene. The ways to the map go through ChangeWorldMapThen, which loads the
 * star map, enters the world and then runs the caller's step, such as requesting the details of a
 * march. The other methods swap the mini map with the activity area, show the coordinates of the
 * tile in view, and hide what floats over the scene.
 */
#include "app/App.h"
#include "app/AppConfig.h"
#include "app/SceneName.h"
#include "city/screen/City.h"
#include "city/screen/CityTask.h"
#include "core/SceneObjActive.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "ui/effects/OUIAnimation.h"
#include "ui/windows/Tween.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/model/WorldItemModel.h"

void City::SetButtonActive() {
    const GameMode mode = App::GetGameMode();
    const auto place = mode == GameMode::World  ? SceneObjActiveSate::OnlyInWorld
                       : mode == GameMode::City ? SceneObjActiveSate::OnlyInCity
                                                : SceneObjActiveSate::Both;
    // The search includes inactive children, because a part that was hidden for one scene must be
    // found again when the other scene needs it.
    for (const auto& part : Owner().GetComponentsInChildren<SceneObjActive>(true)) part->SetActive(place);
}

// Switches to the world map, unless a guide needs the city or the player has just tapped the task, which may lead
// elsewhere.
void City::ChangeWorldMap() {
    if (OvrenTaskManager::MustBeInCityBeforeEnd() || task->HasJustBeenClicked()) return;
    ChangeWorldMapThen({OvrenTaskManager::Instance(), &OvrenTaskManager::DoAfterSceneChanged});
}

void City::ChangeWorldMapThen(Delegate<void()> callBack) {
    // The lambda keeps its own copy of callBack, since it may run after this method has returned.
    // EnterWorld comes first because the callers' steps work on the map.
    UIManager::LoadSceneForName(SceneName::StarMap, [callBack] {
        WorldMapManager::Instance()->EnterWorld();
        callBack();
    });
}

void City::ChangeWorldMapToGarrison(const Ref<Msg::WPoint>& point) {
    ChangeWorldMapThen([point] { Model<WorldItemModel>()->GetGarrisonDetail(point, true, false); });
}

void City::ChangeWorldMapToRally(const std::string& marchId) {
    ChangeWorldMapThen([marchId] { Model<WorldItemModel>()->GetRallyDetail(marchId, true, false); });
}

void City::ChangeWorldMapToPoint(const Msg::WPoint& point) {
    ChangeWorldMapThen([point] { WorldMapManager::Instance()->ShowMapButtonByPoint(point, /*justMoveTo=*/false); });
}

void City::ChangeCityScene() { UIManager::LoadSceneForName(SceneName::MainPlain, &WorldMapManager::LevelWorld); }

void City::ShowMiniMap() {
    // Leaves early if the mini map is already open, so its entrance animation doesn't start again.
    if (miniMap->IsActive()) return;
    activityArea->SetActive(false);
    miniMap->SetActive(true);
    miniMap->GetComponent<Tween>()->OnEnter();
    // The list of servers appears only together with the mini map, and only if the configuration
    // allows it. ShowActivityArea hides both.
    ServerListObj->SetActive(AppConfig::Instance()->OpenServerChange);
}

void City::ShowActivityArea() {
    if (activityArea->IsActive()) return;
    ServerListObj->SetActive(false);
    miniMap->SetActive(false);
    activityArea->SetActive(true);
    activityArea->GetComponent<OUIAnimationMove>()->OnPlayEnter(0);
}

void City::OnCenterChange(const Value& tile) {
    // A value of another type is ignored, and the text keeps the last position.
    if (tile.Is<Ref<Msg::WPoint>>()) SetPoint(*tile.As<Ref<Msg::WPoint>>());
}

void City::SetPoint(const Msg::WPoint& point) { worldPos->SetText(Word("UI.TileInView", {point.x, point.y})); }
void City::OnJump() { UIManager::OpenMenuUI(UIName::UI_InputCoordinate); }
void City::OpenChangeServer() { UIManager::OpenMenuUI(UIName::UI_ChangeServer); }

// Shows or hides everything that floats over the scene. It is only visible together with the main screen.
void City::SetHudsVisible(bool isShown) {
    if (UIManager::Instance()) UIManager::GetHUDRoot()->SetActive(isShown);
    const auto world = WorldMapManager::Instance();
    // Without a WorldMapManager, the effects, menus and HUD of the map stay untouched. The HUD of
    // the windows has already been switched by then.
    if (!world) return;
    MapEffectManager::Instance()->CityDistanceVisible(isShown);
    MapCityMenuManager::Instance()->CityMenuVisible(isShown);
    world->GetHUDRoot()->SetActive(isShown);
}
