#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The heroes who could guard the rampart, and those who do already. A tap on one who is free sends him there:
// EventName::MarchHero_Select tells whom.
class DefenseHeroChoose : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ShowItemData(Handle<BaseItemData> cell);

private:
    BOUND(DefenseHeroChoose)
    Handle<LoopScrollRect> heroScroll;
};
