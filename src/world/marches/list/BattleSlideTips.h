#pragma once
#include "ui/tips/SlideTipControl.h"

// The notice about the result of a fight, except against monsters and bosses. A tap opens the mails with the reports.
class BattleSlideTips : public SlideTipControl {
public:
    void InitData(const Values& parameters) override;  // `parameters`: [Ref<Msg::PushWorldMarchBattle>]
    void SlideClick() override;

private:
    std::string Describe() const;

    Ref<Msg::PushWorldMarchBattle> battle;
};

// The element of the main screen in which SlideTipManager shows its notices.
class MarchBattleResult : public Component {
public:
    void OnCreate() override;

private:
    BOUND(MarchBattleResult)
};
