#pragma once
#include "engine/render/Material.h"

// Changes the model of a building, or of what a hero wears, by the names of its parts. "level3" appears at level 3, and
// so on; "below20" is shown until level 20 replaces it; "spin", "hover" and "sway" move.
class BuildingParts {
public:
    void Find(SceneObject& model);
    void ShowLevel(int level);  // shows the parts that the building has at this level
    // Gives this material to all parts that have none of their own, apart from people.
    void Paint(SceneObject& model, const Ref<Material>& material);
    void Move(float seconds);

private:
    struct Part {
        Handle<SceneObject> object;
        Vector3 rest;
    };
    std::vector<Part> spinning_, hovering_, swaying_;
    std::vector<std::pair<int, Handle<SceneObject>>> additions_;  // parts, each with the level from which it is shown
    std::vector<std::pair<int, Handle<SceneObject>>> replaced_;   // parts, each with the level that hides it
    Ref<Material> paint_;                                         // material that `Paint` has given to the parts
    float time_ = 0;
};
