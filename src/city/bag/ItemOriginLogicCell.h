#pragma once
#include "ui/widgets/BaseItemData.h"

// A source of an item, with a button that takes the player there.
class ItemOriginLogicCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows the source whose id in ItemSource is `item`
    void GoToOrigion();

private:
    BOUND(ItemOriginLogicCell)
    Handle<Text> OrigionText;
    Handle<Button> ButtonObj;
    Handle<SceneObject> LockObj;  // replaces the button if no window leads to the source
    std::function<void()> action;
};
