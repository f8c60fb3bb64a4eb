#pragma once

namespace engine {
class Material;
}

// Materials that lie over the own look of everything that moves in a figure.
namespace FigureLook {

void PutOn(const SceneObject& figure, const Ref<Material>& material);
void TakeOff(const SceneObject& figure, const Ref<Material>& material);
// A copy of one of the effects' materials, to be changed freely. Nothing when there is none with this name.
Ref<Material> Load(std::string_view name);

}  // namespace FigureLook

// A figure appears as light, which fades within thirty frames.
class Hologram {
public:
    void Show(const SceneObject& figure);  // does nothing while it is shown
    bool IsShown() const { return bool(holoMat); }
    bool Fade();  // once a frame; false when nothing is left of it
    void End(const SceneObject& figure);

private:
    Ref<Material> holoMat;
};

// Hides a figure's usual look: replaces its materials by another one for a while.
class Disguise {
public:
    void PutOn(const SceneObject& figure, std::string_view material);
    void TakeOff();

private:
    std::vector<std::pair<Handle<Component>, Ref<Material>>> originMat;  // original material of each part
};
