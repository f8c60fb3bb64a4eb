#pragma once
#include "core/Singleton.h"
#include "world/menus/CityMenuData.h"

class CityMenu;

// The only menu of the world map. Set its target and add its buttons, then open it.
class MapCityMenuManager : public Single<MapCityMenuManager> {
public:
    void Init() override { *this = {}; }
    static constexpr int kBareTile = -1;  // stands for an empty tile, in place of a node's type

    void SetCenterTarget(const Ref<Msg::WorldNodeData>& node) { menuData.nodeData = node; }
    void SetCenterTarget(const Ref<Msg::WPoint>& tile) { menuData.pointTarget = tile; }
    void SetCenterTarget(const Handle<MarchingQueue>& troop) { menuData.target = troop; }
    void setFollowGrid(const Msg::WPoint& point, int nodeType);
    void SetFollowPos(Vector3 position) { menuData.followPos = position; }
    void SetCityMenuButton(std::string text, std::string image, Delegate<void()> action);
    bool OpenMenu();  // returns false if the menu has no buttons

    void HideMenu();
    void HideMenuByNode();                 // hides the menu, unless it follows a troop
    void CityMenuVisible(bool isVisible);  // hides or shows the menu together with the main screen, without closing it

    bool IsShowMenu() const;
    Ref<Msg::WorldNodeData> MenuNodeData() const;
    Handle<MarchingQueue> FollowQueueTarget() const;
    Ref<Msg::MarchRoad> FollowMarchLine;  // the road of the march whose line was tapped

private:
    Handle<CityMenu> cityMenu;
    CityMenuData menuData;
};
