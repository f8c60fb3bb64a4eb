#pragma once
#include <string>

namespace engine {
class Material;
}

// Gives the renderer of its object the material that suits the player's picture quality. Until the material is loaded,
// nothing is drawn.
class MaterialAdaptation : public Component {
public:
    void LoadMaterial();
    void LoadMaterialAsync();
    Routine checkMatNull();  // if there is no material a moment later, loads it again

    void OnEnable() override { LoadMaterial(); }

private:
    BOUND(MaterialAdaptation)
    std::vector<std::string> BeginLoading();
    void AskFor(std::vector<std::string> names);
    void Show(const Ref<Material>& material);

    std::string DefaultMaterialPath;  // path of the material, without the ending that stands for a picture quality
};
