/*
 * Fills a recipient's cell from ChatModel's contacts by index; the passed value is ignored, so
 * InitContacts must have run and the index must be within its list.
 */
#include "social/chat/contacts/ContactsItemInfo.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "social/chat/ChatModel.h"

BIND(ContactsItemInfo, NamText, JobText, Icon, IconObj, Logo)

void ContactsItemInfo::ChangeData(int index, const Value&) {
    PlayerInfo = Model<ChatModel>()->GetContactsByIndex(index);
    IsAllAllianceMail = PlayerInfo->uid < 0 && index == 0;
    const auto ownAlliance = static_cast<int32_t>(Model<AllianceModel>()->GetAllianceInfo()->allianceId);
    NamText->SetText(PlayerInfo->name);
    // The job is shown only for members of the player's own alliance. Without the test for a
    // positive id, two players without an alliance, both with id 0, would count as allies.
    JobText->Owner().SetActive(IsAllAllianceMail ||
                               (PlayerInfo->allianceId > 0 && PlayerInfo->allianceId == ownAlliance));
    JobText->SetText(IsAllAllianceMail ? PlayerInfo->allianceName
                                       : AllianceModel::GetAllianceJob(PlayerInfo->alliancePosition));
    Logo->Owner().SetActive(IsAllAllianceMail);
    IconObj->SetActive(!IsAllAllianceMail);
    if (IsAllAllianceMail)
        Logo->InitLogo(PlayerInfo->logo);
    else
        RoleModel::SetHeadImage(Icon, PlayerInfo->HeadID);
}
