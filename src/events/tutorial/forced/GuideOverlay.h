#pragma once

class EventTriggerListener;
class GuideManager;
class UIMaskManager;
namespace Ovren::GDS {
class InitialGuide;
}

// Lies over the whole screen while a guide allows one thing only. It swallows all touches; for one that hits a click
// area, it works the control there itself. The opening and the forced tutorial are built on it.
class GuideOverlay : public Component {
public:
    using Step = Ref<Ovren::GDS::InitialGuide>;

    // From the scene onto the guides' layer; with `toLocal`, from the canvas's world into that layer's own space.
    static Vector3 TransformUiPosition(Vector3 position, bool toLocal = false);

    Handle<UIMaskManager> maskManager;  // the click areas of the step

protected:
    // ---- Touches
    void ListenToTouches();
    void Click();
    void ClickUp();
    virtual void ClickAction();
    virtual void Tapped() = 0;  // the control in a click area has been worked
    virtual void ShowHighlight(Vector3 position);

    // ---- The pointer, with the texts of the step. Routines wait in real time, and do nothing once their step is over.
    void InitUiEffect(const Handle<SceneObject>& parent, bool isWorldPosition);
    void InitEffect(const Handle<SceneObject>& transform);
    void InitUIEffect(Vector3 position);
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> parent, double delay);
    // Points at one thing, while another one takes the tap.
    Routine InitUIEffect(Handle<SceneObject> posArea, Handle<SceneObject> clickTran, Handle<SceneObject> parent,
                         double delay);
    // Stands inside `parent`, and moves with it.
    Routine InitUIEffect(Vector3 pos0, Handle<SceneObject> pos, Handle<SceneObject> parent, double delay);
    void OfferTapAt(Vector3 scenePosition);  // the pointer's own button is the click area
    void AddClickArea(const Handle<SceneObject>& area);

    // For what comes later, such as the end of the camera's flight: it is dropped when the step is over by then.
    std::function<void()> InThisStep(std::function<void()> action);
    void EndStep() { ++stepsEnded_; }
    int StepsEnded() const { return stepsEnded_; }

    Step guide;  // the step that runs
    Handle<GuideManager> guideManager;
    Handle<EventTriggerListener> trigger;
    Handle<UIRect> ActionTransform;  // the click area in which the finger went down

private:
    BOUND(GuideOverlay)
    void NullAction();

    int stepsEnded_ = 0;
};
