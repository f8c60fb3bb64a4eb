#pragma once

namespace engine {
class SkinnedMeshRenderer;
}  // namespace engine

// Functions that add a material to a figure's animated parts, and remove it again. The parts keep their own materials
// below it.
namespace FigureLook {

void PutOn(const SceneObject& figure, const Ref<Material>& material);
void TakeOff(const SceneObject& figure, const Ref<Material>& material);
// Returns a copy of an effect's material, which the caller may change; nothing if there is no material with this name.
Ref<Material> Load(std::string_view name);

}  // namespace FigureLook

// Shows a figure as a hologram, which fades within a second.
class Hologram {
public:
    void Show(const SceneObject& figure);  // shows the figure as a hologram, unless it is one already
    bool IsShown() const { return bool(holoMat); }
    bool Fade();  // call this once a frame; returns false when the hologram has faded completely
    void End(const SceneObject& figure);

private:
    Ref<Material> holoMat;
};

// Makes a figure brighter or darker than it is.
class Shade {
public:
    void Set(const SceneObject& figure, float brightness);  // 1 is the usual look

private:
    std::vector<std::pair<Handle<SkinnedMeshRenderer>, Color>> parts_;  // the shaded parts and their usual colours
};

// Replaces all materials of a figure by another one for a while.
class Disguise {
public:
    void PutOn(const SceneObject& figure, std::string_view material);
    void TakeOff();

private:
    std::vector<std::pair<Handle<Component>, Ref<Material>>> originMat;  // original material of each part
};
