#pragma once
#include "world/map/ground/Landscape.h"

namespace engine {
class MeshRenderer;
}  // namespace engine

// The ground of the world map. It consists of square patches. Patches that leave the view are reused for new places.
class WorldGround : public Component {
public:
    void OnLateFrame() override;

private:
    BOUND(WorldGround)
    using Place = std::pair<int, int>;  // column and row, counted in patches

    Handle<MeshRenderer> TakePatch();
    static void Shape(MeshRenderer& patch, Place place);

    Ref<Material> material;
    std::map<Place, Handle<MeshRenderer>> patches_;
    std::vector<Handle<MeshRenderer>> spare_;
};
