/*
 * Draws the borders of alliance land and the squares that preview new land, one object per tile,
 * with map effects that go back to MapEffectManager when they are no longer shown. `boundary` has
 * one bit per side, and CreateBoundary and ReturnLine make boundaryGo follow it. Lines hidden for
 * a preview are noted in editorBoundary, from which CancleRemoveBoundary restores them. gridKey
 * must be set before ShowBoundary or ShowBlock, because both compute the position from it.
 */
#include "alliance/territory/map/AllianceBoundary.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/territory/map/BoundaryColors.h"
#include "content/AssetManager.h"
#include "engine/render/Renderer.h"
#include "net/ModelManager.h"
#include "world/map/MapGridManager.h"
#include "world/map/WorldMapManager.h"
#include "world/map/effects/EffectControl.h"
#include "world/map/effects/MapEffectManager.h"
#include "world/map/ground/WorldMapLayer.h"

static constexpr int kSidesOfATile = 4;

static Handle<SceneObject> LayOnMap(const std::string& name, std::string_view folder) {
    const auto world = WorldMapManager::Instance();
    // Without a world map the result is null. Callers then leave their handle empty, so a later
    // call can try again.
    return world ? MapEffectManager::Instance()->LoadUnder(&world->WorldLayer->Owner(), name, folder) : nullptr;
}

// ---- Border lines ----

void AllianceBoundary::ShowBoundary() {
    desPos = MapGridManager::Grid2PointByKey(gridKey);
    for (int bit = 0; bit < kSidesOfATile; ++bit)
        if (IsBoundary(bit)) CreateBoundary(bit);
}

void AllianceBoundary::UpdateBoundary(int bits, int64_t alliance) {
    // Recolours the lines that already exist; lines added below get their colour in
    // CreateBoundary.
    if (std::exchange(allianceId, alliance) != alliance) UpdateAllColor();
    if (std::exchange(boundary, bits) == bits) return;
    // Going from bits 5 to 6 returns side 0, creates side 1 and leaves side 2 alone, since
    // CreateBoundary skips a side that has its line.
    for (int bit = 0; bit < kSidesOfATile; ++bit) IsBoundary(bit) ? CreateBoundary(bit) : ReturnLine(bit);
}

void AllianceBoundary::CreateBoundary(int bit) {
    if (boundaryGo[bit]) return;
    const auto line = LayOnMap("grid_boundary", AssetManager::Art_NormalEffect_Path);
    if (!line) return;
    line->SetPosition(desPos);
    line->SetLocalAngles({0, dirctions[bit], 0});
    boundaryGo[bit] = line->GetComponent<EffectControl>();
    UpdateColor(*boundaryGo[bit]);
}

void AllianceBoundary::ReturnLine(int bit) {
    if (const auto line = std::exchange(boundaryGo[bit], nullptr))
        MapEffectManager::Instance()->UnLoadMapGameObject(&line->Owner());
}

void AllianceBoundary::RemoveBoundary(int bit) {
    ReturnLine(bit);
    // Only the line goes; the bit in `boundary` stays, so the side can be restored after the
    // preview.
    editorBoundary |= 1 << bit;
}

void AllianceBoundary::CancleRemoveBoundary() {
    // IsBoundary is tested again because UpdateBoundary may have dropped the side during the
    // preview.
    for (int bit = 0; bit < kSidesOfATile; ++bit)
        if ((editorBoundary >> bit & 1) != 0 && IsBoundary(bit)) CreateBoundary(bit);
    editorBoundary = 0;
}

void AllianceBoundary::UpdateColor(EffectControl& effect) const {
    using enum AllianceRelationType::Id;
    if (self || allianceId == kPreview) return effect.ChangeColor(kBoundaryColors[static_cast<int>(Own)]);
    const AllianceRelationType::Id relation = Model<AllianceModel>()->GetAllianceRelationShip(allianceId);
    // The relation is the index into the colours. A value outside this range leaves the line's
    // colour unchanged.
    if (relation >= NeutralCoord && relation < Own) effect.ChangeColor(kBoundaryColors[static_cast<int>(relation)]);
}

void AllianceBoundary::UpdateAllColor() {
    for (const auto& line : boundaryGo)
        if (line) UpdateColor(*line);
}

void AllianceBoundary::Clear() {
    // No mask of four sides equals -1, so the next UpdateBoundary with a value from 0 to 15 counts
    // as a change.
    gridKey = boundary = -1;
    editorBoundary = 0;
    for (int bit = 0; bit < kSidesOfATile; ++bit) ReturnLine(bit);
}

// ---- Coloured squares that preview new land ----

void AllianceBlock::ShowBlock() {
    // Also removes a square left from an earlier tile.
    if (gridKey == MapGridManager::InValidGrid) return Clear();
    desPos = MapGridManager::Grid2PointByKey(gridKey);
    CreateBlock();
}

void AllianceBlock::CreateBlock() {
    static constexpr Color kForeignTint{1, 1, 1, 125 / 255.f},
        kOwnTint{27 / 255.f, 86 / 255.f, 13 / 255.f, 125 / 255.f};
    // An existing square is reused, so a new tile or state changes only its position and tint.
    if (!block) {
        block = LayOnMap("Grid_Plain", AssetManager::Art_ModelEffect_Path);
        if (!block) return;
        block->SetLocalScale({10, 0, 10});
        render = block->GetComponentInChildren<Renderer>();
    }
    block->SetPosition(desPos);
    // kFree shares the tint of own land; only kForeign differs.
    if (render) render->overrides.Set("_TintColor", state == kForeign ? kForeignTint : kOwnTint);
}

void AllianceBlock::Clear() {
    MapEffectManager::Instance()->UnLoadMapGameObject(std::exchange(block, nullptr));
    render = nullptr;
}
