#pragma once
#include <string>
#include <vector>

// Gives objects of a scene their materials, in the variant for the device's quality and one in each frame.
class LoadArtResByFrame : public Component {
public:
    void OnStart() override;

private:
    BOUND(LoadArtResByFrame)
    Routine LoadAll();
    void Load(size_t index, const std::string& name);

    std::vector<Handle<SceneObject>> DelayLoadGameObject;
    std::vector<std::string> DelayLoadMetiral;  // names of the materials, one for each object
};
