#pragma once
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class DrawList;
struct View;

// Base of the components that cameras draw, such as meshes, sprites and particles. A mesh with several materials is
// drawn with each of them, one over the other.
class Renderer : public Component {
public:
    Ref<Material> GetMaterial() const { return materials_.empty() ? nullptr : materials_.front(); }
    void SetMaterial(Ref<Material> material);  // replaces the first material
    const std::vector<Ref<Material>>& Materials() const { return materials_; }
    void SetMaterials(std::vector<Ref<Material>> materials) { materials_ = std::move(materials); }
    void AddMaterial(Ref<Material> material) { materials_.push_back(std::move(material)); }
    void RemoveLastMaterial();
    // Returns the renderer's own copy of its first material, so that changes don't affect other objects.
    Ref<Material> OwnMaterial();

    // Shader values for this renderer alone. They replace those of its materials.
    ShaderValues overrides;
    // Among transparent things, those with a higher order are drawn over those with a lower one.
    int sortingOrder = 0;
    bool castsShadow = true;
    // `lightmap`: index in the scene's list of lightmaps; below 0 means none. `lightmapPlace`: the part of this
    // lightmap that belongs to the renderer, as scale x, y, offset x, y.
    int lightmap = -1;
    Vector4 lightmapPlace{1, 1, 0, 0};

    // Returns the bounds in the world; an empty box if there is nothing to draw.
    virtual Mesh::Box Bounds() const = 0;
    // Adds the renderer's meshes and triangles to `list`. Called whenever a camera's picture or a shadow map is drawn
    // and `Bounds` is in view.
    virtual void Draw(DrawList& list, const View& view) = 0;

    // Emitted when the renderer becomes visible to a camera (true), or is no longer visible to any (false).
    Signal<bool> onVisibleChanged;

    void OnEnable() override;
    void OnDisable() override;
    static std::span<Renderer* const> All();  // all active renderers

protected:
    static Mesh::Box ToWorld(const SceneObject& object, const Mesh::Box& box);

    std::vector<Ref<Material>> materials_;

private:
    BOUND(Renderer)
    friend class SceneDrawing;

    size_t place_ = 0;  // index in the list of `All`
    bool isVisible_ = false, hasOwnMaterial_ = false;
};

}  // namespace engine
