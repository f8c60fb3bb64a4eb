#pragma once

namespace engine {
class TextMesh;
}

// The sign with the level of a building. In a large city the signs are hidden while the camera is far away, except on
// buildings that can be upgraded.
class ShowBuildLevel : public Component {
public:
    void ShowLevel(int level);
    void StayInView(bool isSo);  // shows the sign at every distance of the camera

    void OnLateFrame() override;

private:
    BOUND(ShowBuildLevel)
    void Resize();

    Handle<TextMesh> levelText;
    bool staysInView_ = false, isCityLarge_ = false;
    float size_ = 1;
};
