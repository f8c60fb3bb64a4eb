#pragma once
#include "engine/Engine.h"

namespace engine {

class Camera;

// Draws every frame what the cameras see and, over it, the canvases of the screen. Without a graphics device
// it only finds out what is in view.
class SceneDrawing : public Module {
public:
    void OnPhase(Phase phase) override;
    void Render(const Camera& camera);

private:
    void FindVisible();
};

}  // namespace engine
