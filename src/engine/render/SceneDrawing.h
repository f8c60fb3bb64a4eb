#pragma once
#include "engine/Engine.h"
#include "engine/render/ScreenChanges.h"

namespace engine {

class Camera;
class Finisher;
class ScenePainter;

// Draws what the cameras see and, over it, the canvases of the screen. On a display it does so whenever the picture has
// changed; without one, as in tests, only when a picture is taken. Without a graphics device it just finds out what is
// in view.
class SceneDrawing : public Module {
public:
    SceneDrawing();
    ~SceneDrawing() override;

    void OnPhase(Phase phase) override;
    void Render(const Camera& camera);
    void DrawScreen();
    Ref<Texture> TakePicture();          // returns a picture of the whole screen
    void DrawAgain() { changes_ = {}; }  // has the screen drawn in the next frame, even if nothing has changed
    void Reset();  // to be called after the graphics device has lost its data; has everything drawn again

private:
    void DrawCameras();
    Ref<RenderTexture> PictureFor(const Camera& camera, const Ref<RenderTexture>& final);
    void FindVisible();
    void DrawOverlays();

    ScreenChanges changes_;
    // `screen_`: picture of the whole screen; `small_`: picture of the scene on weak devices, before it is enlarged.
    Ref<RenderTexture> screen_, small_;
    // The cameras' picture without the canvases, kept while the scene needn't be drawn.
    Ref<RenderTexture> scene_;
    std::unique_ptr<ScenePainter> painter_;
    std::unique_ptr<Finisher> finisher_;
};

}  // namespace engine
