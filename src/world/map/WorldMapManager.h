#pragma once
#include "world/map/ViewLevel.h"

class City;
class MarchingQueue;
class OvrenComponent;
class TopBar;
class WorldItemModel;
class WorldMapLayer;
struct MenuSituation;
namespace Ovren::GDS {
class MapButton;
}

// Runs the scene of the world map: enters and leaves it, sets the view level by the camera's height, and fetches the
// nodes and marches around the camera.
class WorldMapManager : public Component {
public:
    static const Handle<WorldMapManager>& Instance() { return _instance; }  // returns nothing outside the world map

    // ---- Coming and going
    // Call this after the scene has been loaded. Moves the camera to the player's city, and calls `afterAc` after
    // `waittime` seconds.
    void EnterWorld(Delegate<void()> afterAc = {}, float waittime = 0);
    // Clears the data of the map, and tells the server that the player leaves it.
    static void LevelWorld();
    void ResetTileMap();  // shows the ground for the current map size

    // ---- Parents of the objects on the map
    Handle<SceneObject> MapLayer, PortalLineLayer, EffectLayer;
    Handle<WorldMapLayer> TileLayer, CityLayer, MarchLayer, WorldLayer;
    Handle<SceneObject> GetHUDRoot();
    Handle<SceneObject> GetMenuRoot();
    Handle<City> CityUI;
    Handle<City> SetCityObject();  // opens the main screen
    void RenewMainScreen();        // opens the main screen again while the player stays on the map
    Handle<TopBar> GetTopBarObject() const { return topBar; }

    // ---- View levels
    ViewLevel GetViewLevel() const { return viewLevel; }
    int GetCurViewLevel() const;  // returns the view level's number in requests to the server; -1 at A5
    bool IsViewLevel1() const { return IsViewLevel1(viewLevel); }
    static bool IsViewLevel1(ViewLevel level) { return level == ViewLevel::A1 || level == ViewLevel::A5; }
    void SetViewLevel(ViewLevel level);
    void RequestWorldNode(ViewLevel level);
    void UpdateEntityShowType(OvrenComponent& entity) const;
    bool IsUpFocus = false;  // whether the camera is rising to the mini map; then nodes are fetched even while it moves

    // ---- Taps and jumps (WorldMapManagerTaps.cpp)

    // Stops following a march. Returns whether a tap on the map may open a menu: false if the camera was still
    // following a march, or if the player is placing something.
    bool EnabledShowButton();
    bool CancleFollowTarget();  // stops following a march and closes its menu; returns false if none was followed
    void OnWorldNodeClick(const Msg::WPoint& point);
    void ShowNodeMapButton(const Handle<OvrenComponent>& entity, bool bClickMap);
    // Opens the menu of a marching troop and lets the camera follow the troop.
    bool ShowQueueMapButton(const Handle<MarchingQueue>& troop, bool Click);
    // Move the camera to a tile and, unless `justMoveTo`, show the menu of its node. ShowMapButtonByNodePoint returns
    // false if no node is known there. ShowMapButtonByPoint then fetches the nodes around the tile; with `jumpsAhead`
    // the camera moves before the response.
    void ShowMapButtonByPoint(const Msg::WPoint& point, bool justMoveTo, bool jumpsAhead = true);
    bool ShowMapButtonByNodePoint(const Msg::WPoint& point, bool justMoveTo);
    // Move the camera to a march and show its menu. If the march stands at its target, the target's menu is shown. They
    // return false if the server hasn't sent the march or the target with the visible part of the map.
    bool ShowMapButtonByTroop(const Ref<Msg::MarchRecord>& record);
    bool ShowMapButtonByRoadData(const Ref<Msg::MarchRoad>& road);
    // Move the camera to a march and show its menu. If the march isn't in view, first fetch the marches around its
    // current place, which is `tile`.
    void AutoFollowTroop(const Ref<Msg::MarchRecord>& record, const Msg::WPoint& tile, Delegate<void()> callback);
    void AutoFollowTroop(const Ref<Msg::MarchRoad>& road);
    // Called after the action of a tapped button of the map's menu has run.
    Delegate<void(int buttonId)> MapButtonClick;

    // ---- The menu (menus/WorldMapManagerMenus.cpp)

    // Returns whether the details of such a node must be fetched before its menu opens.
    static bool IsGetWorldDetail(int nodeType);
    void ShowMapButton();  // opens the menu of the empty tile that was tapped
    void ShowMapButton(const Ref<Msg::WorldNodeData>& nodeData, bool bClickNode);
    void ShowMarchingLineButton(Vector3 point, const Ref<Msg::MarchRoad>& road);
    // Returns whether the menu offers this button in this situation.
    static bool MapBuildTypeBinary(const Ovren::GDS::MapButton& row, const MenuSituation& nodeType);
    // Runs the action of a tapped menu button, unless the target's protection forbids it. `force`: leaves out the
    // questions about the player's own protection and about a target that slows attackers.
    void OnMapButtonClick(int id, bool force);
    // Returns true if the button's action may run. If it attacks a target that slows attackers, asks the player for
    // confirmation and returns false.
    bool IsXXXTips(int id);

    // ---- Placing and filters
    // Returns true if the land is closed here: at the map's edge and around the king's city nothing may be placed.
    bool IsNodePutEnable(int x, int y) const;
    bool IsNodePutEnable(int key) const;
    void ShowResource(bool on);  // shows or hides the overlay with the resources of the map
    static void PlayWorldMapMusic(std::string_view name);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    BOUND(WorldMapManager)

    static constexpr int kCloseServerLevel = 1;
    static constexpr double kAskAgainAfter = 0.1;  // seconds until a dropped request for nodes is repeated

    void InitUi();
    void InitLayers();
    void AfterEnterWorld();
    void OnLeavingScene() { SetEnabled(false); }
    void ReConnectInit();
    void OnTiledMapCenterChange();
    void AskForView();
    void ShowPanelOfLevel() const;
    void ToggleFarView();
    void OnClickTiledMap(const Value& tile);
    // Fetches the nodes around a tile, and calls `show` after they have arrived. If `show` returns false, fetches the
    // nodes around the camera again.
    Routine ShowOnceKnown(Msg::WPoint tile, std::function<bool()> show);
    Handle<MarchingQueue> JumpToTroop(const std::string& marchId);
    void FollowTroop(const Handle<MarchingQueue>& troop);
    void ShowMapButton(const Handle<MarchingQueue>& troop, bool bClickDir);
    void ShowMapButtonWithDetail(const Ref<Msg::WorldNodeData>& node, bool bClickNode);
    bool ShowMapButton(const MenuSituation& nodeType, const std::vector<int32_t>& buttonIds);
    // Returns which of a city's states (`kinds`) forbids the button: 1 for a shield against attacks, 2 for a shield
    // against scouts, -1 for none.
    static int IsEnable(int id, const std::vector<int32_t>& kinds);
    bool IsEnable(int id) const;  // returns false and shows a notice if the target's protection blocks the button
    // Returns false and asks for confirmation if the button would end the player's protection.
    bool IsSelfEnable(int id);

    static inline Handle<WorldMapManager> _instance;

    Handle<SceneObject> MainCamera, ResourceMap;
    Handle<SceneObject> bigTileMapGo, smallTileMapGo, smallerTileMapGo;
    Handle<SceneObject> HUDRoot, MenuRoot;
    Handle<TopBar> topBar;
    Ref<WorldItemModel> worldItem;  // nothing until the world is entered
    ViewLevel viewLevel = ViewLevel::None;
    Delegate<void()> afterAction;
};
