#pragma once

namespace engine {
class TweenAnimation;
}

// Plays the tweens of a template together, and calls back when the last of them has ended. Each tween needs
// complete="CompleteTween(false)", because a bare "Complete" would call the tween's own operation.
class PrefabInfomation : public Component {
public:
    Delegate<void()> tweenCallback;

    void PlayTween(bool isForward);
    void Complete() { CompleteTween(false); }
    // Each tween calls this when it has ended. After the last one, calls `tweenCallback`; with `isRunNow`, calls it at
    // once.
    void CompleteTween(bool isRunNow);
    void OnButtonClick();  // closes the top window

private:
    BOUND(PrefabInfomation)
    std::vector<Handle<TweenAnimation>> TweenAnimations;
    int running_ = 0;
};
