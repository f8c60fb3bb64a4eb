#pragma once
#include "engine/Component.h"
#include "engine/canvas/UIMesh.h"
#include "engine/render/Material.h"

namespace engine {

class Canvas;
class Graphic;

// Changes the finished mesh of the graphic on the same object, such as a shadow or a gradient.
class MeshModifier : public Component {
public:
    virtual void ChangeMesh(UIMesh& mesh) = 0;
};

// Something that a canvas draws. A kind of graphic builds its mesh when it is asked to, and says what has
// changed since.
class Graphic : public Component {
public:
    Color GetColor() const { return color_; }
    void SetColor(Color color);
    Ref<Material> GetMaterial() const { return material_; }  // nothing: the usual one
    void SetMaterial(Ref<Material> material);
    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }
    Handle<Canvas> GetCanvas() const;

    virtual Ref<Texture> GetTexture() const { return nullptr; }  // nothing: plain white
    virtual void BuildMesh(UIMesh& mesh) = 0;
    // Whether a touch at this point of the screen hits it; asked only inside its rectangle.
    virtual bool IsHit(Vector2 /*screenPoint*/) const { return true; }

    // What layout groups and fitters go by; below 0: no opinion.
    virtual Vector2 MinSize() { return Vector2(-1); }
    virtual Vector2 PreferredSize() { return Vector2(-1); }

    virtual void MeshChanged();    // the mesh must be built again
    virtual void LayoutChanged();  // its preferred size may have changed as well

protected:
    Color color_;
    Ref<Material> material_;
    bool catchesTouches_ = true;

private:
    friend class CanvasDrawing;
    bool meshChanged_ = true;
};

}  // namespace engine
