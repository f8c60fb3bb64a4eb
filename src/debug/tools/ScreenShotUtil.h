#pragma once

namespace engine {
class Camera;
}

// Saves a very large picture of what a camera sees when the key C is released, for example for posters. A developer
// adds this component to a scene.
class ScreenShotUtil : public Component {
public:
    static void Shot();
    static std::string GetPicturePath() { return mPicturePath; }
    void TackCapture();

    void OnCreate() override;
    void OnFrame() override;

private:
    BOUND(ScreenShotUtil)
    static Routine Capture(Handle<Camera> camera, int width, int height, std::string path);

    static inline Handle<ScreenShotUtil> mInstance;
    static inline std::string mPicturePath;
    Handle<Camera> captureCamera;
    int width = 7000, height = 4000;
};
