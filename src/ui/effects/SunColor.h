#pragma once

// Sets the light of a scene and its sky when the object is created.
class SunColor : public Component {
public:
    void OnCreate() override;

private:
    BOUND(SunColor)
    std::string name;  // name of the sky's material in ArtPrefab/Sky; if it is empty, the sky has a single blue colour
    Color kvLightColor, kvAmbientColor{0.3f, 0.3f, 0.3f, 1};
};
