/*
 * Derives each alliance's land from its buildings and paints the borders into a texture with a
 * byte per tile. Claims come first: each building takes the tiles in its range, and the older one
 * wins where two overlap. EdgesOf() then compares each held tile with its four neighbours, and
 * UpdateColorValue() writes the result. The full list runs this for all buildings, while a single
 * change redraws only the land around it. Tiles point into `buildings`, so they must be released
 * before their building is erased.
 */
#include "alliance/territory/map/AllianceTileManager.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/territory/map/BoundaryColors.h"
#include "core/OvrenDebug.h"
#include "net/ModelManager.h"
#include "rules/TerritoryRules.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"

using TerritoryRules::RangeOf;

static int KeyOfPackedTile(int32_t point) {
    return MapGridManager::GridPoint2Key(TerritoryRules::PackedX(point), TerritoryRules::PackedY(point));
}

void AllianceTileManager::Init() {
    ReCreateTexture();
    IsOpen = true;
    // Makes the next height count as a change, so that UpdateBoundaryWidget() sends it to the
    // shader again.
    lastCameraHeight = 0;
}

const AllianceBuildingt* AllianceTileManager::GetAllianceBuilding(int key) const {
    const auto found = buildings.find(key);
    // The pointer stays valid while other buildings are added, because an unordered_map doesn't
    // move its elements when it grows. The tiles' `parent` relies on this.
    return found == buildings.end() ? nullptr : &found->second;
}

const AllianceTilet* AllianceTileManager::GetAllianceTile(int key) const {
    return key >= 0 && key < std::ssize(tiles) && tiles[key].parent ? &tiles[key] : nullptr;
}

// ---- Buildings that are placed or removed ----

void AllianceTileManager::AllianceTiles(const Msg::AllianceMapBuildingList& list) {
    if (!IsOpen) return;
    OvrenDebug::Log(fmt::format("begin calc tiles{0}", Clock::RealTime()));
    for (const auto& info : list.buildingInfo)
        for (const auto& building : info->buildings) CreateAllianceTile(info->allianceId, *building);
    // Borders depend on the neighbours' holders, so they are worked out only after all buildings
    // have made their claims.
    CalcAllianceBoundary();
    OvrenDebug::Log(fmt::format("end calc tiles{0}", Clock::RealTime()));
    CreateTexture(false);
}

void AllianceTileManager::UpdateAllianceBuilding(const Msg::AddAllianceMapBuilding& added) {
    // There is no texture before the first full list, so a single building is ignored until then.
    if (!IsOpen || !t2d || !added.build) return;
    CreateAllianceTile(added.allianceId, *added.build);
    if (const auto* building = GetAllianceBuilding(KeyOfPackedTile(added.build->point)))
        RedrawAround(building->PointKey, RangeOf(building->BuildId));
}

void AllianceTileManager::UpdateAllianceBuilding(const Msg::DeleteAllianceMapBuilding& removed) {
    if (!IsOpen || !t2d) return;
    const int key = KeyOfPackedTile(removed.point);
    const AllianceBuildingt* building = GetAllianceBuilding(key);
    if (!building) return;
    // Releases the land that this building has claimed. The range comes from the stored building, because the message
    // about its removal may name another kind.
    const int range = RangeOf(building->BuildId);
    for (const int tile : Square(key, range))
        if (tiles[tile].parent == building) tiles[tile] = {};
    // Uses the stored record once more, so it has to come before the erase below, which ends the
    // life of `building`.
    std::erase(allianceBuildings[building->AllianceId], key);
    buildings.erase(key);
    if (range == 0) return;
    // Released tiles go to the first heir that reaches them, and a later heir takes them over only
    // if it is older. The order of the heirs therefore matters only for equal times.
    for (const AllianceBuildingt* heir : BuildingsAround(key, range)) CreateTiles(*heir);
    RedrawAround(key, range);
}

void AllianceTileManager::Clear() {
    // Has to run first, because it finds the bytes to reset through `boundarys`.
    ClearTexture();
    for (const auto& [key, building] : buildings)
        for (const int tile : Square(key, RangeOf(building.BuildId))) tiles[tile] = {};
    buildings.clear();
    boundarys.clear();
    allianceBuildings.clear();
}

void AllianceTileManager::ReCreateTexture() {
    // The keys belong to the old map size, so the tiles can't be released one by one.
    tiles = {};
    // Clear() would otherwise walk over these buildings and index the tiles that have just been
    // dropped. Without a texture, it also has nothing to repaint.
    buildings.clear();
    t2d = nullptr;
    Clear();
    Material::Globals().Set("_BoundaryTex1", t2d);
    Material::SetKeyword("BOUNARY_ON", false);
}

// ---- Which building holds a tile ----

