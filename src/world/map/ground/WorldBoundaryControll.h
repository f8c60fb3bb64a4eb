#pragma once

namespace Msg {
struct WPoint;
}

// Shows where the map ends when the camera comes near: a veil for each direction, which slides along with it.
class WorldBoundaryControll : public Component {
public:
    void UpdateCenterPoint(const Msg::WPoint& point);

    void OnCreate() override;

private:
    BOUND(WorldBoundaryControll)
    void OnMapCenterChange(const Value& tile);
    void SetEffectVisible(int index, bool bVisible);

    // The veil for the left or right edge; the veil for the bottom or top edge.
    std::array<Handle<SceneObject>, 2> effectGO;
};
