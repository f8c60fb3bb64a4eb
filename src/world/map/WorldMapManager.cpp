/*
 * Runs the world map from entry to exit. EnterWorld connects models, events, screen and layers,
 * and sets the world model that the requests to the server need. Then two paths follow the camera:
 * OnFrame turns its height into a view level, which SetViewLevel passes on to nodes, roads,
 * territory and layers, and OnTiledMapCenterChange asks for a new view when the centre enters
 * another block. Both paths end in AskForView, which repeats dropped requests. OnDisable removes
 * the event handlers, pending calls and screen roots.
 */
#include "world/map/WorldMapManager.h"

#include "alliance/territory/map/AllianceTileManager.h"
#include "app/App.h"
#include "city/screen/City.h"
#include "city/screen/TopBar.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/MapRules.h"
#include "ui/windows/MainUiButton.h"
#include "ui/windows/UIManager.h"
#include "world/features/favourites/CollectionsModel.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/ground/WorldBoundaryControll.h"
#include "world/map/ground/WorldMapLayer.h"
#include "world/map/nodes/OvrenComponent.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"
#include "world/menus/WorldMapButtonEvent.h"
#include "world/model/WorldItemModel.h"
#include "world/roads/WorldRoadManager.h"

BIND(WorldMapManager, MainCamera, MapLayer, TileLayer, CityLayer, MarchLayer, WorldLayer, PortalLineLayer, EffectLayer,
     ResourceMap, bigTileMapGo, smallTileMapGo, smallerTileMapGo)

namespace {

struct LevelFacts {
    ViewLevel level;
    const char* name;
    // Level sent to the server with a request for the view. Its square is also the scale of the
    // blocks in OnTiledMapCenterChange.
    int serverLevel;
};
// The entries must stay in ascending order of height, because LevelAtHeight keeps the last one
// that the camera has reached. The first entry also serves as the fallback for levels that aren't
// listed.
constexpr LevelFacts kViewLevels[] = {{ViewLevel::A1, "A1", 1},
                                      {ViewLevel::A5, "A5", -1},
                                      {ViewLevel::A2, "A2", 2},
                                      {ViewLevel::A3, "A3", 3},
                                      {ViewLevel::A4, "A4", 4}};

// Must bring the camera up to at least the height where A3 begins. Otherwise the mini map wouldn't
// appear, and ToggleFarView would move up again instead of down.
constexpr float kMiniMapDistance = 900;

// ViewLevel::None isn't in the table and gets the facts of A1. So GetCurViewLevel returns 1 before
// a level has been set.
const LevelFacts& FactsOf(ViewLevel level) {
    const auto found = std::ranges::find(kViewLevels, level, &LevelFacts::level);
    return found == std::end(kViewLevels) ? kViewLevels[0] : *found;
}

// Returns the view level at this height of the camera. Exactly at the height where A4, the highest level, begins,
// returns nothing: the present level stays.
std::optional<ViewLevel> LevelAtHeight(int height) {
    if (height == static_cast<int>(ViewLevel::A4)) return std::nullopt;
    // At height 250 the loop passes A1, A5 and A2 and stops changing there, as A3 needs 360. Below
    // 100 no entry matches and A1 remains.
    ViewLevel reached = ViewLevel::A1;
    for (const LevelFacts& facts : kViewLevels)
        if (height >= static_cast<int>(facts.level)) reached = facts.level;
    return reached;
}

bool HasMiniMap(ViewLevel level) { return level == ViewLevel::A3 || level == ViewLevel::A4; }

Handle<SceneObject> CreateMapLayer(const char* name, const Handle<SceneObject>& parent, float height = 0) {
    const auto layer = SceneObject::Create(name, parent);
    layer->SetLocalPosition({0, height, 0});
    return layer;
}

Handle<SceneObject> CreateScreenRoot(const char* name) {
    const auto root = SceneObject::Create(name, UIManager::GetHUDRoot());
    root->GetOrAddComponent<UIRect>()->Stretch();
    return root;
}

}  // namespace

// ---- Coming and going ----

void WorldMapManager::OnCreate() {
    _instance = this;
    ResetTileMap();
}