void AllianceTileManager::CreateAllianceTile(int64_t allianceId, const Msg::AllianceMapBuilding& building) {
    const int key = KeyOfPackedTile(building.point);
    if (key == MapGridManager::InValidGrid) return;
    // If the tile already has a building, the stored record stays, and the claims below use that
    // record.
    const auto stored = buildings.try_emplace(key, AllianceBuildingt{allianceId, building.cid, building.createTS, key});
    AddAllianceBuilding(allianceId, key);
    CreateTiles(stored.first->second);
}

void AllianceTileManager::AddAllianceBuilding(int64_t allianceId, int key) {
    auto& keys = allianceBuildings[allianceId];
    if (std::ranges::find(keys, key) == keys.end()) keys.push_back(key);
}

void AllianceTileManager::CreateTiles(const AllianceBuildingt& building) {
    // The tiles are allocated with the first claim: a map with a side of 1000 needs 1,000,000
    // entries.
    if (const size_t side = MapGridManager::GetMapSize(); tiles.empty()) tiles.resize(side * side);
    for (const int key : Square(building.PointKey, RangeOf(building.BuildId))) {
        AllianceTilet& tile = tiles[key];
        // A free tile is simply taken. A tile held since time 200 passes to a building from time
        // 100, but at equal times the present holder keeps it.
        tile.parent ? tile.TileTimeUpdate(building) : tile.SetParent(building);
    }
}

// Finds buildings that may take over the land of a removed building. Buildings inside that land come first.
std::vector<const AllianceBuildingt*> AllianceTileManager::BuildingsAround(int key, int range) {
    static constexpr int kBeyond = 5;  // tiles beyond the removed land; buildings there may reach into it
    std::vector<const AllianceBuildingt*> found;
    // The second square covers the first again, and the count drops the repeats. For range 4, the
    // reaches are 4 and 9.
    for (const int reach : {range, range + kBeyond})
        for (const int tile : Square(key, reach))
            if (const auto* building = GetAllianceBuilding(tile); building && std::ranges::count(found, building) == 0)
                found.push_back(building);
    return found;
}

std::span<const int> AllianceTileManager::Square(int key, int reach) {
    // Reach 3 gives a side of 7 and 49 keys, fewer at the edge of the map. The result is a view of
    // `keysTmp`, so a loop over it must not call Square() again, even through another method.
    const size_t side = 2 * std::min(reach, MapGridManager::GetMapSize()) + 1;
    keysTmp.resize(side * side);
    if (!MapGridManager::GetRangeByKey(key, static_cast<int>(side / 2), keysTmp)) return {};
    std::erase(keysTmp, MapGridManager::InValidGrid);
    return keysTmp;
}

// ---- Borders of the land ----

int AllianceTileManager::EdgesOf(int key) const {
    const AllianceTilet* tile = GetAllianceTile(key);
    if (!tile) return 0;
    const int side = MapGridManager::GetMapSize(), y = key % side;
    const auto isEdge = [&](int neighbour) { return !tile->IsSameAlliance(GetAllianceTile(neighbour)); };
    // A key is x * side + y. On a map with side 10, the key 20 is (2, 0), and 19 would be (1, 9)
    // on the far side, hence the checks on y. In x no check is needed: a key beyond the map has no
    // tile and counts as an edge. Land that ends to the left and above gives 4 + 1 = 5.
    return (y == 0 || isEdge(key - 1)) * 8 + isEdge(key - side) * 4 + isEdge(key + side) * 2 +
           (y == side - 1 || isEdge(key + 1));
}

void AllianceTileManager::CalcAllianceBoundary() {
    // Where ranges overlap, a tile is handled only in the pass of the building that holds it.
    for (const auto& [anchor, building] : buildings)
        for (const int key : Square(anchor, RangeOf(building.BuildId)))
            if (const int edges = tiles[key].parent == &building ? EdgesOf(key) : 0) boundarys[key] = {edges};
}

void AllianceTileManager::CreateBoundary(std::span<const int> keys) {
    for (const int key : keys) {
        if (const int edges = EdgesOf(key))
            boundarys[key] = {edges};
        else
            boundarys.erase(key);
    }
}

void AllianceTileManager::RedrawAround(int key, int range) {
    if (range == 0) return;
    // One tile more than the range, because the tiles just outside gain or lose a border side when
    // the land next to them changes hands. Neither call below uses Square(), so `keys` stays valid
    // for both.
    const auto keys = Square(key, range + 1);
    CreateBoundary(keys);
    UpdateTexture(keys);
}

// ---- The texture with the borders ----

