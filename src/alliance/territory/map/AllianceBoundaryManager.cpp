/*
 * Turns the server's territory records into border pieces on the map, one for each tile that has
 * border sides. A record passes through Apply(), which notes who owns the tile and then shows,
 * updates or removes its piece; removed pieces return to a pool that Show() takes from. The
 * preview uses the same pool and the two ownership sets: it outlines the free tiles around the
 * building being placed and takes away own borders that would end up inside. Those borders are
 * remembered, so that a later refresh or the end of editing can restore them.
 */
#include "alliance/territory/map/AllianceBoundaryManager.h"

#include "alliance/members/AllianceModel.h"
#include "gds/LeagueBuilding.h"
#include "net/ModelManager.h"
#include "rules/TerritoryRules.h"
#include "world/map/MapGridManager.h"
#include "world/map/camera/WorldCameraController.h"
#include "world/map/effects/MapEffectManager.h"

void AllianceBoundaryManager::Init() {
    Clear();
    ClearEditor();
    otherBoundary.clear();
    selfBoundary.clear();
}

Ref<AllianceBoundary> AllianceBoundaryManager::GetBoundary(int key) const {
    const auto found = boundaryDic.find(key);
    return found == boundaryDic.end() ? nullptr : found->second;
}

// ---- Updates from the server ----

void AllianceBoundaryManager::CreateBoundary(const Ref<Msg::S2CWorldGet>&, const Ref<Msg::S2CWorldGet>& curWorldGet) {
    selfBoundary.clear();
    otherBoundary.clear();
    for (const auto& record : curWorldGet->territory)
        if (const auto tile = Apply(*record)) tile->IsWorldGet = true;
    // Apply() has marked the tiles of the new list. A tile without the mark is no longer in view
    // or has no border, so its piece goes back to the pool. The exchange also resets the mark for
    // the next list.
    std::erase_if(boundaryDic, [this](const auto& shown) {
        if (std::exchange(shown.second->IsWorldGet, false)) return false;
        PushBoundary(shown.second);
        return true;
    });
    UpdateAllianceBoundary(true);
    MapEffectManager::Instance()->UpdateMoveEnable();
}

void AllianceBoundaryManager::UpdateAllianceTerritory(const Msg::UpdateAllianceTerritory& changed) {
    for (const auto& record : changed.territory) Apply(*record);
}

void AllianceBoundaryManager::DeleteAllianceTerritory(const Msg::DelAllianceTerritory& lost) {
    for (const auto& point : lost.point) RemoveBoundary(MapGridManager::GridPoint2Key(point));
}

// Ownership is noted before the border sides are looked at, because a tile in the middle of the
// land has no sides (0) but still belongs to its alliance. Returns nothing for such a tile and for
// a negative key.
Ref<AllianceBoundary> AllianceBoundaryManager::Apply(const Msg::AllianceTerritory& record) {
    const int key = MapGridManager::GridPoint2Key(record.point);
    if (key < 0) return nullptr;
    const bool isOwn = Model<AllianceModel>()->IsMyAlliance(record.allianceId);
    (isOwn ? selfBoundary : otherBoundary).insert(key);
    if (record.boundary == 0) {
        RemoveBoundary(key);
        return nullptr;
    }
    // The lookup adds an empty entry for a new key, which Show() then fills. Show() doesn't touch
    // this map, so the reference stays valid.
    auto& tile = boundaryDic[key];
    if (!tile) return tile = Show(key, record.boundary, record.allianceId);
    tile->self = isOwn;
    tile->UpdateBoundary(record.boundary, record.allianceId);
    return tile;
}

void AllianceBoundaryManager::UpdateRelation() {
    for (const auto& [key, tile] : boundaryDic) {
        tile->self = Model<AllianceModel>()->IsMyAlliance(tile->allianceId);
        tile->UpdateAllColor();
    }
}

// ---- The pool of AllianceBoundary objects ----

Ref<AllianceBoundary> AllianceBoundaryManager::Show(int key, int bits, int64_t allianceId) {
    if (cacheBoundaryList.empty()) cacheBoundaryList.push_back(MakeRef<AllianceBoundary>());
    // The fields have to be set before ShowBoundary(), which takes no arguments. The caller must
    // store the returned piece in a map, or it can't be recycled later.
    const auto tile = cacheBoundaryList.front();
    cacheBoundaryList.pop_front();
    tile->gridKey = key;
    tile->boundary = bits;
    tile->allianceId = allianceId;
    tile->self = Model<AllianceModel>()->IsMyAlliance(allianceId);
    tile->ShowBoundary();
    return tile;
}

void AllianceBoundaryManager::PushBoundary(const Ref<AllianceBoundary>& tile) {
    tile->Clear();
    cacheBoundaryList.push_back(tile);
}

