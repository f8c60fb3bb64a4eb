#pragma once
#include "engine/canvas/Layout.h"
#include "engine/canvas/UIMesh.h"
#include "engine/render/Material.h"

namespace engine {

class Canvas;
class UIRect;

// Changes the finished mesh of the graphic on the same object, such as a shadow or a gradient.
class MeshModifier : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Modifier;

    virtual void ChangeMesh(UIMesh& mesh) = 0;

protected:
    void Changed();  // its settings have; the mesh must be built again

private:
    BOUND(MeshModifier)
};

// Something that a canvas draws. A kind of graphic builds its mesh when it is asked to, and says what has
// changed since. It is built anew by itself when its rectangle gets another size or pivot.
class Graphic : public Component, public SizeAdvisor {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Graphic;

    Color GetColor() const { return color_; }
    void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }
    // Laid over the finished mesh, so that it changes without building it again.
    Color Tint() const { return tint_; }
    void SetTint(Color tint) { tint_ = tint; }
    Ref<Material> GetMaterial() const { return material_; }  // nothing: the usual one
    void SetMaterial(Ref<Material> material) { material_ = std::move(material); }
    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }
    // Touches that far outside its rectangle hit it as well: small buttons need that.
    float TouchMargin() const { return touchMargin_; }
    void SetTouchMargin(float margin) { touchMargin_ = margin; }
    Rect TouchArea() const;  // in the space of its rectangle

    UIRect& GetRect() const;  // of its object
    Handle<Canvas> GetCanvas() const;

    // Nothing: plain white. It is asked for whenever the mesh has been built.
    virtual Ref<Texture> GetTexture() const { return nullptr; }
    // Adds its triangles to an empty mesh, in the space of its rectangle.
    virtual void BuildMesh(UIMesh& mesh) = 0;
    // Whether its mesh fits the pixels of the screen, as that of a text. The canvas then puts it on whole ones, and
    // has it built again when the screen gets another size.
    virtual bool IsMadeForPixels() const { return false; }
    // Whether a touch at this point of the screen hits it; asked only inside its touch area.
    virtual bool IsHit(Vector2 /*screenPoint*/) const { return true; }

    virtual void MeshChanged() { meshChanged_ = true; }  // the mesh must be built again
    virtual void LayoutChanged();                        // its preferred size may have changed as well

    // The mesh as it was last built, modifiers included.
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
