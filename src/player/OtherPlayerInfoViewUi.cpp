#include "player/OtherPlayerInfoViewUi.h"

#include "alliance/members/AllianceLogoImageGroup.h"
#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "social/chat/ChatModel.h"
#include "ui/windows/UIManager.h"

BIND(OtherPlayerInfoViewUi, playerName, playerId, alliancePart, AllianceName, AlliancePos, AllianceLogo, AddFriendObj,
     DeleteFriend, AddBlackObj, DeleteBlack, ApplyOhterAlliacnce, JoinMineAliance, Contacts, Shield, SendPrivateMail,
     Reinforce, Report, Alliance)

void OtherPlayerInfoViewUi::InitUIData(const Values& parameters) {
    playerBaseInfo = parameters[0].As<Ref<Msg::PlayerBaseInfo>>();
    const Msg::PlayerBaseInfo& player = *playerBaseInfo;
    playerName->SetText(player.name);
    playerId->SetText(std::to_string(player.uid));
    alliancePart->SetActive(player.allianceId > 0);
    AllianceName->SetText(player.allianceName);
    AllianceLogo->InitLogo(player.logo);
    AlliancePos->SetText(AllianceModel::GetAllianceJob(player.alliancePosition));

    const auto chat = Model<ChatModel>();
    const bool isFriend = chat->IsInWhite(player.uid), isBlocked = chat->IsInBlack(player.uid);
    AddFriendObj->SetActive(!isFriend);
    DeleteFriend->SetActive(isFriend);
    AddBlackObj->SetActive(!isBlocked);
    DeleteBlack->SetActive(isBlocked);
    ApplyOhterAlliacnce->SetActive(CanApply());
    JoinMineAliance->SetActive(CanInvite());
}

bool OtherPlayerInfoViewUi::CanApply() const {
    return playerBaseInfo->allianceId > 0 && !Model<AllianceModel>()->IsInAlliance();
}

bool OtherPlayerInfoViewUi::CanInvite() const {
    return playerBaseInfo->allianceId < 1 && Model<AllianceModel>()->IsInAlliance();
}

void OtherPlayerInfoViewUi::Contacts() {
    CloseImmediate(false);
    const auto chat = Model<ChatModel>();
    chat->IsInWhite(playerBaseInfo->uid) ? chat->RemoveFriendList(playerBaseInfo) : chat->AddFriendList(playerBaseInfo);
}

void OtherPlayerInfoViewUi::Shield() {
    CloseImmediate(false);
    const auto chat = Model<ChatModel>();
    chat->IsInBlack(playerBaseInfo->uid) ? chat->RemoveBlackList(playerBaseInfo) : chat->AddBlackList(playerBaseInfo);
}

void OtherPlayerInfoViewUi::SendPrivateMail() {
    CloseImmediate(false);
    UIManager::OpenMenuUI(UIName::UI_MailWrite, {playerBaseInfo});
}

void OtherPlayerInfoViewUi::Reinforce() { UIManager::ShowNoticeByLangueKey("Tips.NotOpen"); }
void OtherPlayerInfoViewUi::Report() { UIManager::ShowNoticeByLangueKey("Tips.NotOpen"); }

void OtherPlayerInfoViewUi::Alliance() {
    const auto alliances = Model<AllianceModel>();
    if (CanInvite() && !alliances->CanInvite()) return UIManager::ShowNoticeByLangueKey("Tips.CannotInvite");
    if (CanInvite())
        return alliances->InviteOtherJoinAlliance(
            playerBaseInfo->uid, [] { UIManager::ShowNoticeByLangueKey("Tips.InvitationInformation"); });
    if (CanApply())
        AllianceModel::JoinAlliance(playerBaseInfo->allianceId,
                                    [] { UIManager::ShowNoticeByLangueKey("Balloon.ApplyJoinAlliance"); });
}
