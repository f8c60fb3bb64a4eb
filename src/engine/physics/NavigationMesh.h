#pragma once

namespace engine {

// The ground on which agents walk: the tops of all boxes on certain layers, and the field inside `outline`, if one is
// given. Agents walk around everything else on these layers. The ground is computed once, when the scene starts. Use a
// NavigationObstacle for things that come and go later.
class NavigationMesh : public Component {
public:
    std::string layers;            // layers of the ground and what stands on it, separated by spaces: "Terrain Default"
    std::vector<Vector2> outline;  // x and z of the field's corners, in the object's space
    float agentRadius = 0.5f;      // smallest distance from an agent's middle to a wall or to the ground's edge
    float agentHeight = 2;
    float step = 0.4f;    // greatest height of a step that an agent can climb
    float slope = 45;     // greatest slope that an agent can climb, in degrees
    float detail = 0.3f;  // size of the squares in which the ground is measured

    void Bake();

    void OnStart() override { Bake(); }
    void OnDestroy() override;

private:
    BOUND(NavigationMesh)
};

}  // namespace engine
