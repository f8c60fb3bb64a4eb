#pragma once
#include "engine/Component.h"
#include "engine/Layers.h"
#include "engine/render/Texture.h"

namespace engine {

// What is drawn, and from where: a camera looks along its object's forward direction.
class Camera : public Component {
public:
    // The active camera whose object has the tag "MainCamera"; nothing when there is none.
    static Handle<Camera> Main();
    static std::span<Camera* const> All();  // that are active

    enum class Clear { Sky, Color, Depth, Nothing };  // what stands behind everything it draws

    float fieldOfView = 60;  // from bottom to top, in degrees
    bool isOrthographic = false;
    float orthographicSize = 5;  // half of the height that it shows then
    float nearest = 0.3f, farthest = 1000;
    uint32_t cullingMask = Layers::kAll;  // which layers it draws
    float depth = 0;                      // cameras with a higher one draw over those with a lower one
    Clear clear = Clear::Sky;
    Color background{0.19f, 0.3f, 0.47f, 1};
    engine::Rect viewport{0, 0, 1, 1};  // the part of the screen or texture that it fills
    Ref<RenderTexture> target;          // nothing: the screen
    bool drawsDepthTexture = false;     // smoke and fire then meet solid things softly

    // Screen points are in pixels from the lower left corner, viewport points run from 0 to 1. Their third
    // number is the distance in front of the camera; below 0 the point lies behind it.
    Vector3 WorldToViewport(Vector3 point) const;
    Vector3 ViewportToWorld(Vector3 point) const;
    Vector3 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector3 point) const;
    Ray ViewportRay(Vector2 point) const;
    Ray ScreenRay(Vector2 point) const;

    Vector2 PixelSize() const;  // of what it fills
    Matrix ToView() const;      // from the world: right, up, forward
    Matrix Projection() const;

    // Draws once, at once, in addition to what it does every frame.
    void Render();

    DeviceCopySlot onDevice;  // for the renderer

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(Camera)
    engine::Rect PixelArea() const;
};

}  // namespace engine
