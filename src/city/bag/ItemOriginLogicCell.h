#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Button;
class Text;
}  // namespace engine

// A place where an item comes from, with the way there.
class ItemOriginLogicCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // the id of an ItemSource
    void GoToOrigion();

private:
    BOUND(ItemOriginLogicCell)
    Handle<Text> OrigionText;
    Handle<Button> ButtonObj;
    Handle<SceneObject> LockObj;  // no way leads there
    std::function<void()> action;
};
