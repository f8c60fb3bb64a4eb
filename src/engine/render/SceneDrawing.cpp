#include "engine/render/SceneDrawing.h"

#include <epoxy/gl.h>

#include "engine/canvas/Canvas.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/render/ImageEffect.h"
#include "engine/render/Quality.h"
#include "engine/render/Window.h"
#include "engine/render/gl/CanvasPainter.h"
#include "engine/render/gl/Finisher.h"
#include "engine/render/gl/Framebuffer.h"
#include "engine/render/gl/GraphicsDevice.h"
#include "engine/render/gl/ScenePainter.h"

namespace engine {

namespace {
// Returns whether the camera replaces the whole picture that earlier cameras have drawn.
bool FillsAll(const Camera& camera) {
    return camera.clear <= Camera::Clear::Color && camera.viewport == Rect{0, 0, 1, 1};
}

void Resize(Ref<RenderTexture>& texture, int width, int height) {
    if (!texture || texture->Width() != width || texture->Height() != height)
        texture = MakeRef<RenderTexture>(width, height);
}
}  // namespace

SceneDrawing::SceneDrawing() = default;
SceneDrawing::~SceneDrawing() = default;

void SceneDrawing::OnPhase(Phase phase) {
    if (phase != Phase::Draw) return;
    FindVisible();
    Window& window = Window::Current();
    if (!window.IsOpen() || !window.IsSeen()) return;
    changes_.Update();
    if (!changes_.IsShowDue()) return;
    if (changes_.IsScreenDue()) DrawScreen();
    window.Show(Framebuffer::Of(*screen_));
}

void SceneDrawing::DrawScreen() {
    Resize(screen_, Screen::Width(), Screen::Height());
    DrawCameras();
    DrawOverlays();
}

void SceneDrawing::Reset() {
    painter_ = nullptr;
    finisher_ = nullptr;
    DrawAgain();
}

void SceneDrawing::DrawCameras() {
    // Cameras that draw into textures come first, because others may show these textures.
    std::vector<Camera*> cameras(Camera::All().begin(), Camera::All().end());
    std::ranges::stable_sort(cameras, {},
                             [](const Camera* camera) { return std::pair(!camera->target, camera->depth); });
    const Framebuffer& screen = Framebuffer::Of(*screen_);
    if (!changes_.IsSceneDue()) {
        std::erase_if(cameras, [](const Camera* camera) { return !camera->target; });
        Framebuffer::Of(*scene_).CopyTo(screen);
    } else if (std::ranges::none_of(cameras, [](auto* camera) { return !camera->target && FillsAll(*camera); })) {
        screen.Clear(Color{0, 0, 0, 1});
    }
    for (const Camera* camera : cameras) Guarded(*camera, "drawing", [&] { Render(*camera); });
    if (!changes_.DoesSceneRest()) {
        scene_ = nullptr;
    } else if (changes_.IsSceneDue()) {
        Resize(scene_, screen_->Width(), screen_->Height());
        screen.CopyTo(Framebuffer::Of(*scene_));
    }
}

void SceneDrawing::Render(const Camera& camera) {
    const Ref<RenderTexture> picture = camera.target ? camera.target : screen_;
    if (!GraphicsDevice::IsReady() || !picture) return;
    if (!painter_) {
        painter_ = std::make_unique<ScenePainter>();
        finisher_ = std::make_unique<Finisher>();
    }
    const Quality::Settings& quality = Quality::Current();
    const auto effect = camera.GetComponent<ImageEffect>();
    const ImageProfile* profile = effect && effect->IsActive() ? effect->profile.Get() : nullptr;
    const Framebuffer& final = Framebuffer::Of(*picture);

    // A camera that doesn't replace the whole picture draws directly over that of the earlier cameras.
    const bool fillsAll = FillsAll(camera), smooths = quality.smooths && fillsAll;
    const Ref<RenderTexture> drawn = fillsAll ? PictureFor(camera, picture) : picture;
    const bool isFinished = !profile && !smooths && drawn == picture;
    const Ref<RenderTexture> unfinished = drawn == picture ? final.Twin() : drawn;
    const Framebuffer& work = isFinished || !fillsAll ? final : Framebuffer::Of(*unfinished);
    if (quality.samples > 0 && fillsAll) {
        // The scene is first drawn into a buffer with several samples per pixel. `final` and its twin have the same
        // size, so they share one such buffer to save memory.
        const Framebuffer& samples = (drawn == picture ? final : work).WithSamples(quality.samples);
        painter_->Draw(camera, samples);
        samples.CopyTo(work);
        samples.Discard();
    } else {
        painter_->Draw(camera, work);
    }
    if (isFinished) return;
    if (!fillsAll) final.CopyTo(Framebuffer::Of(*final.Twin()));
    finisher_->Finish(unfinished, final, profile, smooths);
}

// Returns the texture into which the scene is drawn. On a weak device it has fewer pixels than the screen; texts and
// windows stay sharp.
Ref<RenderTexture> SceneDrawing::PictureFor(const Camera& camera, const Ref<RenderTexture>& final) {
    auto [columns, rows] = Quality::Resolution();
    if (camera.target || !Quality::Current().isReduced || final->Height() <= rows) return final;
    const int inShape = final->Width() * rows / final->Height();
    // If the window's shape has changed since the resolution was set, the width of the scene's picture is adapted, so
    // that nothing looks stretched.
    if (std::abs(columns - inShape) > 1) columns = inShape;
    Resize(small_, columns, rows);
    return small_;
}

void SceneDrawing::DrawOverlays() {
    const Framebuffer& screen = Framebuffer::Of(*screen_);
    screen.Bind();
    glViewport(0, 0, screen.Width(), screen.Height());
    glDisable(GL_SCISSOR_TEST);
    glClear(GL_STENCIL_BUFFER_BIT);
    Brush brush(screen);
    brush.testsDepth = false;
    // Canvases on the screen give their positions in pixels from the lower left corner. The z coordinate has no effect.
    Matrix toClip(0);
    toClip[0][0] = 2 / Screen::Size().x;
    toClip[1][1] = 2 / Screen::Size().y;
    toClip[3] = Vector4(-1, -1, 0, 1);
    brush.values.Set("_ViewProjection", toClip);
    for (const auto& canvas : Canvas::InDrawingOrder())
        if (canvas->GetMode() == Canvas::Mode::Screen) CanvasPainter::DrawOverlay(canvas->Output(), brush);
}

Ref<Texture> SceneDrawing::TakePicture() {
    if (!Window::Current().IsSeen()) {
        DrawAgain();
        DrawScreen();
    }
    return screen_ ? screen_->Read() : nullptr;
}

// Finds out which renderers have come into view or left it, and informs their listeners. Skips renderers without
// listeners.
void SceneDrawing::FindVisible() {
    std::vector<Handle<Renderer>> watched;
    for (Renderer* renderer : Renderer::All())
        if (renderer->onVisibleChanged.Count() > 0) watched.emplace_back(renderer);
    if (watched.empty()) return;

    std::vector<View> views;
    for (const Camera* camera : Camera::All()) views.push_back(View::Of(*camera));
    for (const auto& renderer : watched) {
        if (!renderer || !renderer->IsActive()) continue;  // an earlier handler may have disabled this renderer
        const bool isVisible = std::ranges::any_of(views, [&](const View& view) { return view.Shows(*renderer); });
        if (std::exchange(renderer->isVisible_, isVisible) != isVisible)
            Guarded(*renderer, "a change of visibility", [&] { renderer->onVisibleChanged(isVisible); });
    }
}

}  // namespace engine
