#include "city/troops/TroopStatisticalUiInfo.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(TroopStatisticalUiInfo, loopscroll, tipsGo)
TEMPLATES(TroopStatisticalUiInfo, "TroopStatisticalInfo_win")

void TroopStatisticalUiInfo::InitUIData(const Values& rows) {
    tipsGo->SetActive(rows.empty());
    FillCells(loopscroll, rows);
}
