/*
 * Spreads the values of one level over a fixed set of texts. With five texts and three values, the
 * last two texts are hidden.
 */
#include "city/buildings/BuildingInfoCheckExampleCell.h"

#include "city/buildings/BuildingInfoModel.h"

BIND(BuildingInfoCheckExampleCell, descs, nowlevel)

void BuildingInfoCheckExampleCell::ChangeData(int index, const Value& item) {
    const auto level = item.As<BuildInfoDesc>();
    for (size_t i = 0; i < descs.size(); ++i) {
        const bool isUsed = i < level.infoList.size();
        descs[i]->Owner().SetActive(isUsed);
        if (isUsed) descs[i]->SetText(level.infoList[i]);
    }
    // Cells count from 0 and levels from 1: the cell with index 4 stands for level 5.
    nowlevel->SetActive(level.currentLevel == index + 1);
}
