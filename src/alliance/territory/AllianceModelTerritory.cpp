// The part of AllianceModel about the land of the player's alliance, and about placing and removing its buildings.
#include "alliance/members/AllianceModel.h"
#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "app/SceneName.h"
#include "city/screen/EffectModel.h"
#include "core/AppState.h"
#include "gds/LeagueBuilding.h"
#include "gds/LeagueTech.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "rules/TerritoryRules.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/nodes/WorldNodeCacheManager.h"
#include "world/menus/MapCityMenuManager.h"

using TerritoryRules::kBeacon, TerritoryRules::kHeadquarters;

// ---- Buildings that the alliance can build ----

const std::vector<AllianceModel::Building>& AllianceModel::GetBuildingsByType(int buildType) {
    // The table is filtered once per type and the list is kept for later calls. An empty list is
    // kept as well, so a type without rows isn't searched again.
    const auto [rows, isNew] = Buildings.try_emplace(buildType);
    if (isNew)
        for (const auto& [id, row] : LeagueBuildingManager::Instance()->GetAllDataDict())
            if (row->GetBuildType() == buildType) rows->second.push_back(row);
    return rows->second;
}

bool AllianceModel::GetTheBuildIsOpen(const Building& building) const {
    // Both limits are inclusive: an alliance with exactly the required members and fighting power
    // may build.
    return allianceInfo->playerCount >= building->GetMember() && allianceInfo->fightPower >= building->GetBattleNum();
}

int AllianceModel::GetDurability(const Building& building) const {
    // The rule asks for technology levels by id through this callback. A technology that the
    // alliance doesn't have counts as level 0, so it needs no special case in the rule.
    return TerritoryRules::MaxDurability(building->GetDurability(), MapGridManager::GetMapSize(), [this](int id) {
        const auto tech = GetAllianceTech(id);
        return tech ? tech->level : 0;
    });
}

// ---- Beacons ----

Ref<Msg::AllianceBuilding> AllianceModel::GetTheAllianceBuilding(int, const Msg::WPoint& point) const {
    // Beacons are told apart by their tile, so the id is not read. A beacon without a point can't
    // match.
    for (const auto& beacon : buildingInfo->flags)
        if (beacon->point && *beacon->point == point) return beacon;
    return nullptr;
}

Ref<Msg::AllianceBuilding> AllianceModel::GetNearestAllianceBuilding(const Msg::WPoint& point) const {
    // Squared distances have the same order as real ones, so no root is needed. Of two equally
    // near beacons the earlier in the list wins, and an empty list gives null.
    const auto nearest = std::ranges::min_element(buildingInfo->flags, {}, [&](const auto& beacon) {
        return WPoint_Extension::DistanceSquare(*beacon->point, point.x, point.y);
    });
    return nearest == buildingInfo->flags.end() ? nullptr : *nearest;
}

int AllianceModel::GetBeaconCountAll() {
    const auto effects = Model<EffectModel>();
    return TerritoryRules::MostBeacons(effects ? effects->Get(EffectId::BeaconLimit) : 0);
}

bool AllianceModel::GetBeaconTechIsMax() const {
    // The id depends on the type of the current map: type 2 gives 2 * 1000 + 305 = 2305.
    const int id = static_cast<int>(MapGridManager::CurTileType()) * 1000 + 305;
    const auto tech = GetAllianceTech(id);
    const auto row = LeagueTechManager::Instance()->GetDataByID(id);
    // If the alliance lacks the technology or the table lacks its row, the answer is false, not an
    // error.
    return tech && row && tech->level >= row->GetMaxLevel();
}

// ---- The tiles around headquarters and beacons ----

void AllianceModel::UpdateTerritorys() {
    // Adds the square around one building. The null test lets the caller pass the headquarters
    // without checking that it exists.
    const auto add = [this](const Ref<Msg::AllianceBuilding>& building, int kind) {
        if (!building || !building->point) return;
        const int range = TerritoryRules::RangeOf(kind);
        // The square starts at a corner `range` tiles away on both axes. With a range of 3 around
        // (10, 20) the corner is (13, 17) and the side 2 * 3 + 1 = 7, which is three tiles on
        // either side plus the building's own.
        AddTerritorys(MapGridManager::GridPoint2Keys(building->point->x + range, building->point->y - range,
                                                     2 * range + 1, true));
    };
    // The headquarters is looked up by id among the buildings, while beacons are kept in the
    // separate list `flags`.
    add(GetTheAllianceBuilding(kHeadquarters), kHeadquarters);
    for (const auto& beacon : buildingInfo->flags) add(beacon, kBeacon);
}

