#include "alliance/members/joining/AllianceInvitationItem.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/joining/AllianceUiJoinItem.h"
#include "net/ModelManager.h"

BIND(AllianceInvitationItem, Logo, nameText, countText, Agree, Refuse)

void AllianceInvitationItem::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Alliance>();
    Logo->InitLogo(info->logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(*info));
    countText->SetText(AllianceModel::GetMembersText(*info));
}

void AllianceInvitationItem::Agree() { JoinInAlliance(true); }
void AllianceInvitationItem::Refuse() { JoinInAlliance(false); }
void AllianceInvitationItem::JoinInAlliance(bool agree) {
    // When the server has responded, OnClick makes the page refill its list of invitations.
    Model<AllianceModel>()->ReplyInvite(info->allianceId, agree, {this, &AllianceInvitationItem::OnClick},
                                        &AllianceUiJoinItem::EnterAlliance);
}
