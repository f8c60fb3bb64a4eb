#pragma once
#include <memory>

#include "engine/Engine.h"
#include "engine/render/Texture.h"

namespace engine {

class Camera;
class Finisher;
class ScenePainter;

// Draws what the cameras see and, over it, the canvases of the screen: in every frame for a player, but only
// when a picture is taken where nobody looks, as in tests. Without a graphics device it just finds out what is
// in view.
class SceneDrawing : public Module {
public:
    SceneDrawing();
    ~SceneDrawing() override;

    void OnPhase(Phase phase) override;
    void Render(const Camera& camera);
    void DrawScreen();
    Ref<Texture> TakePicture();  // of the whole screen

private:
    Ref<RenderTexture> PictureFor(const Camera& camera, const Ref<RenderTexture>& final);
    void FindVisible();
    void DrawOverlays();

    Ref<RenderTexture> screen_, small_;  // and the scene before it is stretched to the screen
    std::unique_ptr<ScenePainter> painter_;
    std::unique_ptr<Finisher> finisher_;
};

}  // namespace engine
