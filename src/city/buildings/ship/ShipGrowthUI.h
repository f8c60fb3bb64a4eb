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
    void OpenMilestones();

private:
    BOUND(ShipGrowthUI)
    void ClickItem(Handle<BaseItemData> cell);
    // Shows the kingdom's running milestone on a button, because milestones raise the level that ships can reach.
    void ShowMilestone();

    Handle<LoopScrollRect> scrollView;
    Handle<SceneObject> left, right;  // arrows that show that the list continues on this side
    Handle<SceneObject> milestone;    // opens the milestones
    Handle<Text> milestoneText;
    Handle<BaseItemDataCanSelect> lastItem;
};
