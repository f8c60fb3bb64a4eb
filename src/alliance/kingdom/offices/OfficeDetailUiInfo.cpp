/*
 * Shows one office and offers actions that depend on who is looking and on whether the office is
 * held. The tapped row supplies the office id, the title picture and the first record; after that,
 * Update_OfficeState makes ShowHolder read the record from the model again. Both paths go through
 * SetButtonState, which works out three flags, and ShowChoices, which turns them into visible
 * parts and labels.
 */
#include "alliance/kingdom/offices/OfficeDetailUiInfo.h"

#include "alliance/kingdom/CastleLooks.h"
#include "gds/CastleOfficial.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "rules/CastleRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/tips/Tiptip.h"
#include "ui/windows/UIManager.h"

BIND(OfficeDetailUiInfo, titleText, titleTipsText, playerNameText, allianceText, greenText, orangeText, titleImage,
     icoImage, bufEffect, greenButton, orangeButton, playerGo, vacantGo, needGo, operateGo, GreenButtonOp,
     OrangeButtonOp)

void OfficeDetailUiInfo::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Update_OfficeState, &OfficeDetailUiInfo::ShowHolder);
    const auto cell = parameters[0].As<Handle<OfficeItem>>();
    officeId = cell->GetMyIndex();
    titleImage->SetSprite(cell->TitleImage()->GetSprite());
    SetEffectAttribute(officeId);
    SetButtonState(cell->OfficeData);
}

void OfficeDetailUiInfo::SetEffectAttribute(int id) {
    const auto office = CastleOfficialManager::Instance()->GetDataByID(id);
    if (!office) return;
    CastleLooks::ShowEffects(bufEffect, office->GetOfficalEffect(), /*showColor=*/true);
    titleText->SetText(Word(office->GetCastleOfficalNameId()));
    titleTipsText->SetText(
        Word(office->GetOfficalType() == CastleRules::kHonourable ? "Tips.OfficialDetails" : "Tips.CriminalsDetails"));
}

// Works for the first display and for later updates, so an appointment or a dismissal changes the
// open window in place.
void OfficeDetailUiInfo::SetButtonState(const Ref<Msg::CastleOffice>& record) {
    RoleModel::SetHeadImage(icoImage, record ? record->headId : RoleModel::DefaultHeadIcon);
    if (record) {
        uid = record->uid;
        playerNameText->SetText(record->name);
        OfficeItem::ShowAllianceOf(*record, *allianceText);
    }
    const auto king = Model<PlanetBattleModel>()->GetCastleOffice(CastleRules::kKingsOffice);
    // Without a king nobody can appoint. All three flags are false, so the office is shown as
    // vacant with needGo and without buttons, even if a record was passed.
    if (!king) return ShowChoices(false, false, false);
    const auto viewer = Model<PlayerInfoModel>();
    ShowChoices(viewer->IsMe(king->uid), bool(record), record && viewer->IsMe(record->uid));
}

// For example, a king at a free office (true, false, false) gets both buttons, to appoint a member
// or another player. Another player at a held office (false, true, false) gets only the green one,
// for the holder's details.
void OfficeDetailUiInfo::ShowChoices(bool isKing, bool isHeld, bool isSelf) {
    IsPlayerAppointmented = isHeld;
    playerGo->SetActive(isHeld);
    vacantGo->SetActive(!isHeld);
    needGo->SetActive(!isKing && !isHeld);
    operateGo->SetActive(isKing || isHeld);
    greenButton->Owner().SetActive(isKing || isHeld);
    orangeButton->Owner().SetActive(isKing);
    greenText->SetText(Word(isHeld ? "Btn.PlayerDetails" : "Btn.AppointmentMember"));
    orangeText->SetText(Word(isHeld ? "Btn.CancelAppointment" : "Btn.AppointmentOther"));
    // The flag is true just for a holder who looks at their own office and isn't the king.
    UIManager::SetButtonInteractableWithGray(greenButton, !isKing && isSelf);
}

void OfficeDetailUiInfo::ShowHolder() { SetButtonState(Model<PlanetBattleModel>()->GetCastleOffice(officeId)); }

// The flag that chose the labels in ShowChoices also chooses the action here and in
// OrangeButtonOp, so a button does what its label says.
void OfficeDetailUiInfo::GreenButtonOp() {
    if (IsPlayerAppointmented) return PlayerInfoModel::CheckOtherInfo(uid);
    UIManager::CloseWithOutTime();
    UIManager::OpenMenuUI(UIName::UI_PublicOfficeAppoint, {officeId, PlanetBattleModel::kAppointing});
}

void OfficeDetailUiInfo::OrangeButtonOp() {
    // The window isn't closed after this request; the next Update_OfficeState redraws it through
    // ShowHolder.
    if (IsPlayerAppointmented) return Model<PlanetBattleModel>()->CancleCastleOffice(CastleRules::kKingsCity, officeId);
    UIManager::CloseWithOutTime();
    UIManager::OpenMenuUI(UIName::UI_PublicOfficeAppointOther, {officeId});
}
