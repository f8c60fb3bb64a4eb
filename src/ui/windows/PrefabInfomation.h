#pragma once
#include <vector>

namespace engine {
class TweenAnimation;
}

// Plays the tweens of a template together, and tells when the last of them has ended. Each tween says
// complete="CompleteTween(false)": a bare "Complete" would mean the tween's own operation.
class PrefabInfomation : public Component {
public:
    Delegate<void()> tweenCallback;

    void PlayTween(bool isForward);
    void Complete() { CompleteTween(false); }
    void CompleteTween(bool isRunNow);  // one more has ended; or all count as ended
    void OnButtonClick();               // closes the top window

private:
    BOUND(PrefabInfomation)
    std::vector<Handle<TweenAnimation>> TweenAnimations;
    int running_ = 0;
};
