#pragma once
#include "world/map/ground/Landscape.h"

namespace engine {
class Material;
class MeshRenderer;
}  // namespace engine

// The ground of the world map. Only the patches in view exist; one that is left behind becomes the next one ahead.
class WorldGround : public Component {
public:
    void OnLateFrame() override;

private:
    BOUND(WorldGround)
    using Place = std::pair<int, int>;  // counted in patches

    Handle<MeshRenderer> TakePatch();
    static void Shape(MeshRenderer& patch, Place place);

    Ref<Material> material;
    std::map<Place, Handle<MeshRenderer>> patches_;
    std::vector<Handle<MeshRenderer>> spare_;
};
