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

// Runs the scene of the world map: enters and leaves it, tells the view level by the camera's height, and asks the
// server for what lies around the camera.
class WorldMapManager : public Component {
public:
    static const Handle<WorldMapManager>& Instance() { return _instance; }  // nothing outside the world map

    // ---- Coming and going
    // Once the scene is loaded: the player's city comes into view, and `waittime` seconds later `afterAc` is called.
    void EnterWorld(Delegate<void()> afterAc = {}, float waittime = 0);
    static void LevelWorld();  // tells the server that the player has left; for after the city has been loaded
    void ResetTileMap();       // shows the ground of the map's size

    // ---- Where things stand
    Handle<SceneObject> MapLayer, PortalLineLayer, EffectLayer;
    Handle<WorldMapLayer> TileLayer, CityLayer, MarchLayer, WorldLayer;
    Handle<SceneObject> GetHUDRoot();
    Handle<SceneObject> GetMenuRoot();
    Handle<City> CityUI;
    Handle<City> SetCityObject();  // opens the main screen
    void RenewMainScreen();        // the same in the middle of a visit
    Handle<TopBar> GetTopBarObject() const { return topBar; }

    // ---- View levels
    ViewLevel GetViewLevel() const { return viewLevel; }
    int GetCurViewLevel() const;  // as the server numbers it
    bool IsViewLevel1() const { return IsViewLevel1(viewLevel); }
    static bool IsViewLevel1(ViewLevel level) { return level == ViewLevel::A1 || level == ViewLevel::A5; }
    void SetViewLevel(ViewLevel level);
    void RequestWorldNode(ViewLevel level);
    void UpdateEntityShowType(OvrenComponent& entity) const;
    bool IsUpFocus = false;  // the camera rises to the mini map, and nodes are asked for on its way

    // ---- Taps and jumps (WorldMapManagerTaps.cpp)
    bool EnabledShowButton();   // not while something is placed; and a tap that ends a following does no more
    bool CancleFollowTarget();  // false when the camera followed nothing
    void OnWorldNodeClick(const Msg::WPoint& point);
    void ShowNodeMapButton(const Handle<OvrenComponent>& entity, bool bClickMap);
    bool ShowQueueMapButton(const Handle<MarchingQueue>& troop, bool Click);  // the camera follows it
    // Go there, and unless `justMoveTo`, show what can be done. The second fails where no node is known yet; the first
    // asks for it, and with `jumpsAhead` the camera is there before the answer.
    void ShowMapButtonByPoint(const Msg::WPoint& point, bool justMoveTo, bool jumpsAhead = true);
    bool ShowMapButtonByNodePoint(const Msg::WPoint& point, bool justMoveTo);
    // The same for a march; these fail where it is not in view.
    bool ShowMapButtonByTroop(const Ref<Msg::MarchRecord>& record);
    bool ShowMapButtonByRoadData(const Ref<Msg::MarchRoad>& road);
    // These ask for the view around the march if need be. `tile` is where it is now.
    void AutoFollowTroop(const Ref<Msg::MarchRecord>& record, const Msg::WPoint& tile, Delegate<void()> callback);
    void AutoFollowTroop(const Ref<Msg::MarchRoad>& road);
    Delegate<void(int buttonId)> MapButtonClick;  // hears of each button of a node's menu

    // ---- The menu (menus/WorldMapManagerMenus.cpp)
    static bool IsGetWorldDetail(int nodeType);  // its menu waits for the server's details
    void ShowMapButton();                        // of the empty tile that was tapped
    void ShowMapButton(const Ref<Msg::WorldNodeData>& nodeData, bool bClickNode);
    void ShowMarchingLineButton(Vector3 point, const Ref<Msg::MarchRoad>& road);
    static bool MapBuildTypeBinary(const Ovren::GDS::MapButton& row, const MenuSituation& nodeType);  // it is offered
    void OnMapButtonClick(int id, bool force);  // `force`: even if it ends the player's own protection
    bool IsXXXTips(int id);                     // false: the target slows attackers, and the player is asked first

    // ---- Placing and filters
    bool IsNodePutEnable(int x, int y) const;  // nothing may be put there
    bool IsNodePutEnable(int key) const;
    void ShowResource(bool on);  // how rich each area is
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
    // Asks for the view around a tile, and tries again when it has come.
    Routine ShowOnceKnown(Msg::WPoint tile, std::function<bool()> show);
    Handle<MarchingQueue> JumpToTroop(const std::string& marchId);
    void FollowTroop(const Handle<MarchingQueue>& troop);
    void ShowMapButton(const Handle<MarchingQueue>& troop, bool bClickDir);
    void ShowMapButtonWithDetail(const Ref<Msg::WorldNodeData>& node, bool bClickNode);
    bool ShowMapButton(const MenuSituation& nodeType, const std::vector<int32_t>& buttonIds);
    static int IsEnable(int id, const std::vector<int32_t>& kinds);  // which of these protections bars the button
    bool IsEnable(int id) const;                                     // none of the target's
    bool IsSelfEnable(int id);                                       // none of the player's

    static inline Handle<WorldMapManager> _instance;

    Handle<SceneObject> MainCamera, ResourceMap;
    Handle<SceneObject> bigTileMapGo, smallTileMapGo, smallerTileMapGo;
    Handle<SceneObject> HUDRoot, MenuRoot;
    Handle<TopBar> topBar;
    Ref<WorldItemModel> worldItem;  // nothing until the world is entered
    ViewLevel viewLevel = ViewLevel::None;
    Delegate<void()> afterAction;
};
