#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// A source of an item, with a button that takes the player there.
class ItemOriginLogicCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // `item`: the id of an ItemSource
    void GoToOrigion();

private:
    BOUND(ItemOriginLogicCell)
    Handle<Text> OrigionText;
    Handle<Button> ButtonObj;
    Handle<SceneObject> LockObj;  // shown in place of the button if the source has no window to open
    std::function<void()> action;
};
