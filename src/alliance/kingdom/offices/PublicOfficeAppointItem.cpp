/*
 * Draws one player with a button whose meaning depends on a mode shared through
 * PlanetBattleModel::AppointIdFlag: kAppointing for an office, otherwise the id of a gift. A
 * window must set that flag before it fills its list, since the rows read it while they are drawn.
 * ChangeData draws the whole row, while ChangeAppointment redraws only the button and can be
 * called alone after a response.
 */
#include "alliance/kingdom/offices/PublicOfficeAppointItem.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "alliance/members/MemberLook.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueLanguage.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(PublicOfficeAppointItem, icoImage, nameText, levelText, powerText, onlineText, appointText, jobText, languageText,
     appointButton)

void PublicOfficeAppointItem::ChangeData(int, const Value& item) {
    info = item.Maybe<AllianceModel::Member>();
    if (!info) return;
    const bool isMine = Model<PlayerInfoModel>()->IsMe(info->playerUid);
    nameText->SetText(MemberLook::NameOf(*info));
    RoleModel::SetHeadImage(icoImage, info->headIconId);
    MemberLook::ShowPresence(*info, *onlineText);
    powerText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    if (jobText) jobText->SetText(AllianceModel::GetAllianceJob(info->position));
    levelText->SetText(std::to_string(info->level));
    SetAppointmentText(isMine);
    if (!languageText) return;
    const auto language = LeagueLanguageManager::Instance()->GetDataByID(info->language);
    languageText->SetText(language ? Word(language->GetName()) : "");
}

void PublicOfficeAppointItem::SetAppointmentText(bool isMine) {
    const bool isOffice = Model<PlanetBattleModel>()->AppointIdFlag == PlanetBattleModel::kAppointing;
    appointText->SetText(Word(isOffice ? "Btn.Appointment" : "Btn.GrantGift"));
    // Hidden in just one case: the king's own row while an office is being filled. For a gift, the
    // king's own row keeps its button.
    appointButton->Owner().SetActive(!isOffice || !isMine);
    ChangeAppointment();
}

void PublicOfficeAppointItem::ChangeAppointment() {
    if (!info) return;
    const auto model = Model<PlanetBattleModel>();
    const bool isDone = model->IsAppointByUid(info->playerUid);
    // Only a gift changes the label once it is granted. For an office the label stays, and the
    // button's state alone tells that the player is already appointed.
    if (model->AppointIdFlag != PlanetBattleModel::kAppointing)
        appointText->SetText(Word(isDone ? "Btn.AlreadyGrantGift" : "Btn.GrantGift"));
    UIManager::SetButtonInteractableWithGray(appointButton, isDone);
}
