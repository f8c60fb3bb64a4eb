#pragma once
#include <limits>

#include "engine/Engine.h"

namespace engine {

// Judges whether a tap is meant for what is below the finger now. It may be meant for what was there before: as the
// second tap of a double tap, as an impatient tap on a slow connection, or as one of many quick taps. Such taps are
// ignored, but of the quick ones that use items one by one, it keeps the clicks and makes them later (AllowRepeat).
// The game reports what has changed, and TouchRouter asks about each press. docs/touches.md has a table of the rules.
class TapJudge : public Module {
    // Seconds that a player needs to see the result of an order.
    static constexpr double kTimeToSee = 0.2;
    // Seconds after the response to an order, or after a window has opened or closed, in which quick taps still belong
    // to the tap that has caused it.
    static constexpr double kTimeToReact = 0.5;

public:
    static TapJudge& Current() { return Engine::Get<TapJudge>(); }

    // ---- What has changed on the screen ----

    // To be called when something has disappeared from a place, such as a row from a list, and others have moved up.
    // The second tap of a double tap was meant for the previous content, so it has no effect there. A press that is
    // still held there has no effect, either, unless it is on one of the `kept` objects.
    void NoteGap(SceneObject& place, std::vector<Handle<SceneObject>> kept = {});
    // To be called when a window opens. It shows the player the result of the order, so taps count again after
    // `NoteUsedUp`, except quick ones that were meant for what the window covers.
    void NoteWindowOpened();
    // To be called when a window closes. If the last touch was on that window, the second tap of a double tap has no
    // effect on what was behind it. No call is needed if only the scene was behind it.
    void NoteWindowGone(const SceneObject& window);
    // To be called when a ring of buttons opens over the touched place. Quick taps have no effect on these buttons.
    void NoteRingOpened() { lastPress_.needed = Pause::LongerThanQuickTaps; }

    // ---- What the player has ordered from the server ----
    // The calls come in this order: the click sends the order (NoteOrder) and may call AllowRepeat. When the response
    // arrives, the game reacts to it (NoteUsedUp, NoteRefusal, a window opens or closes); then NoteAnswer is called.

    // To be called when an order has been sent to the server (`NoteOrder`) and when its response has arrived
    // (`NoteAnswer`). The second tap of a double tap at this place then has no effect, because it was meant for the
    // previous offer. If the player has touched another place meanwhile, the response blocks nothing.
    void NoteOrder();
    void NoteAnswer();
    // To be called when the server has refused an order. It would refuse its repetition, too. The response has arrived
    // then, although NoteAnswer is called only later.
    void NoteRefusal();
    // To be called when an order to the server has used up the player's last item of a kind. The tapped place then
    // shows a price or another item. Taps there have no effect for a second, so that the player can notice the change.
    void NoteUsedUp();
    // To be called by a click that has sent an order for one of several items, before the click returns: the button
    // then offers the same again. A double tap still orders once. From the third quick tap on, all taps count, also the
    // second one and those that came while a response was open: for these, the button is pressed again after the
    // response. This ends when the last item is used up, another item comes to its place, the server refuses an order,
    // a window opens or closes, the player touches something else, or the response takes so long that the next tap may
    // be impatient.
    void AllowRepeat() { repeats_.isAllowed = true; }

    // Returns the real time of the last order to the server at the place of the last tap.
    double LastOrder() const { return order_.sent; }
    // Returns whether the last tap repeats an order to the server, at the same place, before the player could see its
    // result. Such a tap is meant for the first order, so it must not pay for what is offered there now. IsMeant lets
    // it through if a slow response came between the taps, so buttons that must not pay twice have to ask. `timeToSee`
    // is the time that the player needs after the response, in seconds. A response that is still open doesn't count: if
    // the player sends an equal request meanwhile, `SendOrder` drops it.
    bool IsTapTooSoon(double timeToSee = kTimeToSee) const;

    // ---- Touches, for TouchRouter ----

