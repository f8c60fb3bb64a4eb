#pragma once
#include "ui/widgets/BaseItemDataCanSelect.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window that lists the main ship's levels, the features that they unlock and their gifts.
class ShipGrowthUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    // Shows an arrow on each side on which the list continues; called when the list has been scrolled.
    void RefreshArrow();

private:
    BOUND(ShipGrowthUI)
    void ClickItem(Handle<BaseItemData> cell);

    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> left, right;  // arrows that show that the list continues on this side
    Handle<BaseItemDataCanSelect> lastItem;
};
