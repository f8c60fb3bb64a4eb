#pragma once

// Gives the renderer of its object the material that suits the player's picture quality. Until the material is loaded,
// nothing is drawn.
class MaterialAdaptation : public Component {
public:
    void LoadMaterial();
    void LoadMaterialAsync();
    Routine checkMatNull();  // waits for 0.02 seconds; if the renderer still has no material then, loads it

    void OnEnable() override { LoadMaterial(); }

private:
    BOUND(MaterialAdaptation)
    std::vector<std::string> BeginLoading();
    void AskFor(std::vector<std::string> names);
    void Show(const Ref<Material>& material);

    std::string DefaultMaterialPath;  // path of the material, without the ending that stands for a picture quality
};
