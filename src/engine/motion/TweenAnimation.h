#pragma once
#include "engine/content/BoundCall.h"
#include "engine/motion/Tweener.h"

namespace engine {

// A tween that an XML file defines for an object:
//
//     <TweenAnimation kind="MoveAnchored" from="0 -300" duration="0.4" ease="OutBack" complete="OnShown"/>
//
// It changes a value from `from` to `to`. If one of them is missing, the object's value at the first start is used.
class TweenAnimation : public Component {
public:
    enum class Kind { Move, MoveLocal, MoveAnchored, Scale, RotateLocal, Resize, Fade, Color };

    std::string id;  // name by which RestartById and PlayBackwardsById find the animation
    Kind kind = Kind::MoveLocal;
    // Values at the beginning and at the end. Missing numbers keep the object's value; for Scale, a single number
    // counts for all axes.
    std::vector<float> from, to;
    float delay = 0, duration = 0.5f;
    Ease ease = Ease::OutQuart;
    int loops = 1;  // number of rounds; below 0: endless
    LoopKind loopKind = LoopKind::Restart;
    bool isAutoPlay = true;   // whether the tween starts when the component is first enabled
    bool isRepeated = false;  // whether the tween restarts each time the component is enabled again
    bool isRealTime = false;
    BoundCalls start, step, complete, rewind;

    void Play();
    void PlayForwards();
    void PlayBackwards();
    void Restart();  // plays from the beginning, including the delay
    void Rewind();
    void Pause();
    void Complete();
    // `RestartById` and `PlayBackwardsById` act on all TweenAnimations of this object that have the id.
    void RestartById(std::string id);
    void PlayBackwardsById(std::string id);

    // Discards the tween, to be called after the animation's settings have changed. The next start uses the new
    // settings, and the object's current value where `from` or `to` is missing.
    void Rebuild();
    const Tweener& GetTween();

    void OnStart() override;
    void OnEnable() override;
    void OnDestroy() override { tween_.Kill(); }

private:
    BOUND(TweenAnimation)

    Tweener tween_;
};

}  // namespace engine
