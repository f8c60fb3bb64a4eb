#pragma once
#include <string>

// Sets the light of a scene and its sky when the object is created.
class SunColor : public Component {
public:
    void OnCreate() override;

private:
    BOUND(SunColor)
    std::string name;  // material of the sky, in ArtPrefab/Sky; without a name, the sky is plain blue
    Color kvLightColor, kvAmbientColor{0.3f, 0.3f, 0.3f, 1};
};
