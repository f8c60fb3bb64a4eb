#pragma once

namespace engine {
class Camera;
class ImageEffect;
}  // namespace engine

// Saves drawing the scene behind a window that fills the screen. Each such window holds one, and lifts it when it
// closes; they may lie over each other.
class SceneCover {
public:
    // The cameras that show the city and the world map say so when they are made.
    static void SetCityCamera(Handle<Camera> camera) { cityCamera_ = std::move(camera); }
    static void SetWorldCamera(Handle<Camera> camera) { worldCamera_ = std::move(camera); }

    void HideCity() { Hide(cityCamera_); }
    void HideWorld() { Hide(worldCamera_); }
    void Lift();

private:
    void Hide(const Handle<Camera>& camera);

    static inline Handle<Camera> cityCamera_, worldCamera_;

    std::vector<Handle<Camera>> hidden_;        // they see an empty layer
    std::vector<Handle<ImageEffect>> effects_;  // that were on before
};
