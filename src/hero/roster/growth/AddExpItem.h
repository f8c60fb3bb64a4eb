#pragma once
#include "ui/widgets/BaseItemData.h"

struct ExpsItem;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Notes from which a hero can learn, an ExpsItem, and how many of them he is to read.
class AddExpItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;  // tells where they come from
    // See LiftPicture.
    Handle<SceneObject> LiftIcon() const;
    int GetAddExpCount() const;

private:
    BOUND(AddExpItem)
    Handle<Image> itemIcon, itemQulityIcon;
    Handle<Text> itemName, itemCount, itemHave;
    int itemId = 0;
    Ref<ExpsItem> useItem;  // what the bag says is chosen of them; nothing before a choice
};
