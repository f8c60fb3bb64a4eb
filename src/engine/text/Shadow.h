#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// Draws the graphic of its object once more, in one colour and below it.
class Shadow : public MeshModifier {
public:
    void Set(Color color, Vector2 offset);
    void ChangeMesh(UIMesh& mesh) override;

private:
    BOUND(Shadow)
    Color color_{0, 0, 0, 0.6f};
    Vector2 offset_{1, -2};
};

// Draws a line around all that the mesh shows, and below it. The vertices that it has stay the first ones.
void OutlineMesh(UIMesh& mesh, Color color, float width);

// Draws a line around the shape of a graphic, such as a text over a busy picture.
class Outline : public MeshModifier {
public:
    void Set(Color color, float width);
    void ChangeMesh(UIMesh& mesh) override;

private:
    BOUND(Outline)
    Color color_{0, 0, 0, 0.8f};
    float width_ = 1.5f;
};

}  // namespace engine
