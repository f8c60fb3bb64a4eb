#pragma once
#include <vector>

namespace engine {
class ImageProfile;
}

// Chooses the look of the camera's whole picture by the player's picture quality.
class BeautyController : public Component {
public:
    void OnCreate() override;

private:
    BOUND(BeautyController)
    std::vector<Ref<ImageProfile>> ProfileLevels;  // looks for the picture qualities, from the plainest to the richest
};
