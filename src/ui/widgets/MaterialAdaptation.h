#pragma once
#include <string>

// Gives the renderer of its object the material that suits the player's picture quality. Until there is one, nothing is
// drawn.
class MaterialAdaptation : public Component {
public:
    void LoadMaterial();

    void OnEnable() override { LoadMaterial(); }

private:
    BOUND(MaterialAdaptation)
    std::string DefaultMaterialPath;  // without the ending that says for which quality it is
};
