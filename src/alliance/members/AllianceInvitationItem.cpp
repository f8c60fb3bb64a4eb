/*
 * Shows one invitation in a list cell and sends the player's answer to it. ChangeData keeps the
 * alliance, and both buttons pass through JoinInAlliance, which replies for the alliance that the
 * cell holds at that moment.
 */
#include "alliance/members/AllianceInvitationItem.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "engine/text/Text.h"

BIND(AllianceInvitationItem, Logo, nameText, countText, Agree, Refuse)
TEMPLATES(AllianceInvitationItem, "AllianceInvitation_cell")

void AllianceInvitationItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    info = item.As<AllianceModel::Alliance>();
    Logo->InitLogo(info->logo);
    nameText->SetText(AllianceModel::GetAllianceAllName(*info));
    countText->SetText(fmt::format("{}/{}", info->playerCount, info->maxPlayerCount));
}

void AllianceInvitationItem::Agree() { JoinInAlliance(true); }
void AllianceInvitationItem::Refuse() { JoinInAlliance(false); }
void AllianceInvitationItem::JoinInAlliance(bool agree) {
    AllianceModel::ReplyInvite(info, agree, {this, &AllianceInvitationItem::OnClick});  // the list has to be told
}
