/*
 * Lets the player choose a place on the world map by moving the camera, while a square of coloured
 * marks and a floating model follow its centre. Init reads MapEffectManager's EditorHelp, which
 * must be filled beforehand, prepares the camera and the marks, and makes the first selection.
 * After that, a CenterChange event leads through Select to UpdateMoveEnable, which recolours the
 * marks and updates the menu. An empty lastKeys means that nothing is selected; camera events and
 * the confirmation are then ignored.
 */
#include "world/features/placing/MoveCity.h"

#include "alliance/territory/map/AllianceBoundaryManager.h"
#include "city/buildings/BuildingInfoModel.h"
#include "content/AssetManager.h"
#include "core/EventName.h"
#include "core/OvrenEventManager.h"
#include "gds/LeagueBuilding.h"
#include "gds/MapBuildingType.h"
#include "gds/MotherShip.h"
#include "net/ModelManager.h"
#include "platform/DataStatisticsManager.h"
#include "rules/BuildType.h"
#include "rules/TerritoryRules.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIName.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/CityEditorHelper.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/entities/MainShipEntity.h"

BIND(MoveCity, effect, allianceTerritory)

static constexpr Color kFreeTileColor{0.3f, 0.62f, 0.4f, 1}, kTakenTileColor{0.68f, 0.2f, 0.16f, 1};
static constexpr double kLateMenuDelay = 0.7;  // seconds until the menu opens, if Init is called with `laterOpen`

void MoveCity::Init(bool laterOpen) {
    const CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    const int size = placed.TypeSize;
    pointOff = size - 1;
    // Steps along the diagonal of a row-by-row list, size + 1 indices at a time. Size 3 gives (2 -
    // 1) * 4 = 4, the centre of nine tiles; size 4 has no exact centre and gives (2 - 1) * 5 = 5.
    selectIndex = ((size + 1) / 2 - 1) * (size + 1);
    Msg::WPoint start = *placed.StartPoint;
    NarrowCameraLimits(start);
    // Drops the previous selection, so that a CenterChange or a menu refresh during the
    // preparation does nothing until Select has filled the list for the new size.
    lastKeys.clear();
    if (laterOpen) CallAfter(kLateMenuDelay, &MoveCity::OpenMenu);
    if (!laterOpen) OpenMenu();
    // Must come before Select, because UpdateMoveEnable uses the positions in lastKeys as indices
    // into effects.
    MakeMarks(size * size);
    allianceTerritory->SetActive(placed.TypeId != CityEditorHelper::kOwnCity);
    if (placed.TypeId == TerritoryRules::kHeadquarters || placed.TypeId == TerritoryRules::kBeacon) {
        // The range counts to both sides of the middle tile: a range of 3 gives a side of 7, so 49
        // blocks.
        const int side = 2 * TerritoryRules::RangeOf(placed.TypeId) + 1;
        AllianceBoundaryManager::Instance()->CreateBlocks(side * side);
    }
    WorldCameraController::Instance()->MoveCameraDirect(start);
    Select(start);
    LoadFloatingModel(placed.TypeId);
}

// Limits the camera's movement, and corrects `start`, so that all marked tiles lie on the map.
void MoveCity::NarrowCameraLimits(Msg::WPoint& start) const {
    // A single tile needs no margin, so the limits and the start stay as they are.
    if (pointOff < 1) return;
    const auto camera = WorldCameraController::Instance();
    Vector3 max = camera->orginSpaceLimitMax, min = camera->orginSpaceLimitMin;
    start.x = std::max(start.x, MapGridManager::Point2Grid({min.x, 0, min.y}).x + 1);
    start.y = std::min(start.y, MapGridManager::Point2Grid({max.x, 0, max.y}).y - 1);
    // The square extends from its anchor towards smaller x and larger y, so only these two limits
    // move inwards. For size 3, pointOff is 2 and each limit moves by two grid steps.
    min.x += static_cast<float>(pointOff) * MapGridManager::PixelGridW;
    max.y -= static_cast<float>(pointOff) * MapGridManager::PixelGridY;
    camera->SetSpaceLimit(max, min);
}

void MoveCity::Reset() {
    if (const auto camera = WorldCameraController::Instance()) camera->ResetSpaceLimit();
}

// If Init opens the menu at once, lastKeys is still empty and this refresh does nothing; Select
// fills the menu later. After the delay, the selection already exists, and this refresh brings it
// into the menu.
void MoveCity::OpenMenu() {
    if (const auto menu = UIManager::OpenMenuUI(UIName::UI_CityMove)) moveCityUI = Cast<MoveCityUiInfo>(menu);
    RefreshMenu();
}

void MoveCity::RefreshMenu() {
    if (!moveCityUI || selectIndex >= lastKeys.size()) return;
    moveCityUI->UpdateEnabled(bEnableMove);
    moveCityUI->UpdatePosition(lastKeys[selectIndex]);
}

