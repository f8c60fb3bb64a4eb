#pragma once
#include <string>
#include <vector>

#include "engine/Component.h"

namespace engine {

// The ground of a scene on which agents walk: the tops of all bodies on some layers, and an outlined field if
// one is given. Whatever stands on it and belongs to these layers is walked around. It is baked once, when the
// scene starts; what comes and goes later is a NavigationObstacle.
class NavigationMesh : public Component {
public:
    std::string layers;            // "Terrain Default"
    std::vector<Vector2> outline;  // x and z of the field's corners, in the object's space
    float agentRadius = 0.5f;      // how near to walls and holes an agent's middle may come
    float agentHeight = 2;
    float step = 0.4f;    // how high an agent can step
    float slope = 45;     // in degrees
    float detail = 0.3f;  // the size of the squares that it is measured in

    void Bake();

    void OnStart() override { Bake(); }
    void OnDestroy() override;

private:
    BOUND(NavigationMesh)
};

}  // namespace engine
