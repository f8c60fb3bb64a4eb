#include "engine/input/PointerEvent.h"
#include "engine/input/TouchRouter.h"

// Holds what lies over the scene and moves along with it, such as names and bubbles.
class SceneOverlay : public Component, public PointerHandler {
public:
    bool IsGliding() const override { return TouchRouter::IsSceneGliding(); }

private:
    BOUND(SceneOverlay)
};
BIND(SceneOverlay)
