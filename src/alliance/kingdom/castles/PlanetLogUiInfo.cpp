/*
 * Requests the list of kings when the window opens, and gives the answer to the scroll list in
 * Refresh. LordLogItem turns one record into the texts and the portrait of a cell.
 */
#include "alliance/kingdom/castles/PlanetLogUiInfo.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PlanetLogUiInfo, logScroll)
BIND(LordLogItem, timeText, nameText, titleText, icoImage)

void PlanetLogUiInfo::InitUIData(const Values&) {
    Model<PlanetBattleModel>()->GetPlanetKingLog({this, &PlanetLogUiInfo::Refresh});
}

void PlanetLogUiInfo::Refresh(const std::vector<Ref<Msg::CastleLeader>>& list) { FillCells(logScroll, list); }

void LordLogItem::ChangeData(int, const Value& item) {
    // A value of another type leaves the cell unchanged; this check has to come before the
    // conversion.
    if (!item.Is<Ref<Msg::CastleLeader>>()) return;
    const auto king = item.As<Ref<Msg::CastleLeader>>();
    timeText->SetText(OvrenUtils::GetDataTimeString(king->time));
    nameText->SetText(OvrenUtils::CovrtToALlName(king->allianceShortName, king->name));
    titleText->SetText(Word("UI.PlanetProtectoerTitle", {king->index}));
    RoleModel::SetHeadImage(icoImage, king->headId);
}
