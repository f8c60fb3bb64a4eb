#pragma once
#include "ui/effects/OUIAnimation.h"

// Lets the icon of a reward pop up, stay for a moment, and fly to where the player will find it.
class OUIAnimationRewardsTips : public OUIAnimation {
public:
    int ItemId = 0;         // flies where this item belongs…
    Vector3 endPositon{0};  // …unless another place is given, in the world. It holds for one flight.
    Delegate<void()> leaves;
    Delegate<void()> callback;  // it has arrived

    void SetEndPosition(int endposType);  // see OvrenUtils::GetTipRewardTargetPosition

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationRewardsTips)
    Vector3 Target() const;

    Handle<CanvasGroup> canvasGroup;  // unless the template names another, that of its own object
    Vector3 boxPosition{0};           // where it returns to
};
