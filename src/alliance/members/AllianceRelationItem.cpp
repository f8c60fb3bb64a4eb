#include "alliance/members/AllianceRelationItem.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(AllianceRelationItem, Logo, nameText, LanguageText, CountText, CombateText, SetRelationButton,
     OpenRelationSettingUi)

void AllianceRelationItem::ChangeData(int, const Value& item) {
    CancleSelectItem();
    info = item.As<AllianceModel::Alliance>();
    Logo->InitLogo(info->logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(*info));
    LanguageText->SetText(AllianceModel::GetAllianceRelation(static_cast<AllianceRelationType::Id>(info->relation)));
    CountText->SetText(AllianceModel::GetMembersText(*info));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    const auto model = Model<AllianceModel>();
    SetRelationButton->SetActive(model->IsLeader() && !model->IsMyAlliance(info->allianceId));
}

void AllianceRelationItem::OnClick() {
    BaseItemDataCanSelect::OnClick();
    OpenInfoUi();
}

void AllianceRelationItem::OpenInfoUi() { UIManager::OpenPopupByName(UIName::UI_AllianceInfo_win, {info}); }
void AllianceRelationItem::OpenRelationSettingUi() {
    UIManager::OpenPopupByName(UIName::UI_AllianceRelationSetting, {info});
}
