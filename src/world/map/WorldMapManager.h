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
namespace Msg {
struct WorldNodeData;
struct MarchRecord;
struct MarchRoad;
struct WPoint;
}  // namespace Msg

// Runs the scene of the world map: enters and leaves it, sets the view level by the camera's height, and fetches the
// nodes and marches around the camera.
class WorldMapManager : public Component {
public:
    static const Handle<WorldMapManager>& Instance() { return _instance; }  // nothing outside the world map

    // ---- Coming and going
    // Call this once the scene is loaded. Moves the camera to the player's city, and calls `afterAc` after `waittime`
    // seconds.
    void EnterWorld(Delegate<void()> afterAc = {}, float waittime = 0);
    // Tells the server that the player has left the map; call it after the city has been loaded.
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
    int GetCurViewLevel() const;  // the server's number of this level
    bool IsViewLevel1() const { return IsViewLevel1(viewLevel); }
    static bool IsViewLevel1(ViewLevel level) { return level == ViewLevel::A1 || level == ViewLevel::A5; }
    void SetViewLevel(ViewLevel level);
    void RequestWorldNode(ViewLevel level);
    void UpdateEntityShowType(OvrenComponent& entity) const;
    bool IsUpFocus = false;  // the camera rises to the mini map, and keeps fetching nodes on its way

    // ---- Taps and jumps (WorldMapManagerTaps.cpp)
    bool EnabledShowButton();   // false while something is placed, or if the tap has ended the following of a march
    bool CancleFollowTarget();  // false if the camera followed nothing
    void OnWorldNodeClick(const Msg::WPoint& point);
    void ShowNodeMapButton(const Handle<OvrenComponent>& entity, bool bClickMap);
    // Opens the troop's menu; the camera follows it.
    bool ShowQueueMapButton(const Handle<MarchingQueue>& troop, bool Click);
    // Move to the tile, and unless `justMoveTo`, show its menu. The second function returns false if no node is known
    // there. The first then fetches the view; with `jumpsAhead` the camera moves before the response.
    void ShowMapButtonByPoint(const Msg::WPoint& point, bool justMoveTo, bool jumpsAhead = true);
    bool ShowMapButtonByNodePoint(const Msg::WPoint& point, bool justMoveTo);
    // Move to a march and show its menu. They return false if the march isn't in view.
    bool ShowMapButtonByTroop(const Ref<Msg::MarchRecord>& record);
    bool ShowMapButtonByRoadData(const Ref<Msg::MarchRoad>& road);
    // Move to a march, and fetch the view around it if needed. `tile` is the march's current place.
    void AutoFollowTroop(const Ref<Msg::MarchRecord>& record, const Msg::WPoint& tile, Delegate<void()> callback);
    void AutoFollowTroop(const Ref<Msg::MarchRoad>& road);
    Delegate<void(int buttonId)> MapButtonClick;  // called for each tapped button of a node's menu

    // ---- The menu (menus/WorldMapManagerMenus.cpp)
    static bool IsGetWorldDetail(int nodeType);  // the menu needs the details from the server first
    void ShowMapButton();                        // opens the menu of the empty tile that was tapped
    void ShowMapButton(const Ref<Msg::WorldNodeData>& nodeData, bool bClickNode);
    void ShowMarchingLineButton(Vector3 point, const Ref<Msg::MarchRoad>& road);
    // Returns whether the menu offers this button in this situation.
    static bool MapBuildTypeBinary(const Ovren::GDS::MapButton& row, const MenuSituation& nodeType);
    void OnMapButtonClick(int id, bool force);  // `force`: even if it ends the player's own protection
    bool IsXXXTips(int id);                     // false: the target slows attackers, and the player is asked first

    // ---- Placing and filters
    bool IsNodePutEnable(int x, int y) const;  // true if nothing may be placed on this tile
    bool IsNodePutEnable(int key) const;
    void ShowResource(bool on);  // shows or hides the map of resources
    static void PlayWorldMapMusic(std::string_view name);

    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

private:
    BOUND(WorldMapManager)

    static constexpr int kCloseServerLevel = 1;
    static constexpr double kAskAgainAfter = 0.1;  // seconds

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
    // Fetches the view around a tile, and calls `show` again after it has arrived.
    Routine ShowOnceKnown(Msg::WPoint tile, std::function<bool()> show);
    Handle<MarchingQueue> JumpToTroop(const std::string& marchId);
    void FollowTroop(const Handle<MarchingQueue>& troop);
    void ShowMapButton(const Handle<MarchingQueue>& troop, bool bClickDir);
    void ShowMapButtonWithDetail(const Ref<Msg::WorldNodeData>& node, bool bClickNode);
    bool ShowMapButton(const MenuSituation& nodeType, const std::vector<int32_t>& buttonIds);
    // Returns the protection among `kinds` that blocks the button.
    static int IsEnable(int id, const std::vector<int32_t>& kinds);
    bool IsEnable(int id) const;  // no protection of the target blocks the button; otherwise shows a notice
    bool IsSelfEnable(int id);    // no protection of the player would end; otherwise asks first

    static inline Handle<WorldMapManager> _instance;

    Handle<SceneObject> MainCamera, ResourceMap;
    Handle<SceneObject> bigTileMapGo, smallTileMapGo, smallerTileMapGo;
    Handle<SceneObject> HUDRoot, MenuRoot;
    Handle<TopBar> topBar;
    Ref<WorldItemModel> worldItem;  // nothing until the world is entered
    ViewLevel viewLevel = ViewLevel::None;
    Delegate<void()> afterAction;
};
