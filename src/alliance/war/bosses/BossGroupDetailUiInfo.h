#pragma once
#include "world/features/monsters/MonsterDetailUiInfo.h"

// A boss that only a rally can attack: what is left of it, how long it stays, and what the last blow brings.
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
