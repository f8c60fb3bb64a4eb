#pragma once
#include "ui/effects/OUIAnimation.h"

// Shows the icon of a reward for a moment, then lets it fly to the place where the player will find the reward.
class OUIAnimationRewardsTips : public OUIAnimation {
public:
    int ItemId = 0;         // the icon flies to the place of this item
    Vector3 endPositon{0};  // if set, the icon's next flight ends at this point in world space instead
    Delegate<void()> leaves;
    Delegate<void()> callback;  // called when the icon has arrived

    void SetEndPosition(int endposType);  // sets the target by its type; see OvrenUtils::GetTipRewardTargetPosition

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationRewardsTips)
    Vector3 Target() const;

    Handle<CanvasGroup> canvasGroup;  // the group of its own object, unless the template names another
    Vector3 boxPosition{0};           // the icon's position before the flight
};
