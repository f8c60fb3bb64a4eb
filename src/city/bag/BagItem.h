#pragma once
#include "gds/ItemNew.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A cell of the bag. Its value is a Ref<Msg::BagInfo>. Without one, the cell is invisible and only fills up a row.
class BagItem : public BaseItemDataCanSelect {
public:
    // Makes the selected cell notify the window whenever the bag changes, so that the window refreshes the details.
    BagItem() { isNeedClickEveryTime = true; }

    void ChangeData(int index, const Value& item) override;
    void OnClick() override;
    void ScrollCellIndex(int index) override;
    void Refresh();  // shows how many of the item the player has now
    int bagID() const;
    const Ref<Msg::BagInfo>& GetBagInfo() const { return baginfo; }

private:
    BOUND(BagItem)
    Handle<Image> icon, qulityIcon;
    Handle<Text> count, itemTips;
    Handle<SceneObject> tipsBg;
    Ref<Msg::BagInfo> baginfo;
    Ref<Ovren::GDS::ItemNew> itemNew;
};
