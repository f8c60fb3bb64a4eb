#pragma once
#include "msg/all.h"
#include "ui/tips/SlideTipControl.h"

// Tells how a fight with a monster or a boss has ended, and leads to its report.
class MonsterSlideTip : public SlideTipControl {
public:
    void InitData(const Values& parameters) override;  // [Ref<Msg::PushWorldMarchBattle>]
    void SlideClick() override;

private:
    std::string Describe() const;

    Ref<Msg::PushWorldMarchBattle> battle;
};
