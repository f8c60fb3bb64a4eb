#pragma once
#include "engine/render/Renderer.h"
#include "engine/text/TextLayout.h"

namespace engine {

// A text in the world, such as the level on a building. The middle of the text is at the object's position.
class TextMesh : public Renderer {
public:
    std::string text;
    float height = 1;  // height of a line, in world units
    Color color;
    // Colour of a line around the letters; transparent means none.
    Color outline{0, 0, 0, 0};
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
