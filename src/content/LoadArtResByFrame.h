#pragma once

// Loads the materials of a scene's objects, one in each frame. Uses the variants for the current picture quality. No
// scene contains this component so far.
class LoadArtResByFrame : public Component {
public:
    void OnStart() override;

private:
    BOUND(LoadArtResByFrame)
    Routine LoadAll();
    void Load(size_t index, const std::string& name);

    std::vector<Handle<SceneObject>> DelayLoadGameObject;
    std::vector<std::string> DelayLoadMetiral;  // names of the materials, one for each object of DelayLoadGameObject
};
