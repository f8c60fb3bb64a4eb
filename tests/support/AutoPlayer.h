#pragma once
#include <stdexcept>

// Thrown when an action isn't possible; the message describes what was on the screen instead.
class PlayError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Plays the game automatically, with touches and views like a player's. Used in tests and for the tour of all screens.
//
//     AutoPlayer player;
//     player.Tap("Shop");
//     player.Type("HeroName", "Ada");
//     player.Tap("Sword/Buy#2");
//     player.WaitFor("Not enough gold");
//
// An element is found by its object's name or by the text that it shows. "Sword/Buy" means an element Buy somewhere
// inside Sword, "Buy#2" the second visible one. Each action waits until its element is there and can be touched.
// The clock must have been stopped with Clock::SetManual; the actions of the player advance it.
class AutoPlayer {
public:
    float frameTime = 1.0f / 30;
    double patience = 15;  // seconds to wait for something before giving up
    // Returns whether a shown text is the translation of the wanted one. If empty, both texts have to be the same.
    static inline std::function<bool(const std::string& shown, std::string_view wanted)> means;

    // How people tap: the finger is down for a moment and rolls meanwhile. The environment variable HANDS chooses
    // others.
    struct Hands {
        float shortest, longest;        // duration of a tap in seconds
        float leastRoll, farthestRoll;  // distance that the finger rolls; for the unit see FingerPixel
        int taps = 1;                   // number of quick taps instead of one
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
    void Tap(const Place& place);  // waits until a tap there has an effect
    // The second tap goes to the same point, even if something else is there by that time.
    void TapTwice(const Place& place);
    void Hold(const Place& place, double seconds);
    void Drag(const Place& from, const Place& to, double seconds = 0.4);  // the finger rests before it lifts
    void Swipe(const Place& from, Vector2 way, double seconds = 0.15);    // the finger lifts while it is moving
    void Pinch(const Place& center, float fromGap, float toGap, double seconds = 0.4);
    // Drags a list until the element comes into view.
    void ScrollTo(std::string_view element, std::string_view list);
    // Replaces what stands in a text field; the text may end with "\n" for the Return key.
    void Type(const Place& field, std::string_view text);
    void Press(const std::string& key);

    // ---- Looking at the screen
    Handle<SceneObject> Find(std::string_view element);  // waits until the element is visible
    // Returns whether the element is visible now, with nothing in front of it that catches touches.
    bool Sees(std::string_view element) const;
    void WaitFor(std::string_view element) { Find(element); }
    void WaitUntilGone(std::string_view element);
    void WaitUntil(const std::function<bool()>& condition, std::string_view what);
    // The texts and controls that can be seen.
    std::string Describe() const;
    // Writes the screen to a PNG file. Without a graphics device it writes nothing but a warning in the log.
    void TakePicture(const std::string& file) const;

    // ---- Time
    void Step(int frames = 1);
    void Wait(double seconds);

private:
    Vector2 PointFor(const Place& place);
    void MoveFinger(int finger, Vector2 from, Vector2 to, double seconds);
};
