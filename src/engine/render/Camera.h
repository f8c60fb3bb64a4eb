#pragma once
#include "engine/Layers.h"
#include "engine/render/Texture.h"

namespace engine {

// Draws the part of the scene that is visible from its object, along the object's forward direction.
class Camera : public Component {
public:
    // Returns the active camera whose object has the tag "MainCamera"; nothing when there is none.
    static Handle<Camera> Main();
    static std::span<Camera* const> All();  // all active cameras

    // What the camera clears before it draws. `Sky` and `Color` replace the whole picture with the sky or with
    // `background`; `Depth` keeps the picture's colours, `Nothing` also its depth.
    enum class Clear { Sky, Color, Depth, Nothing };

    float fieldOfView = 60;  // vertical angle of view, in degrees
    bool isOrthographic = false;
    float orthographicSize = 5;  // half of the visible height, for an orthographic camera
    float nearest = 0.3f, farthest = 1000;
    uint32_t cullingMask = Layers::kAll;  // the layers that the camera draws
    float depth = 0;                      // cameras with a higher depth draw over those with a lower one
    Clear clear = Clear::Sky;
    Color background{0.19f, 0.3f, 0.47f, 1};
    // Part of the screen or texture that the camera fills, as shares of its width and height.
    engine::Rect viewport{0, 0, 1, 1};
    Ref<RenderTexture> target;  // null means the screen
    // If true, smoke and fire fade near solid things, which needs a graphics card and a perspective view, and the
    // ground at height 0 doesn't cut them off.
    bool drawsDepthTexture = false;

    // Screen points are in pixels from the lower left corner, viewport points run from 0 to 1. Their third
    // number is the distance in front of the camera; below 0 the point lies behind it.
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ViewportRay(Vector2 point) const;
    Ray ScreenRay(Vector2 point) const;

    Vector2 PixelSize() const;  // size in pixels of the area that the camera fills
    Matrix ToView() const;      // matrix from the world to the camera's axes: right, up, forward
    Matrix Projection() const;

    // Draws the camera's picture now, without waiting for the next frame.
    void Render();

    DeviceCopySlot onDevice;  // the camera's shadow map

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Camera)
    engine::Rect PixelArea() const;
};

}  // namespace engine
