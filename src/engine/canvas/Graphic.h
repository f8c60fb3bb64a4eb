#pragma once
#include "engine/canvas/Layout.h"
#include "engine/canvas/UIMesh.h"
#include "engine/render/Material.h"

namespace engine {

class Canvas;

// Base of effects, such as a shadow or a gradient, that change the finished mesh of the graphic on the same object.
class MeshModifier : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Modifier;

    virtual void ChangeMesh(UIMesh& mesh) = 0;

protected:
    void Changed();  // to be called when the modifier's settings have changed; the mesh is then rebuilt

private:
    BOUND(MeshModifier)
};

// Base of everything that a canvas draws. A derived class builds its mesh on request, and calls MeshChanged or
// LayoutChanged after a change. A new size or pivot of the rectangle rebuilds the mesh by itself.
class Graphic : public Component, public SizeAdvisor {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Graphic;

    Color GetColor() const { return color_; }
    void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
    // A colour that is multiplied onto the finished mesh, so that changing it doesn't rebuild the mesh.
    Color Tint() const { return tint_; }
    void SetTint(Color tint) { tint_ = tint; }
    Ref<Material> GetMaterial() const { return material_; }  // null means the default material
    void SetMaterial(Ref<Material> material) { material_ = std::move(material); }
    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }
    // Touches up to this far outside the rectangle also hit the graphic, because small buttons are hard to hit.
    float TouchMargin() const { return touchMargin_; }
    void SetTouchMargin(float margin) { touchMargin_ = margin; }
    Rect TouchArea() const;  // the area that catches touches, in the space of the graphic's rectangle

    UIRect& GetRect() const;  // rectangle of its object
    Handle<Canvas> GetCanvas() const;

    // The texture of the mesh; null means plain white. Read each time after the mesh has been built.
    virtual Ref<Texture> GetTexture() const { return nullptr; }
    // Adds the graphic's triangles to an empty mesh, in the space of its rectangle.
    virtual void BuildMesh(UIMesh& mesh) = 0;
    // Returns whether the mesh is built for the exact size of the screen's pixels, as texts are. The canvas then aligns
    // it to whole pixels, and has it rebuilt when the canvas's scale changes.
    virtual bool IsMadeForPixels() const { return false; }
    // Returns whether a touch at this point of the screen hits the graphic. Called only for points inside its touch
    // area.
    virtual bool IsHit(Vector2 /*screenPoint*/) const { return true; }

    virtual void MeshChanged() { meshChanged_ = true; }  // has the mesh rebuilt before the next drawing
    // Has the mesh rebuilt and the layout around it updated, because the preferred size may have changed.
    virtual void LayoutChanged();

    // The mesh as last built, including the changes by modifiers.
    const UIMesh& BuiltMesh() const { return mesh_; }

protected:
    Color color_;
    Ref<Material> material_;
    bool catchesTouches_ = true;
    float touchMargin_ = 0;

private:
    BOUND(Graphic)
    friend class CanvasPicture;
    void Build();

    bool meshChanged_ = true;
    uint32_t meshVersion_ = 0;
    Color tint_;
    UIMesh mesh_;
    Ref<Texture> builtTexture_;
};

}  // namespace engine
