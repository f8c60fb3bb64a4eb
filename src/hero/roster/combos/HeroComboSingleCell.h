#pragma once
#include "ui/widgets/BaseItemData.h"

class HeroComboSingleItem;

// A list cell that shows a combo with its three heroes and its effects. Its value is a Ref<Ovren::GDS::HeroCombo>.
class HeroComboSingleCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroComboSingleCell)
    Handle<Text> name, desc;
    std::vector<Handle<HeroComboSingleItem>> li_item;
};
