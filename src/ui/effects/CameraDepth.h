#pragma once

// Has the main camera note how far things are, so that smoke and fire meet them softly.
class CameraDepth : public Component {
public:
    void OnCreate() override;

private:
    BOUND(CameraDepth)
};
