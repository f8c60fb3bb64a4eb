#pragma once
#include <string>

// The light of a scene and its sky. They hold from the moment when the object is created.
class SunColor : public Component {
public:
    void OnCreate() override;

private:
    BOUND(SunColor)
    std::string name;  // one of the materials in ArtPrefab/Sky; without it, the sky is plain blue
    Color kvLightColor, kvAmbientColor{0.3f, 0.3f, 0.3f, 1};
};
