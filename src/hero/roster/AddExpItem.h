#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// Notes from which a hero can learn, and how many of them he is to read: an ExpsItem.
class AddExpItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;  // tells where they come from
    // See LiftPicture.
    Handle<SceneObject> LiftIcon() const;
    int GetAddExpCount() const { return useCount_; }

private:
    BOUND(AddExpItem)
    Handle<Image> itemIcon, itemQulityIcon;
    Handle<Text> itemName, itemCount, itemHave;
    int itemId = 0, useCount_ = 0;
};
