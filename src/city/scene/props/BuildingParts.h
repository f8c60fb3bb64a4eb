#pragma once

// Animates a building's model by the names of its parts. "stage1" to "stage3" appear as the building grows; "spin",
// "hover" and "sway" move.
class BuildingParts {
public:
    // Returns the number of the last part that a building of this level has. The first part comes soon, and one more
    // after each third of the way to the highest level.
    static int StageAt(int level, int maxLevel);

    void Find(SceneObject& model);
    void ShowStages(int level, int maxLevel);  // shows the model's parts for this level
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
