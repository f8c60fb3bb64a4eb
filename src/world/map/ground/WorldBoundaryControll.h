#pragma once

// Shows a veil along the edge of the world map when the camera comes near. The veil follows the camera.
class WorldBoundaryControll : public Component {
public:
    void UpdateCenterPoint(const Msg::WPoint& point);

    void OnCreate() override;

private:
    BOUND(WorldBoundaryControll)
    void OnMapCenterChange(const Value& tile);
    void SetEffectVisible(int index, bool bVisible);

    // Index 0: the veil for the left or right edge. Index 1: the veil for the bottom or top edge.
    std::array<Handle<SceneObject>, 2> effectGO;
};
