/*
 * Converts between map tiles and points on the mini map, and places the land picture, castles,
 * marks and the camera's target with it. SetUp has to run first, because both conversions need
 * tilesAcross_ and size_. Taps go the other way, from a screen point to a tile, and then to
 * JumpFromMiniMap. ShowHolders fills in the castles' names and holders once the server's answer is
 * there.
 */
#include "world/features/minimap/MiniMapView.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/RawImage.h"
#include "events/activities/ActivityModel.h"
#include "gds/CastleDefense.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldDataManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/ground/LandPicture.h"
#include "world/model/WorldItemModel.h"

BIND(MiniMapView, land, CurTarget, PlanetWarText, StarInfo)

void MiniMapView::SetUp(int tilesAcross) {
    // Both sizes are set before PlaceStars and MarkCenter, which convert tiles with them. The
    // number of tiles must not be 0, because it is a divisor.
    tilesAcross_ = static_cast<float>(tilesAcross);
    size_ = Owner().Rect()->SizeDelta();
    land->SetTexture(LandPicture::Instance()->Get());
    land->SetUVRect({0, 0, tilesAcross_ / LandPicture::kTiles, tilesAcross_ / LandPicture::kTiles});
    PlaceStars();
    MarkCenter(WorldCameraController::Instance()->GetCurCamerGrid());
    OvrenTimeManager::Instance()->AddListener(this);
}

// Converts a tile to a point on the mini map. There, the square map is turned by 45 degrees, and its diagonal is as
// long as the picture is wide.
Vector2 MiniMapView::WorldGridToMiniMap(const Msg::WPoint& grid) const {
    // With 1200 tiles and a picture of 400 by 200, tile (0, 0) lands on the left corner (-200, 0),
    // and tile (300, 900) on (0, 50).
    const Vector2 share = Vector2(grid.x, grid.y) / tilesAcross_;
    return Vector2(share.x + share.y - 1, share.y - share.x) * size_ / 2.f;
}

// The inverse of WorldGridToMiniMap: with the same sizes, (0, 50) gives shares 0.5 and 0.25, hence
// tile (300, 900). Fractions of a tile are cut off.
Msg::WPoint MiniMapView::MiniMapToWorldGrid(Vector2 pos) const {
    const Vector2 share = pos / size_ + Vector2(0.5f, 0);
    return {.x = static_cast<int>((share.x - share.y) * tilesAcross_),
            .y = static_cast<int>((share.x + share.y) * tilesAcross_)};
}

bool MiniMapView::TouchInMiniMap(Vector2 screenPoint) {
    const bool isArmed = std::exchange(Model<WorldItemModel>()->MinMapExactLocation, true);
    const auto point = Owner().Rect()->ScreenToLocal(screenPoint);
    // The map fills only a diamond within the rectangle. At 400 by 200, the point (100, 40) gives
    // 0.45 and is inside, while (100, 60) gives 0.55 and is rejected.
    if (!isArmed || !point || std::abs(point->x) / size_.x + std::abs(point->y) / size_.y >= 0.5f) return false;
    const Msg::WPoint tile = MiniMapToWorldGrid(*point);
    if (MapGridManager::GridPoint2Key(tile) == MapGridManager::InValidGrid) return false;
    JumpFromMiniMap(tile, true);
    CurTarget->Rect()->SetAnchoredPosition(*point);
    return true;
}

void MiniMapView::MarkCenter(const Msg::WPoint& tile) {
    CurTarget->Rect()->SetAnchoredPosition(WorldGridToMiniMap(tile));
}

Handle<MiniMapEntity> MiniMapView::AddMark(std::string_view name, const Handle<SceneObject>& parent,
                                           const Msg::SmallMapData& node, Delegate<void()> tapped) {
    const auto mark = AssetManager::Instance()
                          ->LoadPrefab(name, AssetManager::NewPrefab_Path)
                          ->Instantiate(parent)
                          ->GetComponent<MiniMapEntity>();
    // The prefab needs a MiniMapEntity component, because the result is used without a check.
    mark->Owner().Rect()->SetAnchoredPosition(WorldGridToMiniMap(*node.point));
    mark->Init(node.nodeType, *node.point, node.isBattle, std::move(tapped));
    return mark;
}

void MiniMapView::PlaceStars() {
    for (const auto& star : StarInfo) {
        const auto castle = WorldDataManager::Instance()->GetCastleDefense(star->ID);
        // A castle that isn't in the table is hidden, and ShowHolders skips it as well.
        star->Owner().SetActive(bool(castle));
        if (!castle) continue;
        const Msg::WPoint tile{.x = castle->GetCoordinate().at(0), .y = castle->GetCoordinate().at(1)};
        star->SetWorldPos(tile.x, tile.y);
        star->Owner().Rect()->SetAnchoredPosition(WorldGridToMiniMap(tile));
    }
}

void MiniMapView::ShowHolders(const Msg::S2CSmallMapGet& answer) {
    constexpr int kHeld = 4, kContested = 5;
    for (const auto& star : StarInfo) {
        const auto castle = WorldDataManager::Instance()->GetCastleDefense(star->ID);
        if (!castle) continue;
        const auto city = std::ranges::find(answer.city, star->ID, [](const auto& known) { return known->id; });
        // A castle that the answer doesn't list gets state 0 and the text for neither held nor
        // contested. This also keeps the branch for kHeld from reading past the end of the list.
        const int state = city == answer.city.end() ? 0 : (*city)->state;
        star->Init(Word(castle->GetName()),
                   state == kHeld ? OvrenUtils::CovrtToALlName((*city)->allianceShortName, (*city)->allianceName)
                                  : Word(state == kContested ? "SmallMapStateName_2" : "SmallMapStateName_1"));
    }
}

void MiniMapView::OvrenUpdate(float) {
    const auto war = Model<ActivityModel>()->GetPlanetActivity();
    if (!war) return PlanetWarText->SetText("");
    // With a start at 1000 and a server time of 940, the countdown gets 60. From the start time
    // itself on, the text says that the war is going on.
    const int64_t left = war->startTime - OvrenUtils::GetCurrentSeverTime();
    PlanetWarText->SetText(left > 0 ? Word("UI.KingWarCD", {left}) : Word("UI.StarRaceActivityOngoing"));
}
