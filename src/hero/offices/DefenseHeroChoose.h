#pragma once
#include "ui/windows/BaseUI.h"

class BaseItemData;
class DefenseHeroChooseItem;
class HeroData;
class LoopScrollRect;
class MarchHeroChooseDetail;

// The window that lists the heroes who guard the rampart or could do so. EventName::MarchHero_Select carries the
// player's choice. If the player closes the window without a choice, the event carries no hero.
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
