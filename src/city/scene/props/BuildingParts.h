#pragma once

// Animates a building's model by the names of its parts. "stage2" and "stage3" appear as the building grows; "spin",
// "hover" and "sway" move.
class BuildingParts {
public:
    void Find(SceneObject& model);
    void ShowStages(int level, int maxLevel);
    void Move(float seconds);

private:
    struct Part {
        Handle<SceneObject> object;
        Vector3 rest;
    };
    Handle<SceneObject> model_;
    std::vector<Part> spinning_, hovering_, swaying_;
    float time_ = 0;
};
