#include "hero/titan/level/ScaleFlyTips.h"

BIND(ScaleFlyTips, tipsText)

void ScaleFlyTips::SetText(const std::string& text) { tipsText->SetText(text); }

void ScaleFlyTips::PlayAniamtion(float interval, float delay) {
    constexpr float kRise = 100;
    const Handle<SceneObject> self = &Owner();
    const float start = self->Position().y;
    TweenSequence flight;
    if (delay != 0) flight.ThenWait(delay);
    flight.Then(Tweener::Scale(self, 2, interval).SetEase(Ease::OutQuad))
        .With(Tweener::Fade(tipsText, 1, interval).SetEase(Ease::OutQuad))
        .With(Tweener::MoveY(self, start + kRise, interval).SetEase(Ease::OutQuad))
        .ThenWait(interval)
        .Then(Tweener::Fade(tipsText, 0, interval))
        .With(Tweener::MoveY(self, start + 2 * kRise, interval))
        .ThenCall([self] {
            if (self) self->Destroy();
        });
}
