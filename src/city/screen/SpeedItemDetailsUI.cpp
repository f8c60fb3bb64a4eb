#include "city/screen/SpeedItemDetailsUI.h"

#include "city/bag/ItemInfoDataCell.h"
#include "city/bag/ItemInfoEntity.h"

BIND(SpeedItemDetailsUI, items)
TEMPLATES(SpeedItemDetailsUI, "OneKeyUseDetails_win")

void SpeedItemDetailsUI::InitUIData(const Values& parameters) {
    std::vector<Ref<ItemInfoEntity>> entries;
    for (const auto& item : FindBest(parameters[1].As<int>(), parameters[0].As<int64_t>()))
        entries.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item->id, .count = item->count}));
    FillCells(items, entries);
}
