/*
 * Combines the enabled groups on the way from an object up to the root: opacities are multiplied,
 * and each of the two switches stays on only if no group visited turns it off.
 */
#include "engine/canvas/CanvasGroup.h"

namespace engine {

BIND(CanvasGroup, alpha_, interactable_, catchesTouches_, ignoresParents_)

CanvasGroup::State CanvasGroup::StateOf(const SceneObject& object) {
    State state;
    for (Handle<SceneObject> at = const_cast<SceneObject*>(&object); at; at = at->Parent())
        for (const Component* component : at->Components()) {
            if (component->GetClass()->canvasRole != CanvasRole::Group || !component->IsEnabled()) continue;
            const auto& group = static_cast<const CanvasGroup&>(*component);
            state.alpha *= group.alpha_;
            state.interactable &= group.interactable_;
            state.catchesTouches &= group.catchesTouches_;
            // This group's own settings are already included here.
            if (group.ignoresParents_) return state;
        }
    return state;
}

}  // namespace engine
