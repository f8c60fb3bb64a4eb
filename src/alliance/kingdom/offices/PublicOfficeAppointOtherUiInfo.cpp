/*
 * Lets the king search for a player and passes the tapped one to the confirmation window. Search
 * sends the typed name, and Refresh replaces the rows with the answer. The tapped row is
 * remembered, so that Update_OfficeState can redraw its button after the appointment.
 */
#include "alliance/kingdom/offices/PublicOfficeAppointOtherUiInfo.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/kingdom/offices/OfficeConfirmUiInfo.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/InputField.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(PublicOfficeAppointOtherUiInfo, searchField, scroll, Search)

void PublicOfficeAppointOtherUiInfo::InitUIData(const Values& parameters) {
    officeId = parameters[0].As<int>();
    // The rows read this shared flag, which may still hold a gift's id from the other window, so
    // it must be set before the first search.
    Model<PlanetBattleModel>()->AppointIdFlag = PlanetBattleModel::kAppointing;
    AddEventHandler(EventName::Update_OfficeState, &PublicOfficeAppointOtherUiInfo::UpdateOfficeState);
    scroll->RegisterHandler({this, &PublicOfficeAppointOtherUiInfo::OnClickItem});
    searchField->SetText("");
    // Fills the list on opening, before the king has typed a name.
    Search();
}

void PublicOfficeAppointOtherUiInfo::Search() {
    Model<AllianceModel>()->GetCouldAddAlliancePlayers(
        searchField->GetText(), {this, &PublicOfficeAppointOtherUiInfo::Refresh}, /*haveAlliance=*/true);
}

void PublicOfficeAppointOtherUiInfo::Refresh(const std::vector<Ref<Msg::AlliancePlayerInfo>>& players) {
    scroll->ClearCells();
    FillCells(scroll, players);
}

void PublicOfficeAppointOtherUiInfo::OnClickItem(Handle<BaseItemData> cell) {
    CurOfficeItem = cell->GetComponent<PublicOfficeAppointItem>();
    const Msg::AlliancePlayerInfo& player = *CurOfficeItem->info;
    OfficeConfirmUiInfo::OpenFor(officeId, OvrenUtils::CovrtToALlName(player.allianceShortName, player.name),
                                 player.playerUid);
}

void PublicOfficeAppointOtherUiInfo::UpdateOfficeState() {
    // Empty until the first tap. The row checks the player it holds now, so a new search in
    // between does no harm.
    if (CurOfficeItem) CurOfficeItem->ChangeAppointment();
}
