#pragma once
#include "world/features/monsters/MonsterDetailUiInfo.h"

// The window of a boss that only a rally can attack: its health, the time until it disappears, and the reward for the
// last blow.
class BossGroupDetailUiInfo : public BeastDetailWindow, public IOvrenTimeListener {
public:
    void StartBattle();
    void OvrenUpdate(float delta) override;

private:
    BOUND(BossGroupDetailUiInfo)
    void ShowNode() override;
    void ShowBoss(const Ovren::GDS::Boss& boss);

    Handle<Text> nameText, desText, distanceText, positionText, fightText, costText, hpText, timerText;
    Handle<Slider> hpSlider;
    Handle<LoopScrollRect> DropScrollView;
};
