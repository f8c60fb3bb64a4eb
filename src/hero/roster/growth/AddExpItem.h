#pragma once
#include "ui/widgets/BaseItemData.h"

struct ExpsItem;

// A cell that shows an experience item for heroes, and how many of it are selected. The value is an ExpsItem.
class AddExpItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void OnClick() override;  // opens the sources of the item
    // Returns a copy of the item's icon that can fly to the hero; see LiftPicture.
    Handle<SceneObject> LiftIcon() const;
    int GetAddExpCount() const;

private:
    BOUND(AddExpItem)
    Handle<Image> itemIcon, itemQulityIcon;
    Handle<Text> itemName, itemCount, itemHave;
    int itemId = 0;
    Ref<ExpsItem> useItem;  // the selection in BagModel; nothing before the first selection
};
