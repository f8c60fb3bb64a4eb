#pragma once
#include "ui/effects/OUIAnimation.h"

// Shows the icon of a reward for a moment, then lets it fly to the place where the player will find the reward.
class OUIAnimationRewardsTips : public OUIAnimation {
public:
    int ItemId = 0;         // the icon flies to this item's place…
    Vector3 endPositon{0};  // …unless this position in the world is given, which counts for one flight
    Delegate<void()> leaves;
    Delegate<void()> callback;  // called when the icon has arrived

    void SetEndPosition(int endposType);  // see OvrenUtils::GetTipRewardTargetPosition

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationRewardsTips)
    Vector3 Target() const;

    Handle<CanvasGroup> canvasGroup;  // the group of its own object, unless the template names another
    Vector3 boxPosition{0};           // the icon's position before the flight
};
