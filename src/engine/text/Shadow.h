#pragma once
#include "engine/canvas/Graphic.h"

namespace engine {

// Draws a copy of its object's graphic behind it, in a single colour and moved by an offset.
class Shadow : public MeshModifier {
public:
    void Set(Color color, Vector2 offset);
    void ChangeMesh(UIMesh& mesh) override;

private:
    BOUND(Shadow)
    Color color_{0, 0, 0, 0.6f};
    Vector2 offset_{1, -2};
};

// Adds an outline behind everything that the mesh shows. The original vertices stay at the beginning of the list.
void OutlineMesh(UIMesh& mesh, Color color, float width);

// Draws an outline around the shape of a graphic, for example of a text in front of a picture.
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