    // Returns whether a press at this point would be meant for the object there; null stands for the ground.
    bool IsMeant(const SceneObject* target, Vector2 point) const;
    // To be called when a finger comes down.
    void NotePress(Handle<SceneObject> target, Vector2 point, bool isIgnored);
    // To be called when a finger lifts.
    void NoteRelease() { lastPress_.lastTouch = Clock::RealTime(); }
    // Returns whether a press on this button is still meant for it when the finger lifts.
    bool IsStillMeant(const SceneObject& button) const {
        return !HasGone(button) && lastPress_.time >= order_.countsFrom;
    }
    // Clicks a button by calling `click`. A click that repeats an order waits for the response, see AllowRepeat.
    void Click(const Handle<SceneObject>& button, std::function<void()> click);
    // To be called in each frame. Makes the next click that has waited for a response.
    void CatchUp();

private:
    // The time of an event that hasn't happened yet. All times of this class are real times.
    static constexpr double kNever = std::numeric_limits<double>::lowest();

    // How long the player has to pause before the next tap at the same place has an effect. LongerThanQuickTaps only
    // asks for more than LongerThanDoubleTap if the last tap was a quick one.
    enum class Pause { None, LongerThanDoubleTap, LongerThanQuickTaps };

    struct Gap {
        Handle<SceneObject> place;
        std::vector<Handle<SceneObject>> kept;
    };
    // The last time that a finger came down, and what has changed on the screen since then. Each press replaces it as a
    // whole.
    struct Press {
        double time = kNever;
        double lastTouch = kNever;  // when a finger last came down or lifted
        Vector2 point{0};
        Handle<SceneObject> target;
        bool isOnCanvas = false;  // whether the target belongs to a canvas, not to the 3D scene
        bool isQuick = false;     // whether it followed another press at the same place quickly
        std::vector<Gap> gaps;    // places noted by NoteGap
        Pause needed = Pause::None;
    };
    // The last order to the server at the place of the last press. A press at another place resets it.
    struct Order {
        double sent = kNever, answered = kNever;
        double countsFrom = kNever;  // presses before have no effect: the player can't have noticed the result yet
        bool Exists() const { return sent != kNever; }
        bool IsOpen() const { return answered < sent; }
        // Returns whether the player can notice that the response takes time.
        bool IsSlow() const { return (IsOpen() ? Clock::RealTime() : answered) - sent >= 0.35; }
    };
    // The clicks that repeat an order. An example, with quick taps on a button that uses one of several items:
    // 1st tap: is clicked. The click sends the order and calls AllowRepeat.      isAllowed = true
    // 2nd tap: is ignored, because it may be the second half of a double tap.    hasSkipped = true
    // 3rd tap: shows that the player meant the 2nd one, too, so it counts twice. due = 2, hasSkipped = false
    // 4th tap: counts once.                                                      due grows by 1
    // CatchUp makes one of the clicks that are due after each response. Each click has to allow the next one again.
    struct Repeats {
        bool isAllowed = false;  // set by AllowRepeat, until EndRepeats
        Handle<SceneObject> button;
        std::function<void()> click;
        int due = 0;  // clicks that wait for a response; CatchUp drops them if they may no longer repeat the order
        // Whether a quick tap was ignored as the second one of a double tap. The next one makes it count.
        bool hasSkipped = false;
    };

    bool MayRepeat() const { return repeats_.isAllowed && !order_.IsSlow(); }
    void GiveTimeToSee(double seconds);
    void Need(Pause pause) { lastPress_.needed = std::max(lastPress_.needed, pause); }
    bool HasGone(const SceneObject& pressed) const;
    void ClickOnce();
    void EndRepeats(Pause needed);

    Press lastPress_;
    // When a window last opened, or closed below the last touch. Asked for the third of three quick taps.
    double windowChanged_ = kNever;
    Order order_;
    Repeats repeats_;
};

}  // namespace engine
