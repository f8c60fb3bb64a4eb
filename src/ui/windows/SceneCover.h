#pragma once

namespace engine {
class Camera;
class ImageEffect;
}  // namespace engine

// Avoids drawing the scene behind a window that fills the screen. Each such window has its own cover and lifts it when
// it closes. Several covers can exist at once.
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
