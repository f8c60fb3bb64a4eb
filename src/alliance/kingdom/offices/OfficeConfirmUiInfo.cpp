/*
 * Confirms and sends an appointment in two steps. OpenFor checks in the model that the office is
 * free, then hands the ids and the name to the window as parameters, and InitUIData keeps the ids
 * for Confirm. Confirm only sends the request: the window stays open until Update_OfficeState
 * arrives and closes it.
 */
#include "alliance/kingdom/offices/OfficeConfirmUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/kingdom/PlanetBattleModel.h"
#include "gds/CastleOfficial.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/UIManager.h"

BIND(OfficeConfirmUiInfo, tipsText, bufEffect, Confirm)

void OfficeConfirmUiInfo::OpenFor(int officeId, const std::string& name, int64_t uid) {
    if (Model<PlanetBattleModel>()->GetCastleOffice(officeId))
        return UIManager::ShowNoticeByLangueKey("UI.OfficeAlreadExist");
    UIManager::OpenMenuUI(UIName::UI_OfficeConfirm, {officeId, name, uid});
}

void OfficeConfirmUiInfo::InitUIData(const Values& parameters) {
    // Parameters 0, 1 and 2 are read below, so a shorter list must stop here.
    if (parameters.size() < 3) return;
    officeId = parameters[0].As<int>();
    playerId = parameters[2].As<int64_t>();
    if (const auto office = CastleOfficialManager::Instance()->GetDataByID(officeId)) {
        tipsText->SetText(
            Word("Tips.AppointmentPosition", {"", parameters[1], Word(office->GetCastleOfficalNameId())}));
        CastleLooks::ShowEffects(bufEffect, office->GetOfficalEffect(), /*showColor=*/true);
    }
    AddEventHandler(EventName::Update_OfficeState, &OfficeConfirmUiInfo::UpdateOfficeState);
}

void OfficeConfirmUiInfo::Confirm() {
    Model<PlanetBattleModel>()->AppointCastleOffice(CastleRules::kKingsCity, officeId, playerId);
}

void OfficeConfirmUiInfo::UpdateOfficeState() { CloseImmediate(false); }
