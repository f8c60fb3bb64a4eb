#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// An enemy at a mission, and how many there are: UnitCellData.
class ExpeditionMonster : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;

private:
    BOUND(ExpeditionMonster)
    Handle<Image> icon;
    Handle<Text> name, count;
};
