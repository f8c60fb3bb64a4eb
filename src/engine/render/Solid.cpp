/*
 * Builds one mesh from a list of solids and keeps it under a key made of all their values, so that
 * equal lists share it. Melted solids are joined into one body first, the others are added one by
 * one, and the hollows are darkened once all points exist.
 */
#include "engine/render/Solid.h"

#include "engine/render/Hollows.h"
#include "engine/render/Melting.h"
#include "engine/render/MeshBuilder.h"

namespace engine {

BIND(Solid, shape, position, angles, size, color, bevel, taper, sides, glow, pattern, melt, carves)

namespace {

constexpr size_t kMaxKeptMeshes = 512;

// Every field that affects the mesh must be added here, or different lists would share a mesh. The
// zero byte ends the shape's name, whose length varies.
std::string Description(std::span<const Solid> solids) {
    std::string text;
    const auto add = [&text](const auto& value) { text.append(reinterpret_cast<const char*>(&value), sizeof(value)); };
    for (const Solid& solid : solids) {
        text += solid.shape;
        text += '\0';
        add(solid.position), add(solid.angles), add(solid.size), add(solid.color);
        add(solid.bevel), add(solid.taper), add(solid.sides), add(solid.glow), add(solid.pattern), add(solid.melt),
            add(solid.carves);
    }
    return text;
}

}  // namespace

bool Solid::IsShape(std::string_view name) { return MeshBuilder::Shapes().contains(name); }

Ref<Mesh> BuildMesh(std::span<const Solid> solids) {
    static std::unordered_map<std::string, Ref<Mesh>> built;
    const std::string description = Description(solids);
    if (const auto found = built.find(description); found != built.end()) return found->second;
    // Drops meshes that nobody else holds. Those in use stay, so the map can grow beyond the
    // limit.
    if (built.size() >= kMaxKeptMeshes)
        std::erase_if(built, [](const auto& entry) { return entry.second.IsOnlyOwner(); });

    // The melted solids come first, as one body.
    std::vector<Solid> ordered(solids.begin(), solids.end());
    // The order within both groups must stay, because a carving solid only affects melted ones
    // before it. Melts of 0, 0.2, 0, 0.1 become 0.2, 0.1, 0, 0, with `melted` 2.
    const auto firstHard = std::ranges::stable_partition(ordered, [](const Solid& solid) { return solid.melt > 0; });
    const auto melted = static_cast<size_t>(firstHard.begin() - ordered.begin());
    const auto mesh = MakeRef<Mesh>();
    if (melted > 0) AddMelted(*mesh, std::span(ordered).first(melted));
    // Melted solids share one end: two with 500 points together, then a solid with 24, give 500,
    // 500, 524.
    std::vector<size_t> ends(melted, mesh->positions.size());  // for each solid, the index after its last point
    MeshBuilder builder(*mesh);
    for (const Solid& solid : std::span(ordered).subspan(melted)) {
        builder.Add(solid);
        ends.push_back(mesh->positions.size());
    }
    DarkenHollows(*mesh, ordered, ends, melted);
    mesh->Apply();
    return built[description] = mesh;
}

}  // namespace engine
