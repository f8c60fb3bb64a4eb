#pragma once

namespace engine {
class Camera;
class ImageEffect;
}  // namespace engine

// Saves the drawing of a scene that a window hides completely: the scene's cameras see nothing until the window closes
// and calls Lift. Each window that fills the screen has its own SceneCover.
class SceneCover {
public:
    // SetCityCamera and SetWorldCamera store the cameras that a cover keeps from drawing. They are called when these
    // cameras are created.
    static void SetCityCamera(Handle<Camera> camera) { cityCamera_ = std::move(camera); }
    static void SetWorldCamera(Handle<Camera> camera) { worldCamera_ = std::move(camera); }

    void HideCity() { Hide(cityCamera_); }
    void HideWorld() { Hide(worldCamera_); }
    void Lift();

private:
    void Hide(const Handle<Camera>& camera);

    static inline Handle<Camera> cityCamera_, worldCamera_;

    std::vector<Handle<Camera>> hidden_;        // cameras that now see only an empty layer
    std::vector<Handle<ImageEffect>> effects_;  // effects that this cover has switched off
};
