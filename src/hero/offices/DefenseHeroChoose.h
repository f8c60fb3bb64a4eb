#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class DefenseHeroChooseItem;
class HeroData;
class LoopScrollRect;
class MarchHeroChooseDetail;

// The heroes who could guard the rampart, and those who do already. EventName::MarchHero_Select tells whom the player
// has chosen, or nobody.
class DefenseHeroChoose : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void ShowItemData(Handle<BaseItemData> cell);
    void OnClickSelect();
    void CloseUI() override;

private:
    BOUND(DefenseHeroChoose)
    void OnDefaultSelect();
    void OnSelectHero(const Handle<DefenseHeroChooseItem>& cell);

    Handle<LoopScrollRect> heroScroll;
    Handle<MarchHeroChooseDetail> marchChooseDetail;
    Ref<HeroData> selectedHero;
    Handle<DefenseHeroChooseItem> preHeroChooseItem;
};