// AllianceTerritorys counts how many added squares cover each tile, because squares may overlap.
// Keys beyond the edge of the map are skipped.
void AllianceModel::AddTerritorys(const std::vector<int>& keys) {
    for (const int key : keys)
        if (key != MapGridManager::InValidGrid) ++AllianceTerritorys[key];
}

// Takes back one count per key and erases the tile when none is left. A tile covered by two
// beacons goes from 2 to 1 and stays the alliance's land; the second removal erases it. Keys that
// aren't held are ignored.
void AllianceModel::RemoveTerritorys(const std::vector<int>& keys) {
    for (const int key : keys)
        if (const auto held = AllianceTerritorys.find(key); held != AllianceTerritorys.end() && --held->second < 1)
            AllianceTerritorys.erase(held);
}

// ---- Placing a building ----

void AllianceModel::SetSelectMapGrid(const Ref<Msg::WPoint>& point) {
    // Keeps a clone, since the argument may belong to other data, such as the headquarters' own
    // point in FlyOutToMap.
    SelectMapGrid = point ? Msg::Clone(*point) : nullptr;
}

// Starts the placement, which ends later in ShowBuidEditor once the camera or the scene has
// arrived. The result is false on every path, so it doesn't tell whether the placement began.
bool AllianceModel::BuildNow(const Building& building, int useResource, int count) {
    // Building and cost are captured by value, because the action runs after BuildNow has
    // returned.
    const auto place = [=, this](bool isCrossCity) {
        return Action(this, [=, this] { ShowBuidEditor(building, useResource, count, isCrossCity); });
    };
    // Without territory only the headquarters may be placed; other buildings get a notice.
    if (building->GetID() != kHeadquarters && allianceInfo->territoryCount == 0)
        UIManager::ShowNoticeByLangueKey("Tips.FirstSetLeagueHead");
    else if (AppState::GetGameMode() == GameMode::World)
        ComeCloseToMap(place(false));
    else
        FlyOutToMap(place(true));
    return false;
}

void AllianceModel::ComeCloseToMap(const Action& arrived) const {
    UIManager::CloseAllUi();
    // In the closest view no camera move is needed, so the editor opens at once, at the selected
    // tile if there is one.
    if (WorldMapManager::Instance()->IsViewLevel1()) return arrived();
    const auto camera = WorldCameraController::Instance();
    camera->FocusAtLocation(MapGridManager::Grid2Point(SelectMapGrid ? *SelectMapGrid : camera->GetCurCamerGrid()),
                            WorldCameraController::kCloseDistance, arrived);
}

void AllianceModel::FlyOutToMap(const Action& arrived) {
    const auto seat = GetTheAllianceBuilding(kHeadquarters);
    // A coordinate of 0 on either axis counts as not placed, so a seat at (0, 57) is passed over
    // and the player's own point is used.
    const bool hasSeat = seat && seat->point && seat->point->x != 0 && seat->point->y != 0;
    // Selected before the scene loads, so that ShowBuidEditor finds the tile afterwards and
    // doesn't fall back on the camera's.
    SetSelectMapGrid(hasSeat ? seat->point : Model<PlayerInfoModel>()->GetPlayerInfo()->point);
    UIManager::LoadSceneForName(SceneName::StarMap, [arrived] {
        // The world has to be entered before `arrived` runs, because the editor works with the
        // map's camera and effects.
        WorldMapManager::Instance()->EnterWorld();
        arrived();
    });
}