void WorldMapManager::EnterWorld(Delegate<void()> afterAc, float waittime) {
    // Comes first, because the methods below use worldItem without a check.
    worldItem = Model<WorldItemModel>();
    WorldMapButtonEvent::Instance()->InitModel();
    App::SetGameMode(GameMode::World);
    UIManager::Instance()->onLeavingScene.Add(this, &WorldMapManager::OnLeavingScene);
    WorldNodeCacheManager::Instance()->Listen();
    WorldRoadManager::Instance()->Listen();

    const auto camera = WorldCameraController::Instance();
    // The camera moves to the player's own place before the message goes out, so that listeners
    // get that tile as the centre.
    camera->MoveCameraDirect(*Model<PlayerInfoModel>()->GetPlayerInfo()->point);
    worldItem->OnRequestMarchRecord();
    OvrenEventManager::SendMessage(EventName::CenterChange, camera->CurCamerGrid());
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &WorldMapManager::OnTiledMapCenterChange);
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &WorldMapManager::ReConnectInit);
    Model<CollectionsModel>()->OnGetCollectList(1);
    InitUi();
    // Sets the first view level at once instead of at the next frame. It must follow InitUi,
    // because it needs the main screen and the layers.
    OnFrame();

    afterAction = std::move(afterAc);
    CallAfter(waittime, &WorldMapManager::AfterEnterWorld);
}

void WorldMapManager::InitUi() {
    topBar = Cast<TopBar>(UIManager::OpenMenuUI(UIName::UI_TopBar));
    MainUiButton::SetAction(MainButtonType::MiniMap, {this, &WorldMapManager::ToggleFarView});
    SetCityObject();
    InitLayers();
    OvrenEventManager::RegisterMessage(EventName::ClickTiledMap, this, &WorldMapManager::OnClickTiledMap);
    MapEffectManager::Instance()->ShowCityDistance();
    UIManager::GetModelObject();
}

void WorldMapManager::InitLayers() {
    // Layers that already exist are kept, and only the absent ones are created. The order matters:
    // MapLayer is the parent of the others, and MarchLayer that of the lines and effects. With a
    // march layer created here, those two lie at 0.1 - 1 = -0.9 relative to MapLayer.
    if (!MapLayer) {
        MapLayer = SceneObject::Create("MapLayer");
        MapLayer->AddComponent<WorldBoundaryControll>();
    }
    if (!CityLayer) CityLayer = CreateMapLayer("CityLayer", MapLayer)->AddComponent<WorldMapLayer>();
    if (!MarchLayer) MarchLayer = CreateMapLayer("MarchLayer", MapLayer, 0.1f)->AddComponent<WorldMapLayer>();
    if (!PortalLineLayer) PortalLineLayer = CreateMapLayer("PortalLineLayer", &MarchLayer->Owner(), -1);
    if (!EffectLayer) EffectLayer = CreateMapLayer("EffectLayer", &MarchLayer->Owner(), -1);
    if (!WorldLayer) WorldLayer = CreateMapLayer("WorldLayer", MapLayer)->AddComponent<WorldMapLayer>();
}

// The action is taken out of the field before it runs, so it can't run a second time.
void WorldMapManager::AfterEnterWorld() { std::exchange(afterAction, nullptr)(); }

void WorldMapManager::ReConnectInit() {
    UIManager::HideBlockLoadingUI();
    if (const auto camera = WorldCameraController::Instance()) {
        const Msg::WPoint center = camera->GetCurCamerGrid();
        const bool isAsked = worldItem->OnMsgWorldGet(center.x, center.y, {}, kCloseServerLevel);
        // If the camera is high up, it also needs the view for its own level, which contains more nodes. That request
        // also makes up for a close one that couldn't be sent.
        if (!isAsked || !IsViewLevel1()) AskForView();
    }
    worldItem->OnRequestMarchRecord();
}

void WorldMapManager::LevelWorld() {
    const auto model = Model<WorldItemModel>();
    model->ClearData();
    model->OnWorldLeave();
}

