#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/SceneObject.h"

// Something could not be done; the text says what was on the screen instead.
class PlayError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Plays the game by itself, with fingers and eyes like a player's: in tests, and for the tour of all screens.
//
//     AutoPlayer player;
//     player.Tap("Shop");
//     player.Type("HeroName", "Ada");
//     player.Tap("Sword/Buy#2");
//     player.WaitFor("Not enough gold");
//
// An element is named by its object's name or by the text that it shows. "Sword/Buy" is a Buy somewhere inside
// Sword, "Buy#2" the second one that can be seen. The player waits until an element is there and can be touched.
// The clock must have been set by hand (Clock::SetManual); it runs as far as the player plays.
class AutoPlayer {
public:
    float frameTime = 1.0f / 30;
    double patience = 15;  // seconds that it waits for something
    // Whether a text on the screen is how the game's language says the one that is looked for. None: it has to be the
    // same.
    static inline std::function<bool(const std::string& shown, std::string_view wanted)> means;

    // How people tap: they are down for a moment, and roll meanwhile. The environment variable HANDS names others.
    struct Hands {
        float shortest, longest;        // seconds
        float leastRoll, farthestRoll;  // see FingerPixel
    };
    static Hands hands;

    // Where to put a finger: on an element, an object or a point of the screen.
    class Place {
    public:
        Place(const char* element) : element_(element) {}
        Place(std::string element) : element_(std::move(element)) {}
        Place(Handle<SceneObject> object) : object_(std::move(object)) {}
        Place(Vector2 point) : point_(point) {}

    private:
        friend class AutoPlayer;
        std::string element_;
        Handle<SceneObject> object_;
        Vector2 point_{0};
    };

    // ---- Touching
    void Tap(const Place& place);       // waits until a tap there counts
    void TapTwice(const Place& place);  // the second half goes to the same point, whatever stands there by then
    void Hold(const Place& place, double seconds);
    void Drag(const Place& from, const Place& to, double seconds = 0.4);  // rests before it lets go
    void Swipe(const Place& from, Vector2 way, double seconds = 0.15);    // lets go while it moves
    void Pinch(const Place& center, float fromGap, float toGap, double seconds = 0.4);
    // Drags a list until the element comes into view.
    void ScrollTo(std::string_view element, std::string_view list);
    // Replaces what stands in a text field; the text may end with "\n" for the Return key.
    void Type(const Place& field, std::string_view text);
    void Press(const std::string& key);

    // ---- Looking
    Handle<SceneObject> Find(std::string_view element);  // waits for it
    // Whether it can be seen now, with nothing over it that catches touches.
    bool Sees(std::string_view element) const;
    void WaitFor(std::string_view element) { Find(element); }
    void WaitUntilGone(std::string_view element);
    void WaitUntil(const std::function<bool()>& condition, std::string_view what);
    // The texts and controls that can be seen.
    std::string Describe() const;
    // What the screen shows, as a PNG file. Without a graphics device nothing is written, and the log says so.
    void TakePicture(const std::string& file) const;

    // ---- Letting time pass
    void Step(int frames = 1);
    void Wait(double seconds);

private:
    Vector2 PointFor(const Place& place);
    void MoveFinger(int finger, Vector2 from, Vector2 to, double seconds);
};
