#include "engine/render/ScreenChanges.h"

#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Shader.h"

namespace engine {

namespace {

constexpr int kVeiledFrames = 6;   // frames between two drawings of the scene while a window's dark veil covers it
constexpr int kStillFrames = 150;  // frames after which an unchanged scene is drawn again, in case a change was missed
// Frames after which the window shows an unchanged picture again. The system can lose a picture without telling, and
// after a change of the window's size, a phone may show the first picture in the old size.
constexpr int kShownFrames = 30;

bool HasAnythingInView(const Camera& camera, const View& view, const std::vector<Handle<Canvas>>& canvases) {
    const auto isShown = [&](const Handle<Canvas>& canvas) {
        return view.layers >> canvas->Owner().Layer() & 1 && canvas->GetMode() != Canvas::Mode::Screen &&
               canvas->GetCamera().Get() == &camera;
    };
    return std::ranges::any_of(Renderer::All(), [&](const Renderer* renderer) { return view.Shows(*renderer); }) ||
           std::ranges::any_of(canvases, isShown);
}

}  // namespace

void ScreenChanges::Update() {
    const auto canvases = Canvas::InDrawingOrder();
    const bool haveOverlaysChanged = UpdateOverlays(canvases), haveLooksChanged = UpdateLooks(canvases);
    const bool rests = isVeiled_ || !doesSceneMove_, hasRested = std::exchange(doesSceneRest_, rests);
    const int64_t now = Clock::FrameCount();
    const int interval = !doesSceneMove_ ? kStillFrames : isVeiled_ ? kVeiledFrames : 1;
    isSceneDue_ = haveLooksChanged || rests != hasRested || now >= sceneFrame_ + interval;
    if (isSceneDue_) sceneFrame_ = now;
    isScreenDue_ = isSceneDue_ || haveOverlaysChanged || doTexturesMove_;
    isShowDue_ = isScreenDue_ || now >= shownFrame_ + kShownFrames;
    if (isShowDue_) shownFrame_ = now;
}

bool ScreenChanges::UpdateLooks(const Canvases& canvases) {
    std::vector<Look> looks;
    doesSceneMove_ = doTexturesMove_ = false;
    for (const Camera* camera : Camera::All()) {
        const View view = View::Of(*camera);
        const bool isEmpty = !HasAnythingInView(*camera, view, canvases);
        looks.push_back({view, camera->background, isEmpty});
        (camera->target ? doTexturesMove_ : doesSceneMove_) |= !isEmpty;
    }
    std::swap(looks, looks_);
    return looks != looks_;
}

bool ScreenChanges::UpdateOverlays(const Canvases& canvases) {
    std::vector<uint32_t> versions = {static_cast<uint32_t>(Screen::Width()), static_cast<uint32_t>(Screen::Height())};
    bool moves = false;
    float veil = 0;
    for (const auto& canvas : canvases) {
        if (canvas->GetMode() != Canvas::Mode::Screen) continue;
        const CanvasOutput& output = canvas->Output();
        versions.push_back(output.version);
        veil = std::max(veil, output.veil);
        for (const CanvasBatch& batch : output.batches) {
            moves |= batch.texture && batch.texture->HasChanged();
            if (!batch.material) continue;
            versions.push_back(batch.material->values.Version());
            const auto shader = Shader::Find(batch.material->shader);
            moves |= shader && shader->isMoving;
        }
    }
    // The scene only counts as veiled while the veil's opacity stays the same: during a fade, the player still sees the
    // scene.
    isVeiled_ = std::exchange(veil_, veil) == veil && veil > 0;
    std::swap(versions, overlays_);
    return moves || versions != overlays_;
}

}  // namespace engine
