#pragma once
#include <limits>

#include "engine/Engine.h"
#include "engine/input/PointerEvent.h"

namespace engine {

struct Touch;

// Passes touches to the objects below them, on canvases and in the 3D scene, and keys to the selected object.
class TouchRouter : public Module {
public:
    static TouchRouter& Current() { return Engine::Get<TouchRouter>(); }
    TouchRouter();

    // Number of reasons to ignore all touches. While it is above 0, touches reach nothing, and no object is found below
    // them.
    static inline int holds = 0;
    static bool IsOn() { return holds == 0; }
    // Points of the screen, in pixels, near which taps reach nothing.
    static inline std::vector<Vector2> heldPlaces;
    static bool IsHeldAt(Vector2 point);

    // Returns whether a graphic on a canvas would catch a touch at the pointer's position. That position stays where
    // the last finger was.
    bool IsOverUI() const;
    // Returns whether the main camera glides so fast that a finger on the scene would only stop it.
    static bool IsSceneGliding();

    // To be called when something has disappeared from a place, such as a row from a list, so that others have moved
    // up.
    // The second tap of a double tap was meant for the previous content, so it has no effect there. A press that is
    // still held there has no effect, either, unless it is on one of the `kept` objects.
    void NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept = {});
    // To be called when a window closes. If the last touch was on that window, the second tap of a double tap has no
    // effect on what was behind it.
    void NoteWindowGone(const SceneObject& window);
    // To be called when a ring of buttons opens over the touched place. The second tap of a double tap has no effect on
    // these buttons.
    void NoteRingOpened() { awaitsPause_ = true; }
    // To be called when an order has been sent to the server (`NoteOrder`) and when its response has arrived
    // (`NoteAnswer`). The second tap of a double tap at this place then has no effect, because it was meant for the
    // previous offer. If the player has touched another place meanwhile, the response blocks nothing.
    void NoteOrder();
    void NoteAnswer();
    // To be called after an order to the server that uses one of several items: the button then offers the same again.
    // A double tap still orders once. From the third quick tap on, all taps count, also the second one and those that
    // came while a response was open: for these, the button is pressed again after the response. This ends when the
    // last item is used up, another item comes to its place, the server refuses an order, a window opens or closes, the
    // player touches something else, or the response takes so long that the next tap may be impatient.
    void AllowRepeat() { isRepeatable_ = true; }
    // Returns the real time at which the last order was sent to the server.
    double LastOrder() const { return ordered_; }
    // Returns whether the last tap repeats an order to the server, at the same place, before the player could see its
    // result. Such a tap is meant for the first order, so it must not pay for what is offered there now. `timeToSee` is
    // the time that the player needs after the response, in seconds.
    bool IsTapTooSoon(double timeToSee = 0.2) const;
    // Returns whether the last tap repeats an order to the server whose response was slow, before the player could see
    // the result. On a fast connection it returns false: a player who taps quickly then wants something several times.
    bool IsImpatientTap() const;
    // To be called when an order to the server has used up the player's last item of a kind. The tapped place then
    // shows a price or another item. Taps there have no effect for a second, so that the player can notice the change.
    void NoteUsedUp();
    // To be called when the server has refused an order. It would refuse its repetition, too.
    void NoteRefusal() { isRepeatable_ = false; }
    // To be called when a window opens. It shows the player the result of the order, so taps count again after
    // `NoteUsedUp`.
    void NoteWindowOpened() {
        usedUp_ = kNever;
        isRepeatable_ = false;
    }
    // Returns whether quick taps at the last place have no effect until the player pauses: a ring of buttons has opened
    // there, or an order that quick taps repeated is no longer offered.
    bool AwaitsPause() const { return awaitsPause_; }
    // Returns whether a press on this object and point would have an effect now.
    bool IsMeant(const SceneObject& target, Vector2 point) const;

    // Returns whether an object of the 3D scene has taken the last tap, or the tap was ignored. Any other tap on the
    // scene is meant for the ground.
    bool HasTappedBody() const { return hasTappedBody_; }

    // Returns the object that gets the keys, such as a text field.
    Handle<SceneObject> Selected() const { return selected_; }
    void Select(Handle<SceneObject> object);

    void OnPhase(Phase phase) override;

private:
    struct Pointer {
        PointerEvent event;
        Handle<SceneObject> touched;  // object below the finger when it went down
        bool isMeant = true;          // false: this touch has no effect, see TouchRouter::IsMeant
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
    void Click(const Handle<SceneObject>& pressed, const PointerEvent& event);
    void CatchUp();
    bool HasGone(const SceneObject& pressed) const;
    void NotePress(Handle<SceneObject> target, Vector2 point, bool isMeant);
    void RouteWheel();
    void RouteKeys();
    void Submit();
    bool IsUsedUp(Vector2 point) const;
    bool IsTappingOn(Vector2 point) const;
    bool MayRepeat() const;
    void EndRepeat();
    bool WasAnswerSlow() const;

    // A time before all others, for events that haven't happened yet.
    static constexpr double kNever = std::numeric_limits<double>::lowest();
    // The last time that a finger came down, and what has changed at the touched place since then. Each press replaces
    // it as a whole.
    struct LastPress {
        double time = kNever;  // real time
        Vector2 point{0};
        Handle<SceneObject> target;
        bool isSeries = false;    // whether this press followed another one at the same place quickly
        std::vector<Gap> gaps;    // places noted by NoteGap
        bool isChanged = false;   // whether the touched place has other content now
        bool isOfferNew = false;  // whether an order to the server may have changed what the touched place offers
    };

    std::vector<std::unique_ptr<Pointer>> pointers_;
    Handle<SceneObject> selected_;
    LastPress press_;
    double lastTouch_ = kNever;  // real time at which a finger last came down or lifted
    double ordered_ = kNever;    // real time at which NoteOrder was last called
    // Real time at which the server's last response arrived. A response doesn't count if the player has touched another
    // place on the screen since the order.
    double answered_ = kNever;
    // Whether quick taps at the place of the last press have no effect until the player has paused.
    bool awaitsPause_ = false;
    bool hasTappedBody_ = false;
    bool isAtOrder_ = false;     // whether the player has touched no other place since the last order to the server
    bool isRepeatable_ = false;  // whether quick taps may repeat the last order to the server, see AllowRepeat
    // Whether one of these quick taps was ignored as the second one of a double tap. The next tap makes it count.
    bool isSkipped_ = false;
    int due_ = 0;  // quick taps on `clicked_` that have not sent their order yet, see AllowRepeat
    Handle<SceneObject> clicked_;
    double usedUp_ = kNever;
};

}  // namespace engine