void AllianceTileManager::CreateTexture(bool bNew) {
    if (!t2d || bNew) {
        t2d = MakeRef<Texture>(MapGridManager::GetMapSize(), MapGridManager::GetMapSize(), Texture::Format::Gray);
        // Each byte is a code, and filtering between neighbouring tiles would mix codes into
        // meaningless values.
        t2d->filter = Texture::Filter::Nearest;
        std::memset(t2d->Edit().data(), kNoEdge, t2d->Edit().size());
    }
    std::map<int64_t, int> relations;
    for (const auto& [id, keys] : allianceBuildings) relations[id] = GetRelationShip(id);
    // Tiles in `boundarys` must have a holder, as `parent` is used here without a check. EdgesOf()
    // ensures this by returning 0 for a free tile.
    for (const auto& [key, edge] : boundarys)
        UpdateColorValue(key, edge.boundaryDir, relations[tiles[key].parent->AllianceId]);
    t2d->Apply();

    std::vector<Vector4> colors;
    for (const Color& color : kBoundaryColors) colors.emplace_back(color.r, color.g, color.b, color.a);
    Material::Globals().Set("_BoundaryTex1", t2d);
    Material::Globals().Set("_BoundaryColor", colors);
}

void AllianceTileManager::ClearTexture() {
    if (!t2d) return;
    for (const auto& [key, edge] : boundarys) UpdateColorValue(key, kNoEdge, 0);
    t2d->Apply();
}

// Updates the texture for these tiles. They have to form a square, from one corner to the opposite one.
void AllianceTileManager::UpdateTexture(std::span<const int> keys) {
    for (const int key : keys) {
        const auto edge = boundarys.find(key);
        edge == boundarys.end() ? UpdateColorValue(key, kNoEdge, 0)
                                : UpdateColorValue(key, edge->second.boundaryDir, RelationAt(key));
    }
    const Msg::WPoint first = MapGridManager::Key2GridPoint(keys.front());
    const Msg::WPoint last = MapGridManager::Key2GridPoint(keys.back());
    // Applies only the changed part: from (4, 6) to (12, 14) it is 9 by 9 tiles. This relies on
    // Square() keeping the order of the keys when it drops those off the map.
    t2d->Apply(first.x, first.y, last.x - first.x + 1, last.y - first.y + 1);
    Material::Globals().Set("_BoundaryRelation", 1);
}

void AllianceTileManager::UpdateColorValue(int key, int boundaryDir, int relation) {
    if (!t2d) return;
    const int side = t2d->Width();
    // Keys count along y first, but the texture's rows run along x, so the two swap: with side 10,
    // key 23 is (2, 3) and goes to byte 32. Sides 5 with relation 3 give 5 + 48 = 53. kNoEdge
    // already fills the byte, so it must come with relation 0.
    t2d->Edit()[key % side * side + key / side] = static_cast<uint8_t>(boundaryDir + 16 * relation);
}

// ---- Colours by the relation to the player's alliance ----

int AllianceTileManager::GetRelationShip(int64_t allianceId) {
    return static_cast<int>(Model<AllianceModel>()->GetAllianceRelationShip(allianceId));
}

int AllianceTileManager::RelationAt(int key) const {
    const AllianceTilet* tile = GetAllianceTile(key);
    return tile ? GetRelationShip(tile->parent->AllianceId) : 0;
}

void AllianceTileManager::UpdateRelation() {
    // Each alliance only writes its bytes; the texture is applied once at the end.
    for (const auto& [id, keys] : allianceBuildings) UpdateRelateion(id, false);
    if (t2d) t2d->Apply();
}

void AllianceTileManager::UpdateRelateion(int64_t allianceId, bool apply) {
    const auto anchors = allianceBuildings.find(allianceId);
    if (anchors == allianceBuildings.end()) return;
    for (const int anchor : anchors->second) {
        const AllianceBuildingt* building = GetAllianceBuilding(anchor);
        if (!building) continue;
        const int relation = GetRelationShip(building->AllianceId);
        for (const int key : Square(anchor, RangeOf(building->BuildId)))
            if (const auto edge = boundarys.find(key); edge != boundarys.end() && tiles[key].parent == building)
                UpdateColorValue(key, edge->second.boundaryDir, relation);
    }
    if (apply && t2d) t2d->Apply();
}

// ---- Drawing on the ground ----

void AllianceTileManager::ShowTile(bool show) { Material::SetKeyword("TILE_OFF", !show && t2d); }

void AllianceTileManager::ShowClientBoundary(ViewLevel viewLevel) {
    Material::SetKeyword("BOUNARY_ON", !WorldMapManager::IsViewLevel1(viewLevel) && IsOpen && t2d);
}

void AllianceTileManager::UpdateBoundaryWidget(int height) {
    static constexpr int kLowest = 220, kBase = 200, kStep = 20;
    // The height is remembered even when it is too low to be sent. Integer division makes steps:
    // 220 to 239 give 1, and 260 gives 3. Below 220 the shader keeps its last value.
    if (std::exchange(lastCameraHeight, height) != height && height >= kLowest)
        Material::Globals().Set("_CameraDisByGL", (height - kBase) / kStep);
}
