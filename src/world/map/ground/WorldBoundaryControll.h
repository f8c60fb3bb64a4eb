#pragma once

// Shows a row of lights along the edge of the world map when the camera comes near. The row follows the camera.
class WorldBoundaryControll : public Component {
public:
    void UpdateCenterPoint(const Msg::WPoint& point);

    void OnCreate() override;

private:
    BOUND(WorldBoundaryControll)
    void OnMapCenterChange(const Value& tile);
    void SetEffectVisible(int index, bool bVisible);

    // Index 0: the row for the left or right edge. Index 1: the row for the bottom or top edge.
    std::array<Handle<SceneObject>, 2> effectGO;
};
