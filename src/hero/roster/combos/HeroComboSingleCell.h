#pragma once
#include "ui/widgets/BaseItemData.h"

class HeroComboSingleItem;
namespace engine {
class Text;
}

// Three heroes who fight well together, and what they gain by it: a row of the table of combos.
class HeroComboSingleCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(HeroComboSingleCell)
    Handle<Text> name, desc;
    std::vector<Handle<HeroComboSingleItem>> li_item;
};
