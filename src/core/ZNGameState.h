#pragma once
#include "core/TouchHold.h"
#include "core/ZNGestureEvent.h"

namespace engine {
class Camera;
}

// How fine the picture is, from the coarsest on.
enum class ChangeImageQuality : int32_t { Level0 = 0, Level1 = 1, Level2 = 2, Level3 = 3, Level4 = 4 };

// Decides which gestures are meant for the scene. A touch goes to the things that lie under the finger, until one has
// taken it; then, like drags and pinches, to the components of the main camera that are IGestureListeners.
class ZNGameState : public Component, public IGestureListener {
public:
    bool HandleGesture(const ZNGestureEvent& gesture) override;

    static bool TouchEnable() { return !TouchHold::IsSceneHeld(); }
    void SetTouchEnable(bool isOn);  // for patches: whether the scene gets touches

    void ActiveTouch();  // finds the listeners of this scene
    void Init();         // another scene is there: the first city after the tutorial is announced

    // A list for others to read, each listener once. Gestures go only to those that ActiveTouch has found.
    void AddListener(const Handle<IGestureListener>& listener);
    void RemoveListener(const Handle<IGestureListener>& listener);
    const std::vector<Handle<IGestureListener>>& Listeners() const { return _orderedListeners; }

    // Makes the picture as fine as the player has chosen. Without `applyAll`, only its size.
    static void SetGameQuality(bool applyAll = true);

private:
    BOUND(ZNGameState)
    bool PassesTapTest(const ZNGestureEvent& gesture);
    void InitGameState();

    std::optional<TouchHold> hold_;  // while a patch has switched the touches off
    bool _is3DTouchDown = false;     // a finger has gone down on the scene, and may become a tap
    Vector2 _touchPoint{0};
    bool isUITouched_ = false;                                  // it has gone down on a canvas
    double uiTouched_ = std::numeric_limits<double>::lowest();  // when one has last been there
    std::map<eTouchType, Handle<IGestureListener>> _listenerDict;
    Handle<Camera> camera_;  // on which they were found
    std::vector<Handle<IGestureListener>> _orderedListeners;
};
