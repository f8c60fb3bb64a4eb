#include "world/menus/MapCityMenuManager.h"

#include "core/OvrenObjectPool.h"
#include "gds/MapBuildingType.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/menus/CityMenu.h"
#include "world/roads/MarchingQueue.h"

void MapCityMenuManager::setFollowGrid(const Msg::WPoint& point, int nodeType) {
    const auto kind = WorldDataManager::Instance()->GetMapBuildingTypeByType(nodeType);
    SetFollowPos(MapGridManager::Grid2Point(point) +
                 (kind ? MapGridManager::GetServerOffset(kind->GetLength()) : Vector3(0)));
}

void MapCityMenuManager::SetCityMenuButton(std::string text, std::string image, Delegate<void()> action) {
    menuData.choices.push_back({std::move(text), std::move(image), std::move(action)});
}

bool MapCityMenuManager::OpenMenu() {
    const CityMenuData request = std::exchange(menuData, {});
    const auto world = WorldMapManager::Instance();
    if (!request.IsDataEnable() || !world) return false;
    if (!cityMenu) cityMenu = OvrenObjectPool::Spawn<CityMenu>(CityMenu::kTemplate, "Prefab2/", world->GetMenuRoot());
    cityMenu->InitBtn(request);
    if (cityMenu) cityMenu->Show();  // if the player has zoomed out meanwhile, the menu has closed itself
    return true;
}

void MapCityMenuManager::HideMenu() {
    menuData.Clear();
    const auto menu = std::exchange(cityMenu, nullptr);
    if (!menu) return;
    MapEffectManager::Instance()->ClearClickEffect();
    menu->Hide(/*instant=*/false);
    OvrenObjectPool::Recycle(menu);
}

void MapCityMenuManager::HideMenuByNode() {
    if (!FollowQueueTarget()) HideMenu();
}

Handle<MarchingQueue> MapCityMenuManager::FollowQueueTarget() const {
    return cityMenu ? cityMenu->GetQueueTarget() : nullptr;
}

void MapCityMenuManager::CityMenuVisible(bool isVisible) {
    // A menu whose march is gone has already closed, and must not be shown again.
    if (cityMenu && !cityMenu->IsClosed()) cityMenu->Owner().SetActive(isVisible);
}

bool MapCityMenuManager::IsShowMenu() const { return cityMenu && cityMenu->IsShow(); }

Ref<Msg::WorldNodeData> MapCityMenuManager::MenuNodeData() const { return cityMenu ? cityMenu->NodeData() : nullptr; }