void AllianceBoundaryManager::RemoveBoundary(int key) {
    if (const auto shown = boundaryDic.extract(key)) PushBoundary(shown.mapped());
}

void AllianceBoundaryManager::Clear() {
    // The map is swapped for an empty one first, so no entry refers to a piece that is already in
    // the pool. The ownership sets stay as they are.
    for (const auto& [key, tile] : std::exchange(boundaryDic, {})) PushBoundary(tile);
}

// ---- The preview of new land ----

void AllianceBoundaryManager::CreateBlocks(int count) { editorBlocks.resize(editorBlocks.size() + count); }

void AllianceBoundaryManager::UpdateAllianceBoundary(bool byServer) {
    const auto camera = WorldCameraController::Instance();
    const int type = MapEffectManager::Instance()->EditorHelp.TypeId;
    const bool bringsLand = type == TerritoryRules::kHeadquarters || type == TerritoryRules::kBeacon;
    if (!camera || !camera->IsEditorMode || !bringsLand) return;
    // The old preview has to go first, so that the new outline starts from the borders as they
    // were.
    RemoveEditorBoundarys(byServer);
    const auto corner = MapEffectManager::Instance()->GetEditorSetPoint();
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(type);
    if (!corner || !row) return;

    // The square is centred on the building and begins at the corner with the highest x and lowest
    // y. With width 3, range 4 and the set point (10, 20), the centre is (11, 21), the start (15,
    // 17) and the side 9.
    const int half = row->GetWidth() / 2, range = row->GetRange();
    const auto square =
        MapGridManager::GridPoint2Keys(corner->x + half + range, corner->y + half - range, 2 * range + 1, true);
    for (const int key : square)
        if (key != MapGridManager::InValidGrid && !OtherAllianceBlock(key) && !SelfAllianceBlock(key))
            OutlineNewTile(key, square);
    UpdateAllianceBlock(square);
}

void AllianceBoundaryManager::OutlineNewTile(int key, const std::vector<int>& square) {
    const Msg::WPoint tile = MapGridManager::Key2GridPoint(key);
    int bits = 0;
    // Opposite sides must be neighbours in kSides (0 and 1, 2 and 3), because `bit ^ 1` names the
    // side of the neighbour that faces this tile. Own land is checked before the square's limits,
    // so the new land also joins own tiles just outside it. A new tile with border sides 0 and 3
    // gets the bits 1 + 8 = 9.
    for (int bit = 0; const auto [dx, dy] : TerritoryRules::kSides) {
        const int neighbour = MapGridManager::GridPoint2Key(tile.x + dx, tile.y + dy);
        const bool isInside = neighbour != MapGridManager::InValidGrid && std::ranges::count(square, neighbour) > 0;
        if (SelfAllianceBlock(neighbour))
            EditorRemove(neighbour, bit ^ 1);
        else if (OtherAllianceBlock(neighbour) || !isInside)
            bits |= 1 << bit;
        ++bit;
    }
    if (bits != 0) editorBoundaryDic[key] = Show(key, bits, AllianceBoundary::kPreview);
}

void AllianceBoundaryManager::EditorRemove(int key, int bit) {
    const auto tile = GetBoundary(key);
    if (!tile) return;
    tile->RemoveBoundary(bit);
    // Several new tiles can touch the same own tile; the key keeps it in the map once, however
    // many of its sides are hidden.
    editorRemoveBoundaryDic[key] = tile;
}

void AllianceBoundaryManager::UpdateAllianceBlock(const std::vector<int>& keys) {
    // Plates come from CreateBlocks(). If there are fewer plates than tiles, the remaining tiles
    // get none; surplus plates are left unchanged.
    for (size_t i = 0; i < std::min(keys.size(), editorBlocks.size()); ++i) {
        AllianceBlock& plate = editorBlocks[i];
        plate.gridKey = keys[i];
        plate.state = OtherAllianceBlock(keys[i])  ? AllianceBlock::kForeign
                      : SelfAllianceBlock(keys[i]) ? AllianceBlock::kOwn
                                                   : AllianceBlock::kFree;
        plate.ShowBlock();
    }
}

void AllianceBoundaryManager::RemoveEditorBoundarys(bool bServer) {
    for (const auto& [key, tile] : std::exchange(editorBoundaryDic, {})) PushBoundary(tile);
    for (const auto& [key, tile] : std::exchange(editorRemoveBoundaryDic, {}))
        if (!bServer) tile->CancleRemoveBoundary();
}

void AllianceBoundaryManager::ClearEditor() {
    for (AllianceBlock& plate : std::exchange(editorBlocks, {})) plate.Clear();
    RemoveEditorBoundarys(false);
}
