#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that can be selected. The list remembers which one is, so that it is marked again when it comes back into
// view. When nothing is selected yet, the first cell selects itself as if it had been tapped.
//
// Derived cells call ChangeData of this class first, then show their item.
class BaseItemDataCanSelect : public BaseItemData {
public:
    bool IsSelected = false;

    void ChangeData(int index, const Value& item) override;
    void OnClick() override;  // selects it, or no longer, and tells the screen

    virtual void SelectItem();
    virtual void CancleSelectItem();
    virtual void CurrentSelectIndex();  // tells the list that this is the selected item
    virtual void HandlerItemData();     // tells the screen, and selects nothing
    virtual void ShowOrHideTip(bool isShow);

    void OnCreate() override { ShowOrHideTip(false); }

protected:
    bool DefaultSelected = true;        // as the first cell
    bool isNeedClickEveryTime = false;  // the screen hears of it each time the selected cell comes into view

private:
    BOUND(BaseItemDataCanSelect)
    Handle<SceneObject> Select;  // shown while it is selected
    Handle<SceneObject> redDot;  // something waits here
};
