#pragma once

namespace engine {

// Settings for its object and everything below: the opacity, whether controls work, and whether touches go through to
// the graphics behind.
class CanvasGroup : public Component {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Group;

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    // If false, the controls of this object and below it are disabled, so that touching them has no effect.
    bool IsInteractable() const { return interactable_; }
    void SetInteractable(bool interactable) { interactable_ = interactable; }
    // If false, touches go through to the graphics behind.
    bool CatchesTouches() const { return catchesTouches_; }
    void SetCatchesTouches(bool catches) { catchesTouches_ = catches; }
    // If true, groups further up have no effect on this object and those below it.
    bool IgnoresParents() const { return ignoresParents_; }
    void SetIgnoresParents(bool ignores) { ignoresParents_ = ignores; }

    // The combined effect of an object's own group and the groups above it.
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
