#include "alliance/members/AllianceRelationSettingUi.h"

#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceRelationSettingUi, RelationTip, Toggles, ButtonObj, ChangeNeutralToggle, ChangeFriendlyToggle,
     ChangeEnemyToggle, SetRelationNow)

void AllianceRelationSettingUi::InitUIData(const Values& parameters) {
    info = parameters[0].As<AllianceModel::Alliance>();
    posType = static_cast<AllianceRelationType::Id>(info->relation);
    RelationTip->SetText(LocalizationMgr::GetTextForKey(
        "UI.LeagueRelationship",
        {AllianceModel::GetAllianceAllName(*info), AllianceModel::GetAllianceRelation(posType)}));
    Toggles.at(info->relation)->SetOn(true);
}

void AllianceRelationSettingUi::ShowScrollViewUi(AllianceRelationType::Id relation, bool on) {
    if (!on) return;
    posType = relation;
    UIManager::SetButtonInteractable(ButtonObj, static_cast<int>(relation) != info->relation);
}

void AllianceRelationSettingUi::ChangeNeutralToggle(bool on) {
    ShowScrollViewUi(AllianceRelationType::NeutralCoord, on);
}
void AllianceRelationSettingUi::ChangeFriendlyToggle(bool on) {
    ShowScrollViewUi(AllianceRelationType::FriendlyCoord, on);
}
void AllianceRelationSettingUi::ChangeEnemyToggle(bool on) { ShowScrollViewUi(AllianceRelationType::EnemyCoord, on); }

void AllianceRelationSettingUi::SetRelationNow() {
    if (static_cast<int>(posType) == info->relation)
        return UIManager::ShowNoticeByLangueKey("Tips.LeagueShipNotChange");
    const auto done = [self = Handle(this), other = info, relation = posType] {
        UIManager::ShowNoticeByLangueKey("Tips.SetRelationship", {AllianceModel::GetAllianceAllName(*other),
                                                                  AllianceModel::GetAllianceRelation(relation)});
        other->relation = static_cast<int>(relation);
        if (self) self->CloseImmediate(false);
    };
    Model<AllianceModel>()->SetAllianceRelation(info->allianceId, posType, done);
}
