/*
 * Collects changes to a canvas element and rebuilds its mesh on request: setters mark the mesh,
 * and Build has the derived class fill it before the active modifiers on the same object change
 * it, in component order.
 */
#include "engine/canvas/Graphic.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(MeshModifier)
BIND(Graphic, color_, tint_, material_, catchesTouches_, touchMargin_)

void MeshModifier::Changed() {
    if (const auto graphic = GetComponent<Graphic>()) graphic->MeshChanged();
}

void Graphic::SetColor(Color color) {
    if (color_ == color) return;
    color_ = color;
    MeshChanged();
}

UIRect& Graphic::GetRect() const { return *Owner().Rect(); }

// The margin counts on both sides, so its double goes into the size: with a margin of 10, a 100 by
// 40 rectangle catches touches over 120 by 60.
Rect Graphic::TouchArea() const {
    const Rect place = GetRect().LocalRect();
    return {place.x - touchMargin_, place.y - touchMargin_, place.width + 2 * touchMargin_,
            place.height + 2 * touchMargin_};
}

Handle<Canvas> Graphic::GetCanvas() const { return GetRect().GetCanvas(); }

void Graphic::LayoutChanged() {
    MeshChanged();
    if (UIRect* rect = Owner().Rect()) Layout::Mark(*rect);
}

// Clears the old mesh first, because BuildMesh and the modifiers expect only this build's
// triangles.
void Graphic::Build() {
    ++meshVersion_;
    mesh_.Clear();
    Guarded(*this, "building its mesh", [&] {
        BuildMesh(mesh_);
        builtTexture_ = GetTexture();
    });
    for (Component* component : Owner().Components())
        if (component->IsActive() && component->GetClass()->canvasRole == CanvasRole::Modifier)
            Guarded(*component, "changing the mesh", [&] { static_cast<MeshModifier*>(component)->ChangeMesh(mesh_); });
    // Reset only after BuildMesh, which may change settings for a moment and so mark the mesh as changed again.
    meshChanged_ = false;
}

}  // namespace engine
