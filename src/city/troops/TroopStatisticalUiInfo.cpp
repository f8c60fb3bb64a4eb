/*
 * Lists the rows and switches tipsGo on only if there are none.
 */
#include "city/troops/TroopStatisticalUiInfo.h"

#include "ui/widgets/LoopScrollRect.h"

BIND(TroopStatisticalUiInfo, loopscroll, tipsGo)

void TroopStatisticalUiInfo::InitUIData(const Values& rows) {
    tipsGo->SetActive(rows.empty());
    FillCells(loopscroll, rows);
}
