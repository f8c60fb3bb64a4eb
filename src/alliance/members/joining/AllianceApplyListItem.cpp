#include "alliance/members/joining/AllianceApplyListItem.h"

#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"

BIND(AllianceApplyListItem, logo, nameText, levelText, CombateText, Agree, Refuse)

void AllianceApplyListItem::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Member>();
    RoleModel::SetHeadImage(logo, info->headIconId);
    nameText->SetText(info->name);
    levelText->SetText(std::to_string(info->level));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
}

void AllianceApplyListItem::Agree() { JoinInAlliance(true); }
void AllianceApplyListItem::Refuse() { JoinInAlliance(false); }

// Accepts or refuses the applicant. If the server reports an error, the list of applicants may be out of date, so it is
// fetched again.
void AllianceApplyListItem::JoinInAlliance(bool agree) {
    const auto answered = [this](int errorCode) {
        if (errorCode < 1) return OnClick();
        OvrenUtils::ErrorCodeShow(errorCode);
        Model<AllianceModel>()->CheckApplyList({this, &AllianceApplyListItem::OnClick});
    };
    Model<AllianceModel>()->ReplyApply(info->playerUid, agree, {this, answered});
}
