#include "core/SceneOverlay.h"

#include "engine/input/TouchRouter.h"

BIND(SceneOverlay)

bool SceneOverlay::IsGliding() const { return TouchRouter::IsSceneGliding(); }
