#pragma once
#include "engine/Engine.h"
#include "engine/input/PointerEvent.h"
#include "engine/input/TouchHold.h"

namespace engine {

class Control;
struct Touch;

// Passes touches to the objects below them, on canvases and in the 3D scene, and keys to the selected object.
class TouchRouter : public Module {
public:
    static TouchRouter& Current() { return Engine::Get<TouchRouter>(); }
    void Route();  // called by Input in each frame, when it has the frame's touches and keys

    // Returns whether touches reach anything. While a TouchHold blocks everything, no object is found below a finger. A
    // finger that was down before can still drag on a canvas, and the selected object gets keys until the next touch.
    static bool IsOn() { return !TouchHold::IsEverythingHeld(); }

    // Returns whether a graphic on a canvas would catch a touch at the pointer's position. That position is the first
    // finger's, and stays where the last one was.
    bool IsOverUI() const;
    // Returns whether the main camera glides so fast that a finger on the scene would only stop it.
    static bool IsSceneGliding();

    // Returns whether a press on this object and point would count now; null stands for the ground.
    static bool CanPress(const SceneObject* target, Vector2 point);
    // Returns whether the last press of a finger was ignored, because it didn't count (CanPress).
    bool WasIgnored() const { return wasIgnored_; }

    // Returns whether an object of the 3D scene has taken the last tap. If not, the tap is meant for the ground. Only
    // the world map asks; the city finds the touched things itself (EntityTouchController).
    bool HasTappedBody() const { return hasTappedBody_; }

    // Emitted after the player has pressed a button or switched a toggle, and its calls have returned.
    Signal<const Control&> onControlUsed;

    // Returns the object that gets the keys, such as a text field.
    Handle<SceneObject> Selected() const { return selected_; }
    void Select(Handle<SceneObject> object);

private:
    struct Pointer {
        PointerEvent event;
        Handle<SceneObject> touched;  // object below the finger when it went down
        std::vector<Handle<SceneObject>> entered;
    };
    Pointer& PointerOf(int finger);
    Handle<SceneObject> TargetAt(Vector2 screenPoint) const;

    void Follow(const Touch& touch);
    void Hover(Pointer& pointer, Handle<SceneObject> target);
    static void LetGo(PointerEvent& event);
    void Press(Pointer& pointer);
    void Drag(Pointer& pointer);
    void Release(Pointer& pointer, const Touch& touch);
    void RouteWheel();
    void RouteKeys();
    void Submit();

    std::vector<std::unique_ptr<Pointer>> pointers_;
    Handle<SceneObject> selected_;
    bool wasIgnored_ = false;
    bool hasTappedBody_ = false;
};

}  // namespace engine
