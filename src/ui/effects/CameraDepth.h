#pragma once

// Makes the main camera store the depth of the scene, so that smoke and fire have soft edges where they touch objects.
class CameraDepth : public Component {
public:
    void OnCreate() override;

private:
    BOUND(CameraDepth)
};
