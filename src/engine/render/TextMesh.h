#pragma once
#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text in the world, such as the level on a building. It stands upright on its object, around its middle.
class TextMesh : public Renderer {
public:
    std::string text;
    float height = 1;  // height of a line, in units
    Color color;
    Color outline{0, 0, 0, 0};  // drawn around the letters, for texts in front of the ground
    FontStyle fontStyle = FontStyle::Bold;
    bool facesCamera = false;

    Mesh::Box Bounds() const override;
    void Draw(DrawList& list, const View& view) override;

private:
    BOUND(TextMesh)
    TextLayout& Layout() const;

    mutable TextLayout layout_;
};

}  // namespace engine
