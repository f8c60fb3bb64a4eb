#pragma once

namespace engine {

// Cuts an upright round hole into the walkable ground while it is active, so that agents walk around it.
class NavigationObstacle : public Component {
public:
    float radius = 0.5f, height = 2;
    Vector3 center{0};           // middle of the obstacle, in the object's space
    float moveThreshold = 0.1f;  // distance that the obstacle has to move before the hole follows

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(NavigationObstacle)
    friend class Navigation;

    int hole_ = 0;  // id of the hole; 0 means none
    Vector3 cutAt_{0};
};

}  // namespace engine
