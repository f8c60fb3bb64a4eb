#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
class MarchHeroChooseDetail;
class MarchHeroChooseItem;

// The window that chooses the hero for one slot of a new march. Parameter: the slot.
class MarchHeroChoose : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickSelect();
    void CloseUI() override;

private:
    BOUND(MarchHeroChoose)
    void OnDefaultSelect();
    void ShowItemData(Handle<BaseItemData> cell);
    void OnSelectHero(const Handle<MarchHeroChooseItem>& row);
    void ShowEmptyGo(bool show);

    Handle<LoopScrollRect> heroScroll;
    Handle<SceneObject> emptyGO;
    Handle<MarchHeroChooseDetail> marchChooseDetail;
    Handle<MarchHeroChooseItem> preHeroChooseItem;
    int selectIndex = 0;
};
