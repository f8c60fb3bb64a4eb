#pragma once
#include <string>

namespace engine {
class Material;
}

// Gives the renderer of its object the material that suits the player's picture quality. Until there is one, nothing is
// drawn.
class MaterialAdaptation : public Component {
public:
    void LoadMaterial();
    void LoadMaterialAsync();
    Routine checkMatNull();  // a moment later, loads it again if there is none

    void OnEnable() override { LoadMaterial(); }

private:
    BOUND(MaterialAdaptation)
    std::vector<std::string> BeginLoading();
    void AskFor(std::vector<std::string> names);
    void Show(const Ref<Material>& material);

    std::string DefaultMaterialPath;  // without the ending that says for which quality it is
};
