#include "engine/render/SceneDrawing.h"

#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"

namespace engine {

void SceneDrawing::OnPhase(Phase phase) {
    if (phase != Phase::Draw) return;
    FindVisible();
}

void SceneDrawing::Render(const Camera&) {}

void SceneDrawing::FindVisible() {
    for (const Camera* camera : Camera::All()) {
        const View view = View::Of(*camera);
        for (Renderer* renderer : Renderer::All())
            if (!renderer->isSeen_ && (view.layers >> renderer->Owner().Layer() & 1))
                renderer->isSeen_ = view.Sees(renderer->Bounds());
    }
    // Handlers may switch renderers off, so they are told when the list is no longer walked.
    std::vector<Handle<Renderer>> changed;
    for (Renderer* renderer : Renderer::All())
        if (std::exchange(renderer->isSeen_, false) != renderer->isVisible_) changed.emplace_back(renderer);
    for (const auto& renderer : changed) {
        if (!renderer || !renderer->IsActive()) continue;
        renderer->isVisible_ = !renderer->isVisible_;
        Guarded(*renderer, "a change of visibility", [&] { renderer->onVisibleChanged(renderer->isVisible_); });
    }
}

}  // namespace engine
