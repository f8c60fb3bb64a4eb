#pragma once
#include "engine/content/BoundCall.h"
#include "engine/motion/Ease.h"
#include "engine/motion/Tweener.h"

namespace engine {
class CanvasGroup;
}

// How an element of the screen comes and goes. Each kind below knows one motion. The Tween of a window plays all
// that it lists; screens also play some of them by hand, such as one list cell after the other.
class OUIAnimation : public Component {
public:
    Ease easeType = Ease::OutQuart;
    float time = 0.5f;  // seconds

    // Most kinds begin at once; those that can be made to wait say so.
    virtual void OnPlayEnter(float /*waitTimes*/ = 0) {}
    virtual void OnPlayExit() {}
    virtual void OnPlayIdle() {}

private:
    BOUND(OUIAnimation)
};

// Fades in and out, also while the game stands still: some windows have to be answered then.
class OUIAnimationFade : public OUIAnimation {
public:
    Delegate<void()> callbackHandle;  // it has faded out

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationFade)
    CanvasGroup& Group();
    void FadeTo(float alpha);
    Handle<CanvasGroup> canvasGroup;  // unless the template names another, that of its own object
    Tweener mTween;
};

// Slides in to where it stands.
class OUIAnimationMove : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationMove)
    float offsetXValue = -300, offsetYValue = 0;
};

// Slides in to a fixed place, if wanted after a wait, and out again.
class OUIAnimationMoveBack : public OUIAnimation {
public:
    Vector3 toPosition{0};

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationMoveBack)
    Vector3 Outside() const { return {toPosition.x + offsetXValue, toPosition.y + offsetYValue, 0}; }
    float offsetXValue = -300, offsetYValue = 0;
};

// Grows from the size that it has, and shrinks again; also while the game stands still.
class OUIAnimationScale : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationScale)
    void ScaleTo(float size, const BoundCalls& whenDone);

    float FromSize = 0, ToSize = 1;
    BoundCalls CompleteEnterEvent, CompleteExitEvent;
    Tweener mTween;
};

// Pops out of the point that was tapped, and goes back into it.
class OUIAnimationScaleMove : public OUIAnimation {
public:
    Vector3 fromPosition{0};  // in the world

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationScaleMove)
};

// Turns into view.
class OUIAnimationRotation : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationRotation)
    float fromXRotation = 90, fromYRoation = 0;  // degrees
};

// Slides in while it fades in.
class OUIAnimationWithScrollView : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithScrollView)
    Handle<CanvasGroup> canvasGroup;
    float offsetXValue = -300, offsetYValue = 0;
};

// Settles from a little too large while it fades in, if wanted after a wait.
class OUIAnimationWithScrollViewScale : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithScrollViewScale)
    Handle<CanvasGroup> canvasGroup;
    float fromScale = 1.2f, scaleTime = 0.3f;
};

// Lets a row of tabs drop into place, one after the other.
class OUIAnimationWithTabs : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithTabs)
    std::vector<Handle<SceneObject>> TabsObj;
};

// The same, with the content below the tabs sliding in.
class OUIAnimationMenuWithFixedTabs : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationMenuWithFixedTabs)
    Handle<SceneObject> ContentObj;
    float ContentObjOffset = -300;
    Ease ContentEaseType = Ease::OutQuart;
    std::vector<Handle<SceneObject>> TabsObj;
    Ease TabsEaseType = Ease::OutQuart;
};
