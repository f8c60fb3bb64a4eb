/*
 * Covers the tiles in view with flat meshes and stores the landscape's values in their vertices.
 * In each late frame, patches out of view go to `spare_`, then TakePatch supplies one for each
 * empty place and Shape fills it. A patch is shaped only when it takes a place, so later changes
 * of the land don't show until then.
 */
#include "world/map/ground/WorldGround.h"

#include "engine/render/MeshRenderer.h"
#include "world/map/MapGridManager.h"

BIND(WorldGround, material)

namespace {

constexpr int kPatchTiles = 12, kPatchCells = 12;  // tiles and mesh cells along each side of a patch

// Rounds down, also below zero: tile -1 belongs to patch -1, whereas a division of integers would
// put it into patch 0.
int PatchOf(int tile) { return static_cast<int>(std::floor(static_cast<float>(tile) / kPatchTiles)); }

Ref<Mesh> FlatPatch() {
    const auto mesh = MakeRef<Mesh>();
    constexpr float kCell = MapGridManager::PixelGridW * kPatchTiles / kPatchCells;
    constexpr uint32_t kRow = kPatchCells + 1;
    for (uint32_t row = 0; row < kRow; ++row)
        for (uint32_t column = 0; column < kRow; ++column) {
            mesh->positions.push_back(Vector3(column, 0, row) * kCell);
            if (row == 0 || column == 0) continue;
            // This vertex closes the cell to its lower left. For row 1 and column 1, `last` is 14,
            // and the triangles are 0, 13, 14 and 0, 14, 1.
            const uint32_t last = row * kRow + column;
            mesh->indices.insert(mesh->indices.end(),
                                 {last - kRow - 1, last - 1, last, last - kRow - 1, last, last - kRow});
        }
    return mesh;
}

}  // namespace

void WorldGround::OnLateFrame() {
    const MapRules::Square tiles = Landscape::TilesInView();
    const MapRules::Square view{PatchOf(tiles.left), PatchOf(tiles.bottom), PatchOf(tiles.right), PatchOf(tiles.top)};
    // Runs before new places are filled, so that patches which have just left can be used again in
    // the same frame.
    std::erase_if(patches_, [&](const auto& patch) {
        if (view.Holds(patch.first.first, patch.first.second)) return false;
        patch.second->SetEnabled(false);
        spare_.push_back(patch.second);
        return true;
    });
    for (int x = view.left; x <= view.right; ++x)
        for (int y = view.bottom; y <= view.top; ++y)
            if (auto& patch = patches_[{x, y}]; !patch) Shape(*(patch = TakePatch()), {x, y});
}

Handle<MeshRenderer> WorldGround::TakePatch() {
    if (!spare_.empty()) {
        const auto patch = spare_.back();
        spare_.pop_back();
        patch->SetEnabled(true);
        return patch;
    }
    const auto patch = SceneObject::Create("Patch", &Owner())->AddComponent<MeshRenderer>();
    // Each patch needs a mesh of its own, because Shape writes the values of its place into it.
    patch->SetMesh(FlatPatch());
    patch->SetMaterial(material);
    patch->castsShadow = false;
    return patch;
}

void WorldGround::Shape(MeshRenderer& patch, Place place) {
    const int x = place.first * kPatchTiles, y = place.second * kPatchTiles;
    constexpr float kTile = MapGridManager::PixelGridW;
    patch.Owner().SetPosition(MapGridManager::Grid2Point(x, y) - Vector3(kTile, 0, kTile) / 2.f);

    const Landscape land;
    Mesh& mesh = *patch.GetMesh();
    mesh.colors.clear();
    mesh.uv.clear();
    mesh.uv1.clear();
    mesh.normals.clear();
    // Fits values from -0.25 to 0.25 into a colour's range from 0 to 1, with 0 at 0.5; anything
    // beyond is cut off.
    const auto packed = [](float value) { return std::clamp(0.5f + value * 2, 0.f, 1.f); };
    for (const Vector3 corner : mesh.positions) {
        // Neighbours read the same spot along their common border, so they match there: column 12
        // of patch 0 and column 0 of patch 1 are both at x = 12.
        const Landscape::Spot spot = land.At(Vector2(x, y) + Vector2(corner.x, corner.z) / kTile);
        mesh.colors.push_back({packed(spot.warmth), packed(spot.dryness), packed(spot.woods), spot.light / 2});
        mesh.uv1.emplace_back(spot.besideRiver, spot.besidePath);
        mesh.normals.emplace_back(spot.height, spot.heightBehind, spot.heightSunward);
        mesh.uv.emplace_back(spot.aboveWater, spot.inBlackLand);
    }
    mesh.Apply();
}