void AllianceModel::ShowBuidEditor(const Building& building, int useResource, int count, bool IsCrossCity) {
    MapEffectManager& effects = *MapEffectManager::Instance();
    const auto camera = WorldCameraController::Instance();
    // Happens when BuildNow was called on the map with no tile selected: the building then starts
    // where the camera looks.
    if (!SelectMapGrid) SelectMapGrid = Msg::Clone(camera->GetCurCamerGrid());
    effects.EditorHelp.SetCostType(useResource, count);
    // The exchange hands the tile over and clears the selection, so the next placement can't start
    // from an old tile. Cost, type and callbacks are set before ShowMoveCity, as CouldCreate and
    // OnSetBuilding read them from this helper.
    effects.EditorHelp.SetBaseType(std::exchange(SelectMapGrid, nullptr), building->GetWidth(), building->GetID());
    effects.EditorHelp.SetCallBack(&AllianceModel::CouldCreate, &AllianceModel::OnSetBuilding);
    effects.ShowMoveCity(IsCrossCity);
    camera->SetFollowTarget(nullptr);
    MapCityMenuManager::Instance()->HideMenu();
    effects.ClearClickEffect();
    AllianceBoundaryManager::Instance()->UpdateAllianceBoundary(true);
}

// Decides whether one tile may be built on. The headquarters needs a tile outside other alliances'
// land, a beacon must also join the alliance's own land, and the remaining types must stand on own
// land.
bool AllianceModel::CouldCreate(int key) {
    if (!WorldNodeCacheManager::Instance()->MapNodeData(key)) return false;
    const AllianceBoundaryManager& land = *AllianceBoundaryManager::Instance();
    const int type = MapEffectManager::Instance()->EditorHelp.TypeId;
    if (type == kHeadquarters) return !land.OtherAllianceBlock(key);
    if (type != kBeacon) return land.SelfAllianceBlock(key);
    if (!LeagueBuildingManager::Instance()->GetDataByID(kBeacon)) return true;
    const Msg::WPoint tile = MapGridManager::Key2GridPoint(key);
    // The test for foreign land comes first and spares the search for neighbours. BeaconJoins gets
    // a callback that tells for a tile whether it is own land.
    return !land.OtherAllianceBlock(key) && TerritoryRules::BeaconJoins(tile.x, tile.y, [&](int x, int y) {
        return land.SelfAllianceBlock(MapGridManager::GridPoint2Key(x, y));
    });
}

// Orders the server to place the building on this tile. The response is checked here, because the shared callback
// IfAgreed takes negative error codes for success.
void AllianceModel::OnSetBuilding(int x, int y) {
    // Type and kind of cost come from the editor's helper, as set by ShowBuidEditor; the arguments
    // carry only the tile.
    const CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    const Msg::SetBuilding request{.id = placed.TypeId,
                                   .point = MakeRef(Msg::WPoint{.x = x, .y = y}),
                                   .costType = static_cast<Msg::CostType>(placed.CostType)};
    const auto tell = [](const Msg::Result& answer) {
        if (answer.errorCode != 0) return OvrenUtils::ErrorCodeShow(answer.errorCode);
        UIManager::ShowNoticeByLangueKey("Tips.PlaceBuildingSuccess");
    };
    SendUnlessPending(request, tell, /*isBlock=*/false);
}

// ---- Actions on existing buildings ----

void AllianceModel::RepairFireNow(int id, int x, int y, Action action) {
    SendOrder(Msg::RecoveryBuilding{.id = id, .x = x, .y = y}, std::move(action));
}

// Passes no point, for buildings that their id alone identifies. Beacons share the id kBeacon and
// need the overload with a point.
void AllianceModel::TakeBackBuildingNow(int id, Action action) { TakeBackBuildingNow(id, nullptr, std::move(action)); }

void AllianceModel::TakeBackBuildingNow(int id, const Ref<Msg::WPoint>& point, Action action) {
    const Msg::TakeBackBuilding request{.id = id, .point = point ? Msg::Clone(*point) : nullptr};
    SendOrder(request, [id, action] {
        UIManager::ShowNoticeByLangueKey(id == kBeacon ? "Tips.LeagueBuildSuccessRecovery"
                                                       : "Tips.LeagueBuildingTakeAway");
        action();
    });
}

void AllianceModel::CheckPointNow(const Msg::WPoint& point) { OvrenUtils::CheckPointOfWorldMap(point); }
