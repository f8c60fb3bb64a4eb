#pragma once

namespace engine {
class ImageProfile;
}

// Chooses the look of the camera's whole picture by the player's picture quality.
class BeautyController : public Component {
public:
    void OnCreate() override;

private:
    BOUND(BeautyController)
    // Looks for the picture qualities 2, 3 and 4; the lower ones have none.
    std::vector<Ref<ImageProfile>> ProfileLevels;
};
