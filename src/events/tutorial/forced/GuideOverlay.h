#pragma once

class EventTriggerListener;
class GuideManager;
class UIMaskManager;
namespace Ovren::GDS {
class InitialGuide;
}

// Covers the whole screen while a guide allows only one action. It catches all touches. If a touch hits a click area,
// it operates the control there itself. Base of the opening and of the forced tutorial.
class GuideOverlay : public Component {
public:
    using Step = Ref<Ovren::GDS::InitialGuide>;

    // Converts a place in the scene to the guides' layer. With `toLocal`, converts from the canvas's world to that
    // layer's own space.
    static Vector3 TransformUiPosition(Vector3 position, bool toLocal = false);

    Handle<UIMaskManager> maskManager;  // holds the click areas of the step

protected:
    // ---- Touches of the click areas
    void ListenToTouches();
    void Click();
    static bool HasLifted();  // returns whether the first finger has been lifted in this frame
    void ClickUp();
    virtual void ClickAction();
    virtual void Tapped() = 0;  // called when the control in a click area has been used
    virtual void ShowHighlight(Vector3 position);

    // ---- The pointer, with the texts of the step. Routines wait in real time, and do nothing once their step is over.
    void InitUiEffect(const Handle<SceneObject>& parent, bool isWorldPosition);
    void InitEffect(const Handle<SceneObject>& transform);
    void InitUIEffect(Vector3 position);
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> parent, double delay);
    // Points at one element while another one takes the tap.
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> clickTran, Handle<SceneObject> parent,
                         double delay);
    // Places the pointer inside `parent`, so that the pointer moves along with it.
    Routine InitUIEffect(Vector3 pos0, Handle<SceneObject> pos, Handle<SceneObject> parent, double delay);
    // Points at a place in the scene, with the pointer's own button as click area.
    void OfferTapAt(Vector3 scenePosition);
    void AddClickArea(const Handle<SceneObject>& area);

    // Wraps an action that runs later, for example after the camera's flight. It does nothing if the step has ended by
    // then.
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