// Marks are reused by later placings and only hidden when there are too many: size 1 after size 3
// leaves nine marks, eight of them hidden.
void MoveCity::MakeMarks(size_t count) {
    while (effects.size() < count) effects.push_back(effect->Owner().Clone(&Owner())->GetComponent<EffectControl>());
    for (size_t i = 0; i < effects.size(); ++i) effects[i]->Owner().SetActive(i < count);
}

// Goes from the type to its table row and from there to the prefab. Returns null if a row is
// missing; placing then goes on without a floating model.
static Ref<Template> ModelToPlace(int typeId) {
    const auto assets = AssetManager::Instance();
    if (typeId == CityEditorHelper::kOwnCity) {
        const auto main = Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Ship);
        const auto ship = main ? MotherShipManager::Instance()->GetDataByID(main->GetLevel()) : nullptr;
        return ship ? assets->LoadPrefab(ship->GetModel(), AssetManager::Art_ShipModel_Path) : nullptr;
    }
    const auto building = LeagueBuildingManager::Instance()->GetDataByID(typeId);
    const auto kind =
        building ? MapBuildingTypeManager::Instance()->GetDataByID(building->GetMapBuidlingType()) : nullptr;
    return kind ? assets->LoadPrefab(kind->GetModel(), AssetManager::Art_WorldResource_Path) : nullptr;
}

void MoveCity::LoadFloatingModel(int typeId) {
    if (cityModel) cityModel->Destroy();
    const auto model = ModelToPlace(typeId);
    cityModel = model ? model->Instantiate(WorldMapManager::Instance()->MapLayer) : nullptr;
    if (!cityModel || typeId != CityEditorHelper::kOwnCity) return;
    // The building data can be dereferenced here: a model of the own city exists only if
    // ModelToPlace has found that data.
    MainShipEntity::ShowLevel(*cityModel,
                              Model<BuildingInfoModel>()->GetBuildingDataForType(BuildType::Ship)->GetLevel());
    MainShipEntity::ShowOwner(*cityModel, /*isOwn=*/true, "");
}

// ---- Following the camera ----

void MoveCity::OnEnable() {
    OvrenEventManager::RegisterMessage(EventName::CenterChange, this, &MoveCity::OnCenterChange);
}

void MoveCity::OnDisable() {
    OvrenEventManager::UnRegisterMessage(EventName::CenterChange, this, &MoveCity::OnCenterChange);
    // Without this, a delayed menu could still open after the placing has ended.
    CancelCall(&MoveCity::OpenMenu);
    // Emptying the handle also makes OnLateFrame stop moving the model.
    if (cityModel) std::exchange(cityModel, nullptr)->Destroy();
    lastKeys.clear();
    AllianceBoundaryManager::Instance()->ClearEditor();
}

void MoveCity::OnLateFrame() {
    if (!cityModel) return;
    // Shifts the model from the anchor tile to the middle of the square: not at all for size 1, by
    // one HalfGrid for size 3.
    const Vector3 offset = MapGridManager::HalfGrid * (static_cast<float>(pointOff) * 0.5f);
    cityModel->SetPosition(WorldCameraController::Instance()->CameraGridPosition() + offset);
}

void MoveCity::OnCenterChange(const Value& tile) {
    if (!lastKeys.empty()) Select(*tile.As<Ref<Msg::WPoint>>());
}

void MoveCity::Select(const Msg::WPoint& anchor) {
    lastKeys = MapGridManager::GridPoint2Keys(anchor.x, anchor.y, pointOff + 1, true);
    *CenterPoint = {.x = anchor.x - pointOff, .y = anchor.y};
    UpdateMoveEnable();
    AllianceBoundaryManager::Instance()->UpdateAllianceBoundary(false);
}

// One taken or invalid tile is enough to forbid the place, but the loop goes on, so that each mark
// still gets its own colour and position.
void MoveCity::UpdateMoveEnable() {
    bEnableMove = true;
    for (size_t i = 0; i < lastKeys.size(); ++i) {
        const bool isFree = MapEffectManager::Instance()->EditorHelp.AbleCreate(lastKeys[i]);
        if (!isFree || lastKeys[i] == MapGridManager::InValidGrid) bEnableMove = false;
        effects[i]->ChangeColor(isFree ? kFreeTileColor : kTakenTileColor);
        effects[i]->Owner().FindChild("taken")->SetActive(!isFree);
        effects[i]->SetPosition(MapGridManager::Grid2PointByKey(lastKeys[i]));
    }
    RefreshMenu();
}

void MoveCity::OnCityMove() {
    if (lastKeys.empty()) return;
    const CityEditorHelper& placed = MapEffectManager::Instance()->EditorHelp;
    // The tile at selectIndex is sent, not CenterPoint, which is a corner of the square.
    const Msg::WPoint tile = MapGridManager::Key2GridPoint(lastKeys[selectIndex]);
    placed.OnCreate(tile.x, tile.y);
    if (placed.TypeId == CityEditorHelper::kOwnCity) DataStatisticsManager::ChangeCityEvent();
}
