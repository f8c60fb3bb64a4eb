/*
 * Lists players whom AreaInfoModel holds. The window only tells the scroll list how many rows
 * there are, and each row fetches its player by its index. The window fills the list when it opens
 * and again at each Refresh_SkyScan_Data event.
 */
#include "world/features/radar/SkyScanUI.h"

#include "core/EventName.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "world/features/radar/AreaInfoModel.h"

BIND(SkyScanItem, icon, level, playerName, ShowSocialHud)
BIND(SkyScanUI, players, nobody)

void SkyScanItem::ChangeData(int index, const Value&) {
    // Replaced before the check, so a tap on a row without a player finds null and does nothing.
    baseInfo = Model<AreaInfoModel>()->GetPlayerBaseInfoForIndex(index);
    if (!baseInfo) return;
    RoleModel::SetHeadImage(icon, baseInfo->HeadID);
    level->SetText(Word("UI.Level", {baseInfo->shipLv}));
    playerName->SetText(baseInfo->name);
}

void SkyScanItem::ShowSocialHud() {
    if (baseInfo) PlayerInfoModel::CheckOtherInfo(baseInfo->uid);
}

void SkyScanUI::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_SkyScan_Data, &SkyScanUI::ShowPlayers);
    ShowPlayers();
}

void SkyScanUI::ShowPlayers() {
    players->totalCount = Model<AreaInfoModel>()->GetTotalPlayerCount();
    players->ShowItems();
    nobody->SetActive(players->totalCount == 0);
}
