#pragma once

class EventTriggerListener;
class GuideManager;
class UIMaskManager;
namespace Ovren::GDS {
class InitialGuide;
}

// Base class of the opening and of the forced tutorial. It covers the whole screen and catches all touches while the
// player may do only one thing. If a touch hits a click area, it operates the control there itself.
class GuideOverlay : public Component {
public:
    using Step = Ref<Ovren::GDS::InitialGuide>;

    // Converts a position in the scene to the world space of the canvas. With `toLocal`, `position` is already on the
    // canvas, and is converted to the local space of the guides' layer.
    static Vector3 TransformUiPosition(Vector3 position, bool toLocal = false);

    // Uses the top bar's back button if the step allows that. Otherwise highlights what the player has to touch.
    void OnBackKey();

    Handle<UIMaskManager> maskManager;  // holds the click areas of the step

protected:
    // ---- Touches of the click areas
    void ListenToTouches();
    void Click();
    static bool HasLifted();  // returns whether the first finger has been lifted in this frame
    void ClickUp();
    virtual void ClickAction();
    virtual void Tapped() = 0;  // called after the player has used the control in a click area; usually ends the step
    virtual void ShowHighlight(Vector3 position, Vector2 size = Vector2(0));

    // ---- The pointer, with the texts of the step. Routines wait in real time, and do nothing once their step is over.
    void InitUiEffect(const Handle<SceneObject>& parent, bool isWorldPosition);
    void InitEffect(const Handle<SceneObject>& transform);
    void InitUIEffect(Vector3 position);
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> parent, double delay);
    // Points at `posArea`, while `clickTran` takes the tap.
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> clickTran, Handle<SceneObject> parent,
                         double delay);
    // Places the pointer inside `parent`, so that the pointer moves along with it.
    Routine InitUIEffect(Vector3 pos0, Handle<SceneObject> pos, Handle<SceneObject> parent, double delay);
    // Points at a place in the scene, with the pointer's own button as click area.
    void OfferTapAt(Vector3 scenePosition);
    void AddClickArea(const Handle<SceneObject>& area);

    // Returns a function that calls `action`, unless the step has ended by then. It is meant for actions that run
    // later, for example after the camera's flight.
    std::function<void()> InThisStep(std::function<void()> action);
    void EndStep() { ++stepsEnded_; }
    int StepsEnded() const { return stepsEnded_; }

    Step guide;  // the running step
    Handle<GuideManager> guideManager;
    Handle<EventTriggerListener> trigger;
    Handle<UIRect> ActionTransform;  // the click area in which the finger went down

private:
    BOUND(GuideOverlay)
    void NullAction();

    int stepsEnded_ = 0;
};
