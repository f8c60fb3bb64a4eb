#pragma once
#include "engine/Component.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"

namespace engine {

class DrawList;
struct View;

// Something that cameras see. It wears one material or several, which are drawn over one another.
class Renderer : public Component {
public:
    Ref<Material> GetMaterial() const { return materials_.empty() ? nullptr : materials_.front(); }
    void SetMaterial(Ref<Material> material);  // the first one
    const std::vector<Ref<Material>>& Materials() const { return materials_; }
    void SetMaterials(std::vector<Ref<Material>> materials) { materials_ = std::move(materials); }
    void AddMaterial(Ref<Material> material) { materials_.push_back(std::move(material)); }
    void RemoveLastMaterial();
    // The first material as a copy of its own, so that a change shows on nothing else.
    Ref<Material> OwnMaterial();

    // Values that hold for this renderer alone, in place of those of its materials.
    ShaderValues overrides;
    // Among things that can be seen through, higher ones are drawn over lower ones.
    int sortingOrder = 0;
    bool castsShadow = true;
    // Which of the scene's lightmaps lights it (below 0: none), and its part of it: scale x, y, offset x, y.
    int lightmap = -1;
    Vector4 lightmapPlace{1, 1, 0, 0};

    // In the world; an empty box shows nothing.
    virtual Mesh::Box Bounds() const = 0;
    // Adds what this camera shall draw in this frame. Called only while the renderer is in view.
    virtual void Draw(DrawList& list, const View& view) = 0;

    // It came into the view of some camera (true) or left that of all.
    Signal<bool> onVisibleChanged;

    void OnEnable() override;
    void OnDisable() override;
    static std::span<Renderer* const> All();  // that are active

protected:
    static Mesh::Box ToWorld(const SceneObject& object, const Mesh::Box& box);

    std::vector<Ref<Material>> materials_;

private:
    BOUND(Renderer)
    friend class SceneDrawing;

    size_t place_ = 0;  // in All
    bool isVisible_ = false, hasOwnMaterial_ = false;
};

}  // namespace engine
