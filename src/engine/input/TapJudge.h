#pragma once
#include <limits>

#include "engine/Engine.h"

namespace engine {

// Judges whether a tap is meant for what is below the finger now. People tap on before they notice what their first tap
// has changed: in a double tap, with many quick taps, or impatiently on a slow connection. So at the place of the last
// tap two rules hold:
// - Once something has changed there, quick taps have no effect until the player pauses.
// - Once the server has responded, no tap has an effect until the player has had time to see it.
// The game reports what has changed, and TouchRouter asks about each press. docs/touches.md lists the cases.
class TapJudge : public Module {
    static constexpr double kTimeToSee = 0.2;  // seconds that a player needs to see the result of an order

public:
    static TapJudge& Current() { return Engine::Get<TapJudge>(); }

    // ---- What has changed on the screen ----

    // To be called when a row has disappeared from a list, and others have moved up. Quick taps anywhere on the list
    // then have no effect, nor has a press that is still held there, unless they are on one of the `kept` objects.
    void NoteGap(SceneObject& list, std::vector<Handle<SceneObject>> kept = {});
    // To be called when a window opens. It shows what has happened, and so ends the longer pause after NoteUsedUp.
    void NoteWindowOpened();
    // To be called when a window closes. Only matters if the last tap was on that window.
    void NoteWindowGone(const SceneObject& window);
    // To be called when a ring or menu of buttons opens over the touched place.
    void NoteRingOpened() { NoteChange(); }

    // ---- What the player has ordered from the server ----

    // To be called when an order has been sent to the server, and when its response has come, before the game reacts to
    // it. If the player has tapped another place meanwhile, the response blocks nothing.
    void NoteOrder();
    void NoteAnswer();
    // To be called when an order has used up the player's last item of a kind. The tapped place then shows a price or
    // another item, so taps there have no effect for a second.
    void NoteUsedUp();
    // To be called by a click that has sent an order for one of several items, before the click returns: the button
    // then offers the same again. A double tap still orders once, but from the third quick tap on, each one counts.
    // This ends with any other change, and with a slow response, because the next tap may be impatient.
    void AllowRepeat() { order_.mayRepeat = true; }

    // Return the real times of the last order at the place of the last tap, and of the last response there.
    double LastOrder() const { return order_.sent; }
    double LastAnswer() const { return order_.answered; }

    // ---- Touches, for TouchRouter ----

    // Returns whether a new press at this point would be meant for the object there; null stands for the ground.
    bool IsMeant(const SceneObject* target, Vector2 point) const;
    // To be called when a finger comes down, after IsMeant.
    void NotePress(Handle<SceneObject> target, Vector2 point, bool isIgnored);
    // To be called when a finger lifts.
    void NoteRelease() { lastTouch_ = Clock::RealTime(); }
    // Returns whether a press on this button is still meant for it when the finger lifts.
    bool IsStillMeant(const SceneObject& button) const { return !HasGone(button) && press_.time >= order_.countsFrom; }

private:
    // The time of an event that hasn't happened yet. All times of this class are real times.
    static constexpr double kNever = std::numeric_limits<double>::lowest();

    // The last press, whether it was ignored or not.
    struct Press {
        double time = kNever;
        bool isQuick = false;  // whether it followed another press at the same place quickly
    };
    struct Gap {
        Handle<SceneObject> list;
        std::vector<Handle<SceneObject>> kept;
    };
    // What the player has pressed last, and what has changed since. An ignored press at the same place doesn't replace
    // it.
    struct Tapped {
        Vector2 point{0};
        Handle<SceneObject> target;
        bool isOnCanvas = false;  // whether the target belongs to a canvas, not to the 3D scene
        bool hasChanged = false;
        std::vector<Gap> gaps;  // lists that have lost a row
    };
    // The last order at that point. A press at another place resets it.
    struct Order {
        double sent = kNever, answered = kNever;
        double countsFrom = kNever;  // presses before have no effect: the player can't have seen the result yet
        bool mayRepeat = false;      // see AllowRepeat
    };

    bool FollowsQuickly() const;
    bool HasGone(const SceneObject& pressed) const;
    void NoteChange();
    void GiveTimeToSee(double seconds);

    double lastTouch_ = kNever;  // when a finger last came down or lifted, anywhere
    Press press_;
    Tapped tapped_;
    Order order_;
};

}  // namespace engine