void WorldMapManager::OnDisable() {
    _instance = nullptr;
    // There is no model yet if the map is disabled before EnterWorld has run.
    if (worldItem) worldItem->ClearData();
    // Stops a waiting AfterEnterWorld or a repeated AskForView, which would otherwise run after
    // the map is gone.
    CancelAllCalls();
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &WorldMapManager::OnTiledMapCenterChange);
    OvrenEventManager::UnRegisterMessage(EventName::ClickTiledMap, this, &WorldMapManager::OnClickTiledMap);
    OvrenEventManager::UnRegisterMessage(EventName::ReConnect_Login, this, &WorldMapManager::ReConnectInit);
    MapEffectManager::Instance()->HideCityDistance();
    MapCityMenuManager::Instance()->HideMenu();

    // UIManager and its canvas outlive the scene of the map. So the listener and the two roots must be removed from
    // them here.
    if (const auto windows = UIManager::Instance())
        windows->onLeavingScene.Remove(this, &WorldMapManager::OnLeavingScene);
    for (const auto& root : {HUDRoot, MenuRoot})
        if (root) root->Destroy();
}

void WorldMapManager::ResetTileMap() {
    // Switches only if all three grounds are there. Then exactly the one for the current map size
    // is active.
    if (!bigTileMapGo || !smallTileMapGo || !smallerTileMapGo) return;
    const TileType type = MapGridManager::CurTileType();
    bigTileMapGo->SetActive(type == TileType::TileType_Big);
    smallTileMapGo->SetActive(type == TileType::TileType_Small);
    smallerTileMapGo->SetActive(type == TileType::TileType_Smaller);
}

// ---- The screen ----

Handle<SceneObject> WorldMapManager::GetHUDRoot() {
    // Both roots are created together, so testing one is enough, and GetMenuRoot can call this to
    // make sure that its own exists.
    if (!HUDRoot) {
        HUDRoot = CreateScreenRoot("hudRoot");
        MenuRoot = CreateScreenRoot("menuRoot");
    }
    return HUDRoot;
}

Handle<SceneObject> WorldMapManager::GetMenuRoot() {
    GetHUDRoot();
    return MenuRoot;
}

Handle<City> WorldMapManager::SetCityObject() { return CityUI = Cast<City>(UIManager::OpenMenuUI(UIName::UI_City)); }

void WorldMapManager::RenewMainScreen() {
    // The newly opened screen knows neither the view level nor the centre. So the panel is chosen
    // again here, and the centre is sent once more below.
    if (SetCityObject()) ShowPanelOfLevel();
    OvrenEventManager::SendMessage(EventName::CenterChange, WorldCameraController::Instance()->CurCamerGrid());
}

void WorldMapManager::ShowPanelOfLevel() const {
    HasMiniMap(viewLevel) ? CityUI->ShowMiniMap() : CityUI->ShowActivityArea();
}

// Moves the camera so high that the mini map appears, or down again. Called by a button of the main screen.
void WorldMapManager::ToggleFarView() {
    const auto camera = WorldCameraController::Instance();
    const Vector3 center = MapGridManager::Grid2Point(*camera->CurCamerGrid());
    // Set before the camera starts, because RequestWorldNode reads it during the flight. On the
    // way up it lets each new level load its nodes; the callback clears it at the end.
    IsUpFocus = !HasMiniMap(viewLevel);
    if (!IsUpFocus) return camera->FocusAtLocation(center, WorldCameraController::kCloseDistance);
    camera->FocusAtLocation(center, kMiniMapDistance, {this, [this] { IsUpFocus = false; }});
}

// ---- View levels ----

void WorldMapManager::OnFrame() {
    // Without the main screen no level can be set, since ShowPanelOfLevel uses CityUI unchecked.
    if (!CityUI) return;
    const int height = static_cast<int>(MainCamera->Position().y);
    // The height is cut to a whole number, so 359.9 still belongs to A2. Comparing with the
    // present level keeps SetViewLevel from sending requests in every frame.
    if (const auto level = LevelAtHeight(height); level && *level != viewLevel) SetViewLevel(*level);
    AllianceTileManager::Instance()->UpdateBoundaryWidget(height);
}

