#pragma once
#include "engine/Component.h"

namespace engine {

// Fades, locks or opens to touches everything below its object together.
class CanvasGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Group;

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // Off: the controls below do nothing, and no touch reaches what lies there.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    // Off: touches go through to what lies behind.
    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }
    // On: the groups further up do not count.
    bool IgnoresParents() const { return ignoresParents_; }
    void SetIgnoresParents(bool ignores) { ignoresParents_ = ignores; }

    // What an object's own group and those above it come to together.
    struct State {
        float alpha = 1;
        bool interactable = true, catchesTouches = true;
    };
    static State StateOf(const SceneObject& object);
    static bool IsInteractable(const SceneObject& object) { return StateOf(object).interactable; }

private:
    BOUND(CanvasGroup)

    float alpha_ = 1;
    bool interactable_ = true, catchesTouches_ = true, ignoresParents_ = false;
};

}  // namespace engine
