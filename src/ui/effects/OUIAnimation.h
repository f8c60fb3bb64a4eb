#pragma once

// An animation with which an element of the screen appears and disappears. Each derived class has one kind of motion.
// The Tween of a window plays all animations that it lists. Screens also play some of them directly, such as one list
// cell after the other.
class OUIAnimation : public Component {
public:
    Ease easeType = Ease::OutQuart;
    float time = 0.5f;  // duration in seconds

    // Plays the animation with which the element appears. `waitTimes` is a delay in seconds. Only some animations
    // support it; their comments say so.
    virtual void OnPlayEnter(float /*waitTimes*/ = 0) {}
    virtual void OnPlayExit() {}
    virtual void OnPlayIdle() {}

protected:
    Tweener mTween;  // the running animation; used where a new animation has to stop the previous one

private:
    BOUND(OUIAnimation)
};

// Fades its element in and out. This works even while the game is paused, because the player must answer some windows
// during a pause.
class OUIAnimationFade : public OUIAnimation {
public:
    Delegate<void()> callbackHandle;  // called when the element has faded out

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationFade)
    CanvasGroup& Group();
    void FadeTo(float alpha);
    Handle<CanvasGroup> canvasGroup;  // its own object's canvas group, unless the XML names another
};

// Moves its element aside, and lets it slide back to where it was.
class OUIAnimationMove : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationMove)
    float offsetXValue = -300, offsetYValue = 0;
};

// Slides its element to the fixed position `toPosition`, after `waitTimes` seconds, and out again.
class OUIAnimationMoveBack : public OUIAnimation {
public:
    Vector3 toPosition{0};

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationMoveBack)
    Vector3 Outside() const { return {toPosition.x + offsetXValue, toPosition.y + offsetYValue, 0}; }
    void Slide(Vector3 from, Vector3 to, float waitTimes);
    float offsetXValue = -300, offsetYValue = 0;
};

// Lets its element grow from the present size to ToSize, and shrink to FromSize. This works even while the game is
// paused.
class OUIAnimationScale : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationScale)
    void ScaleTo(float size, const BoundCalls& whenDone);

    float FromSize = 0, ToSize = 1;
    BoundCalls CompleteEnterEvent, CompleteExitEvent;
};

// Lets its element grow out of the tapped point, and shrink back into it.
class OUIAnimationScaleMove : public OUIAnimation {
public:
    Vector3 fromPosition{0};  // the tapped point, in world space

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationScaleMove)
};

// Rotates its element into view.
class OUIAnimationRotation : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationRotation)
    float fromXRotation = 90, fromYRoation = 0;  // rotation at the start, in degrees
};

// Slides its element in while it fades in.
class OUIAnimationWithScrollView : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithScrollView)
    Handle<CanvasGroup> canvasGroup;
    float offsetXValue = -300, offsetYValue = 0;
};

// Lets its element shrink from a slightly larger size while it fades in, after `waitTimes`.
class OUIAnimationWithScrollViewScale : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithScrollViewScale)
    Handle<CanvasGroup> canvasGroup;
    float fromScale = 1.2f, scaleTime = 0.3f;
};

// Lets a row of tabs drop into place. They start together, and each arrives later than the one before it.
class OUIAnimationWithTabs : public OUIAnimation {
public:
    void OnPlayEnter(float waitTimes = 0) override;

private:
    BOUND(OUIAnimationWithTabs)
    std::vector<Handle<SceneObject>> TabsObj;
};

// Drops a row of tabs into place, while the content below them slides in.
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