int WorldMapManager::GetCurViewLevel() const { return FactsOf(viewLevel).serverLevel; }

void WorldMapManager::SetViewLevel(ViewLevel level) {
    OvrenDebug::Log(fmt::format("World map view level set to {}", FactsOf(level).name));
    // Must be stored before the calls below, because RequestWorldNode and ShowPanelOfLevel read
    // the field rather than the parameter.
    viewLevel = level;
    WorldNodeCacheManager::Instance()->ResetCreateCount(level);
    RequestWorldNode(level);
    AllianceTileManager::Instance()->ShowTile(!HasMiniMap(level));
    AllianceTileManager::Instance()->ShowClientBoundary(level);
    WorldRoadManager::Instance()->OnWorldViewLevelUpdate(level);
    for (const auto& layer : {MarchLayer, CityLayer, WorldLayer}) layer->Show(level);
    ShowPanelOfLevel();
}

void WorldMapManager::RequestWorldNode(ViewLevel level) {
    // Without an earlier request there is no view to renew for the new level.
    if (!worldItem->LastWorldGet) return;
    const auto camera = WorldCameraController::Instance();
    // While the camera flies down, the levels it passes through are skipped, and only A1 is
    // loaded. Flights upwards are exempt through IsUpFocus.
    if (!IsUpFocus && level != ViewLevel::A1 && camera->IsFocusActive()) return;
    const Msg::WPoint center = camera->GetCurCamerGrid();
    // Nodes from the cache can be used at once, while the request below fetches the current ones.
    WorldNodeCacheManager::Instance()->UseCacheData(GetCurViewLevel(), center.x, center.y);
    AskForView();
}

void WorldMapManager::OnTiledMapCenterChange() {
    // Blocks grow with the square of the level: 9 times as wide at A3, 16 times at A4. Squaring
    // also turns the -1 of A5 into the usual scale of 1.
    const auto blockOf = [scale = GetCurViewLevel() * GetCurViewLevel()](const Msg::WPoint& tile) {
        return MapGridManager::GridPoint2ServerVision(tile.x, tile.y, scale);
    };
    const auto& last = worldItem->LastWorldGet;
    // As long as the centre stays in the block of the last request, that view still serves and
    // nothing is sent.
    if (last && last->point && blockOf(*last->point) == blockOf(*WorldCameraController::Instance()->CurCamerGrid()))
        return;
    AskForView();
}

// Fetches the view around the camera. The model drops a request that follows the last one too quickly. If the camera
// then stops, no other request would follow. So the dropped request is repeated.
void WorldMapManager::AskForView() {
    // Drops a repeat that is still waiting, so that at most one is pending however often this is
    // called. The repeat reads the centre and the level anew and so asks for the place where the
    // camera is by then.
    CancelCall(&WorldMapManager::AskForView);
    const Msg::WPoint center = WorldCameraController::Instance()->GetCurCamerGrid();
    if (!worldItem->OnMsgWorldGet(center.x, center.y, {}, GetCurViewLevel()))
        CallAfter(kAskAgainAfter, &WorldMapManager::AskForView);
}

void WorldMapManager::UpdateEntityShowType(OvrenComponent& entity) const {
    // Before the first level is set, the entity stays as it is.
    if (viewLevel != ViewLevel::None) IsViewLevel1() ? entity.Show() : entity.ShowSimple();
}

// ---- Placing and filters ----

bool WorldMapManager::IsNodePutEnable(int x, int y) const {
    // The single tile is passed as a rectangle whose two corners are the same.
    return !MapRules::IsOpenLand(MapGridManager::GetMapSize(), {x, y, x, y});
}

bool WorldMapManager::IsNodePutEnable(int key) const {
    const Msg::WPoint tile = MapGridManager::Key2GridPoint(key);
    return IsNodePutEnable(tile.x, tile.y);
}

void WorldMapManager::ShowResource(bool on) { ResourceMap->SetActive(on); }

void WorldMapManager::PlayWorldMapMusic(std::string_view name) { AudioManager::PlaySfx(name); }
