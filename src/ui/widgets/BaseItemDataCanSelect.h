#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that can be selected. The list stores the selected index, so that the cell is marked again when it comes back
// into view. If nothing is selected yet, the first cell selects itself as if it had been tapped.
//
// Derived cells call ChangeData of this class first, then show their item.
class BaseItemDataCanSelect : public BaseItemData {
public:
    bool IsSelected = false;

    void ChangeData(int index, const Value& item) override;
    void OnClick() override;  // selects or deselects the cell, and notifies the screen

    virtual void SelectItem();
    virtual void CancleSelectItem();
    virtual void CurrentSelectIndex();  // stores this cell's index in the list, as that of the selected item
    virtual void HandlerItemData();     // notifies the screen without selecting the cell
    virtual void ShowOrHideTip(bool isShow);

    void OnCreate() override { ShowOrHideTip(false); }

protected:
    bool DefaultSelected = true;        // whether the first cell selects itself
    bool isNeedClickEveryTime = false;  // whether the screen is notified each time the selected cell comes into view

private:
    BOUND(BaseItemDataCanSelect)
    Handle<SceneObject> Select;  // shown while the cell is selected
    Handle<SceneObject> redDot;  // red dot that marks a cell with something new
};
