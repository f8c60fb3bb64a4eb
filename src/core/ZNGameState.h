#pragma once
#include "engine/input/TouchHold.h"
#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// The quality of the picture; Level0 is the lowest.
enum class ChangeImageQuality : int32_t { Level0 = 0, Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4 };

// Decides which gestures are meant for the scene. A touch goes to the objects under the finger. If none of them takes
// it, it goes to the IGestureListeners of the main camera. Drags and pinches go only to those listeners.
class ZNGameState : public Component, public IGestureListener {
public:
    bool HandleGesture(const ZNGestureEvent& gesture) override;

    static bool TouchEnable() { return !TouchHold::IsSceneHeld(); }
    void SetTouchEnable(bool isOn);  // for patches: switches the scene's touches on or off

    void ActiveTouch();  // finds the components that receive the gestures of this scene
    // Called after a change of scene. When the city is shown for the first time since the login, sends the events that
    // start its popups, unless the tutorial is running. In all other cases calls ActiveTouch.
    void Init();

    // Adds to the list of Listeners(), each listener once. Gestures go only to the listeners that ActiveTouch has
    // found.
    void AddListener(const Handle<IGestureListener>& listener);
    void RemoveListener(const Handle<IGestureListener>& listener);
    const std::vector<Handle<IGestureListener>>& Listeners() const { return _orderedListeners; }

    // Applies the image quality that the player has chosen. Without `applyAll`, only the resolution.
    static void SetGameQuality(bool applyAll = true);

private:
    BOUND(ZNGameState)
    bool PassesTapTest(const ZNGestureEvent& gesture);
    void InitGameState();

    std::optional<TouchHold> hold_;  // exists while a patch has switched the touches of the scene off
    bool _is3DTouchDown = false;     // whether the finger that went down on the scene may still tap something there
    std::map<eTouchType, Handle<IGestureListener>> _listenerDict;
    // The main camera whose gesture listeners are in `_listenerDict`. If another camera becomes the main one, the
    // listeners are collected again.
    Handle<Camera> camera_;
    std::vector<Handle<IGestureListener>> _orderedListeners;
};
