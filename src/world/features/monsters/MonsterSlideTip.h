#pragma once
#include "ui/tips/SlideTipControl.h"

// The notice about the result of a fight against a monster or a boss. A tap opens the mails about monsters; after a
// fight against a World_GroupBoss it does nothing.
class MonsterSlideTip : public SlideTipControl {
public:
    void InitData(const Values& parameters) override;  // `parameters`: [Ref<Msg::PushWorldMarchBattle>]
    void SlideClick() override;

private:
    std::string Describe() const;
    void FetchFinds();
    void ShowFinds(const Ref<Msg::MonsterReport>& report);

    Ref<Msg::PushWorldMarchBattle> battle;
};
