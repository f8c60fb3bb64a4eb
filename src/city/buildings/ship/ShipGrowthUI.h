#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The road of the main ship's levels: what each of them brings, and where a gift waits.
class ShipGrowthUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void RefreshArrow();  // called when the list has been scrolled

private:
    BOUND(ShipGrowthUI)
    void ClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> left, right;  // arrows that show that the list continues on this side
    Handle<BaseItemDataCanSelect> lastItem;
};
