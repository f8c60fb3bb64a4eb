/*
 * Stamps the child models over the plain and merges the copies into one mesh for each tile, so
 * that many copies need few renderers. OnStart draws a middle for each group, tries places around
 * it and asks PlainMap whether they are free. A copy is made by moving the sample itself and
 * appending its meshes in world coordinates. In the end the samples are destroyed and only the
 * tiles stay.
 */
#include "city/scene/plain/PlainGrowth.h"

#include "city/scene/plain/PlainMap.h"
#include "engine/render/MeshRenderer.h"

BIND(PlainGrowth, groups, each, spread, distance, center, area, sizes, seed)

namespace {

constexpr float kTile = 22;  // side of a square tile of the plain; the copies in a tile form a single mesh

void Append(Mesh& all, const MeshRenderer& part) {
    const Mesh& one = *part.GetMesh();
    const Matrix place = part.Owner().ToWorld();
    // Must be read before positions are added: if the mesh already holds 100 vertices, index 3 of
    // the new part becomes 103.
    const Quaternion turn = part.Owner().Rotation();
    const auto first = static_cast<uint32_t>(all.positions.size());
    for (const Vector3& position : one.positions) all.positions.emplace_back(place * Vector4(position, 1));
    // Turning is enough for the normals, because OnStart scales a sample equally along all axes.
    for (const Vector3& normal : one.normals) all.normals.push_back(turn * normal);
    for (const uint32_t index : one.indices) all.indices.push_back(first + index);
    const auto add = [](auto& to, const auto& from) { to.insert(to.end(), from.begin(), from.end()); };
    for (const Color& color : one.colors) all.colors.push_back(color * part.color);
    add(all.uv, one.uv);
    add(all.glow, one.glow);
    add(all.patterns, one.patterns);
}

}  // namespace

void PlainGrowth::OnStart() {
    random_.seed(static_cast<uint32_t>(seed));
    const auto map = SceneObject::FindComponent<PlainMap>();
    // This is a copy of the list, as the tiles created below become children too.
    const std::vector<SceneObject*> samples(Owner().Children().begin(), Owner().Children().end());
    if (!map || samples.empty()) return;

    std::map<std::pair<int, int>, Ref<Mesh>> tiles;
    for (int group = 0; group < groups; ++group) {
        const Vector2 middle = ChooseMiddle();
        for (int i = 0; i < each; ++i) {
            const Vector2 at = middle + Vector2(Chance(-1, 1), Chance(-1, 1)) * spread;
            SceneObject& sample = *samples[random_() % samples.size()];
            const float size = Chance(sizes.x, sizes.y), angle = Chance(0, 360);
            // The random numbers of this copy are already drawn, so leaving it out doesn't shift
            // the copies after it. It isn't replaced, so a group can have fewer than `each`
            // copies.
            if (!map->IsFree(at, distance * size)) continue;
            Ref<Mesh>& tile = tiles[{static_cast<int>(std::floor(at.x / kTile)), static_cast<int>(at.y / kTile)}];
            if (!tile) tile = MakeRef<Mesh>();
            sample.SetLocalPosition({at.x, 0, at.y});
            sample.SetLocalAngles({0, angle, 0});
            sample.SetLocalScale(Vector3(size));
            for (const auto& part : sample.GetComponentsInChildren<MeshRenderer>()) Append(*tile, *part);
        }
    }
    // Shadow and materials must be read before the samples are destroyed.
    const auto first = samples.front()->GetComponentInChildren<MeshRenderer>();
    const bool castsShadow = first->castsShadow;
    const auto materials = first->Materials();
    for (SceneObject* sample : samples) sample->Destroy();
    for (const auto& [place, mesh] : tiles) {
        mesh->Apply();
        const auto tile = SceneObject::Create("Tile", &Owner())->AddComponent<MeshRenderer>();
        tile->SetMesh(mesh);
        tile->SetMaterials(materials);
        tile->castsShadow = castsShadow;
    }
}

// With the default values, x lies between -55 and 55, and y between -40 and 50.
Vector2 PlainGrowth::ChooseMiddle() { return center + Vector2(Chance(-0.5f, 0.5f), Chance(-0.5f, 0.5f)) * area; }
