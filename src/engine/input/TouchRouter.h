#pragma once
#include <limits>

#include "engine/Engine.h"
#include "engine/input/PointerEvent.h"

namespace engine {

struct Touch;

// Takes touches to the objects below them, on canvases and in space, and the keys to the selected object.
class TouchRouter : public Module {
public:
    static TouchRouter& Current() { return Engine::Get<TouchRouter>(); }
    TouchRouter();

    // As long as there are any, touches reach nothing, and nothing is found under them.
    static inline int holds = 0;
    static bool IsOn() { return holds == 0; }

    // Whether something on a canvas would catch a touch at the pointer's place, which stays where the last
    // finger was.
    bool IsOverUI() const;
    // Whether a finger that comes down on the scene only stops the main camera.
    static bool IsSceneGliding();

    // Tells that something is gone from this place, such as a row from a list, and others have moved up. The second
    // half of a double tap was meant for what stood under the finger before, so it reaches nothing there. Of what is
    // pressed meanwhile, only the `kept` ones still show what they did.
    void NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept = {}) {
        gaps_.push_back({&place, std::move(kept)});
    }
    // The same for a whole window. If it was the one that has been touched, what lay behind it there is not meant.
    void NoteWindowGone(const SceneObject& window) { isChanged_ |= lastTouched_ && lastTouched_->IsInside(window); }
    // The same for a ring of buttons that opens over what has been touched.
    void NoteRingOpened() { isChanged_ = isRingNew_ = true; }
    // The same for an order, when it goes out and when it is carried out: what is offered there afterwards is not what
    // he has tapped. Whoever taps something else meanwhile is not held up by the answer.
    void NoteOrder() { isChanged_ = isAtOrder_ = true; }
    void NoteAnswer();
    // Returns whether the last tap repeats an order at the same place before the player could see its result. Such a
    // tap is meant for the first order, so it must not pay for what is offered there now.
    bool IsTapTooSoon() const;
    // His order has taken the last one of something, and its price or the next thing stands where he tapped. Whoever
    // taps on and on needs longer to notice that than a double tap takes.
    void NoteUsedUp();
    void NoteWindowOpened() { usedUp_ = kNever; }                  // which shows him what has come of it
    bool IsMeant(const SceneObject& target, Vector2 point) const;  // whether a press on it there would count now

    // Returns whether the last tap is used up: a thing in space has taken it, or it was ignored. Any other tap on the
    // scene is for the ground.
    bool HasTappedBody() const { return hasTappedBody_; }

    // The object that gets the keys, such as a text field.
    Handle<SceneObject> Selected() const { return selected_; }
    void Select(Handle<SceneObject> object);

    void OnPhase(Phase phase) override;

private:
    struct Pointer {
        PointerEvent event;
        Handle<SceneObject> touched;  // what was under it when it went down
        bool isMeant = true;          // false: this touch is ignored, see TouchRouter::IsMeant
        std::vector<Handle<SceneObject>> entered;
    };
    struct Gap {
        Handle<SceneObject> place;
        std::vector<Handle<SceneObject>> kept;
    };
    Pointer& PointerOf(int finger);
    Handle<SceneObject> TargetAt(Vector2 screenPoint) const;

    void Follow(const Touch& touch);
    void Hover(Pointer& pointer, Handle<SceneObject> target);
    void Press(Pointer& pointer);
    void Drag(Pointer& pointer);
    void Release(Pointer& pointer, bool cancelled);
    bool HasGone(const SceneObject& pressed) const;
    void NotePress(Handle<SceneObject> target, Vector2 point, bool isMeant);
    void RouteWheel();
    void RouteKeys();
    void Submit();
    bool IsUsedUp(Vector2 point) const;

    std::vector<std::unique_ptr<Pointer>> pointers_;
    Handle<SceneObject> selected_;
    static constexpr double kNever = std::numeric_limits<double>::lowest();  // in real time, as these are
    double lastTouch_ = kNever;                                              // when one was last down
    double lastPress_ = kNever;                                              // when a finger last came down
    double answered_ = kNever;  // when the last order from this place was answered
    Vector2 lastPoint_{0};
    Handle<SceneObject> lastTouched_;
    std::vector<Gap> gaps_;   // since then
    bool isChanged_ = false;  // what stands at that place
    bool isRingNew_ = false;  // a ring of buttons has opened, and no touch has counted since then
    bool hasTappedBody_ = false;
    bool isAtOrder_ = false;  // he has touched no other place since his last order
    double usedUp_ = kNever;
};

}  // namespace engine
