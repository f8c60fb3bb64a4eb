#pragma once
#include "ui/effects/OUIAnimation.h"

// Shows the icon of a reward for a moment, then lets it fly to the place where the player will find the reward.
class OUIAnimationRewardsTips : public OUIAnimation {
public:
    int ItemId = 0;  // id of the rewarded item; its kind decides where the icon flies
    // Point in world space to which the icon flies next; 0 means the place that belongs to ItemId.
    Vector3 endPositon{0};
    double restTime = 1;  // seconds before the icon flies away
    Delegate<void()> leaves;
    Delegate<void()> callback;  // called when the icon has arrived

    void SetEndPosition(int endposType);  // sets the target by its type; see OvrenUtils::GetTipRewardTargetPosition

    void OnPlayEnter(float waitTimes = 0) override;
    void OnPlayExit() override;

private:
    BOUND(OUIAnimationRewardsTips)
    Vector3 Target() const;

    Handle<CanvasGroup> canvasGroup;  // its own object's canvas group, unless the XML names another
    Vector3 boxPosition{0};           // the icon's position before the flight
};
