#pragma once
#include <memory>

#include "engine/Engine.h"
#include "engine/render/Texture.h"

namespace engine {

class Camera;
class Finisher;
class Framebuffer;
class ScenePainter;

// Draws every frame what the cameras see and, over it, the canvases of the screen. Without a graphics device
// it only finds out what is in view.
class SceneDrawing : public Module {
public:
    SceneDrawing();
    ~SceneDrawing() override;

    void OnPhase(Phase phase) override;
    void Render(const Camera& camera);
    Ref<Texture> TakePicture() const;  // of the whole screen

private:
    void FindVisible();
    void DrawFrame();
    void DrawOverlays();

    Ref<RenderTexture> screen_, unfinished_;
    std::unique_ptr<Framebuffer> samples_;
    std::unique_ptr<ScenePainter> painter_;
    std::unique_ptr<Finisher> finisher_;
};

}  // namespace engine
