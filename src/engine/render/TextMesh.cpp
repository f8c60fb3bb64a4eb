/*
 * Draws text in the world as textured quads. The text is laid out around its middle at a fixed
 * font size, and Draw then outlines the quads and scales and turns them into place. Bounds and
 * Draw both refresh the layout through Layout.
 */
#include "engine/render/TextMesh.h"

#include <glm/geometric.hpp>

#include "engine/render/DrawList.h"
#include "engine/text/Shadow.h"

namespace engine {

BIND(TextMesh, text, height, color, outline, fontStyle, facesCamera)

namespace {
constexpr int kPixels = 48;  // font size in which the text is laid out; the result is then scaled to `height`
constexpr float kOutlineWidth = 4;
}  // namespace

// Passes on the current fields at each call, so a changed text or colour needs no notice.
TextLayout& TextMesh::Layout() const {
    TextSettings settings;
    settings.fontSize = kPixels;
    settings.fontStyle = fontStyle;
    settings.color = color;
    settings.alignment = Alignment::MiddleCenter;
    layout_.Set(text, settings);
    return layout_;
}

Mesh::Box TextMesh::Bounds() const {
    // Half the diagonal is enough because the text is centred: 80 by 60 pixels at a height of 0.48
    // reach 50 * 0.48 / 48 = 0.5.
    const float reach = glm::length(Layout().SizeWithin(0)) / 2 * height / kPixels;  // large enough for every rotation
    return ToWorld(Owner(), {Vector3(-reach), Vector3(reach)});
}

void TextMesh::Draw(DrawList& list, const View& view) {
    const std::vector<UIVertex>& quads = Layout().Quads();
    if (quads.empty()) return;
    const Vector3 middle = Owner().Position(), scale = Owner().WorldScale();
    const float size = height / kPixels;
    const Vector3 right = (facesCamera ? view.right * scale.x : Vector3(Owner().ToWorld()[0])) * size;
    const Vector3 up = (facesCamera ? view.up * scale.y : Vector3(Owner().ToWorld()[1])) * size;
    // `layout_` can be read directly, as Layout has just updated it above.
    UIMesh& mesh = list.AddShape(*this, layout_.GetTexture(), GetMaterial(), middle);
    for (size_t i = 0; i + 3 < quads.size(); i += 4)
        if (quads[i].position != quads[i + 2].position)
            mesh.AddQuad(quads[i], quads[i + 1], quads[i + 2], quads[i + 3]);
    // Must come before the loop below: the outline's width is in pixels of the layout, and so are
    // the positions until then.
    if (outline.a > 0) OutlineMesh(mesh, outline, kOutlineWidth);
    for (UIVertex& vertex : mesh.vertices)
        vertex.position = middle - view.position + right * vertex.position.x + up * vertex.position.y;
}

}  // namespace engine
