#include "alliance/kingdom/offices/PublicOfficeAppointItem.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/LeagueLanguage.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/text/TimeSince.h"
#include "ui/windows/UIManager.h"

BIND(PublicOfficeAppointItem, icoImage, nameText, levelText, powerText, onlineText, appointText, jobText, languageText,
     appointButton)

namespace {
constexpr const char *kViewersName = "D17C48", *kPlaysNow = "00FF00";
}

void PublicOfficeAppointItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    info = item.Is<AllianceModel::Member>() ? item.As<AllianceModel::Member>() : nullptr;
    if (!info) return;
    const bool isMine = Model<PlayerInfoModel>()->IsMe(info->playerUid);
    nameText->SetText(isMine ? OvrenUtils::GetStringWithSpecialColor(info->name, kViewersName) : info->name);
    RoleModel::SetHeadImage(icoImage, info->headIconId);
    if (info->online)
        onlineText->SetText(OvrenUtils::GetStringWithSpecialColor(Word("League.Online"), kPlaysNow));
    else
        TimeSince::Show(*onlineText, info->logoutTime);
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
    appointButton->Owner().SetActive(!isOffice || !isMine);
    ChangeAppointment();
}

void PublicOfficeAppointItem::ChangeAppointment() {
    if (!info) return;
    const auto model = Model<PlanetBattleModel>();
    const bool isDone = model->IsAppointByUid(info->playerUid);
    if (model->AppointIdFlag != PlanetBattleModel::kAppointing)
        appointText->SetText(Word(isDone ? "Btn.AlreadyGrantGift" : "Btn.GrantGift"));
    UIManager::SetButtonInteractableWithGray(appointButton, isDone);
}
