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

    void HideCity();   // its camera stands far away
    void HideWorld();  // its camera sees an empty layer
    void Lift();

private:
    void SwitchOffEffect(const Camera& camera);

    static inline Handle<Camera> cityCamera_, worldCamera_;

    std::optional<Vector3> cityCameraPlace_;
    bool isWorldHidden_ = false;
    Handle<ImageEffect> effect_;  // that was on before
};
