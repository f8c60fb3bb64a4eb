#pragma once
#include "engine/content/BoundCall.h"
#include "engine/motion/Tweener.h"

namespace engine {

// A tween that a template places on an object:
//
//     <TweenAnimation kind="MoveAnchored" from="0 -300" duration="0.4" ease="OutBack" complete="OnShown"/>
//
// It goes from one value to the other; the one that is not given is how the object stands when it first plays.
class TweenAnimation : public Component {
public:
    enum class Kind { Move, MoveLocal, MoveAnchored, Scale, RotateLocal, Resize, Fade, Color };

    std::string id;  // several on one object are told apart by it
    Kind kind = Kind::MoveLocal;
    std::vector<float> from, to;  // numbers that are left out stay as they are; one for Scale counts for all
    float delay = 0, duration = 0.5f;
    Ease ease = Ease::OutQuart;
    int loops = 1;  // below 0: endless
    LoopKind loopKind = LoopKind::Restart;
    bool isAutoPlay = true;   // begins when the object is first switched on…
    bool isRepeated = false;  // …and again whenever it is
    bool isRealTime = false;
    BoundCalls start, step, complete, rewind;

    void Play();
    void PlayForwards();
    void PlayBackwards();
    void Restart();  // from its beginning, with its delay
    void Rewind();
    void Pause();
    void Complete();
    // The same for all on this object that have the id.
    void RestartById(std::string id);
    void PlayBackwardsById(std::string id);

    // After a change of the fields above. The object begins from where it stands then.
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
