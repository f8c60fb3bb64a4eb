#include "player/OtherPlayerDataInfo.h"

#include "alliance/members/AllianceModel.h"
#include "city/buildings/BuildingPicture.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/HeadIcon.h"
#include "net/ModelManager.h"
#include "platform/PluginManager.h"
#include "player/RankModel.h"
#include "player/RoleModel.h"
#include "social/chat/ChatModel.h"
#include "ui/widgets/OvrenButton.h"
#include "ui/windows/UIManager.h"

BIND(OtherPlayerDataInfo, titleText, Icon, ship, playerName, PlayerLevel, CityLevel, AllPower, AllianceName,
     PlayerLevelRanking, PlayerKillRanking, AllianceLevelRanking, AllianceKillRanking, AllianceInfo, AllianceInviter,
     ovrenButton, BlockPlayer, CancleBlockPlayer, CopyName, OpenPrivataChat, OpenOtherPlayerStatiscal, ShieldingPlayer,
     CancleShieldPlayer, JoinAllianceInfo)

void OtherPlayerDataInfo::InitUIData(const Values& parameters) {
    // Until the list of blocked players has arrived, neither button would be right.
    for (const auto& button : {BlockPlayer, CancleBlockPlayer}) button->SetActive(false);
    ovrenButton->ButtonGrayHandler.Add(this, &OtherPlayerDataInfo::TellWhyNot);
    RankModel::GetOtherPlayerData(parameters[0].As<int64_t>(), {this, &OtherPlayerDataInfo::OtherPlayerData});
}

// ---- The profile. Until the server has sent it, the buttons do nothing. ----

void OtherPlayerDataInfo::OtherPlayerData(const Ref<Msg::OtherPlayerInfo>& info) {
    if (!info) return CloseImmediate(false);
    playerInfo = info;
    RoleModel::SetHeadImage(Icon, info->HeadId);
    // Bots have pictures that no player can choose.
    if (const auto head = HeadIconManager::Instance()->GetDataByID(info->HeadId);
        head && !head->GetDisplay() && !head->GetHeadName().empty())
        titleText->SetText(Word(head->GetHeadName()));
    playerName->SetText(OvrenUtils::CovrtToALlName(info->AllianceShortName, info->Name));
    PlayerLevel->SetText(std::to_string(info->Level));
    CityLevel->SetText(std::to_string(info->ShipLevel));
    ship->SetSprite(ShipPicture(info->ShipLevel));
    AllPower->SetText(OvrenUtils::GetStrForNumber(info->Score));
    ShowRanks(*info);
    ShowAlliance(*info);
    ChatModel::GetChatBlackList({this, &OtherPlayerDataInfo::GetBlackPlayerList});
}

void OtherPlayerDataInfo::ShowRanks(const Msg::OtherPlayerInfo& info) {
    for (const auto& [text, place] : {std::pair(PlayerLevelRanking, info.RankPlayerScore),
                                      {PlayerKillRanking, info.RankPlayerKill},
                                      {AllianceLevelRanking, info.RankAllianceScore},
                                      {AllianceKillRanking, info.RankAllianceKill}})
        text->SetText(place == 0 ? "999+" : std::to_string(place));
}

void OtherPlayerDataInfo::ShowAlliance(const Msg::OtherPlayerInfo& info) {
    const bool hasAlliance = !info.AllianceName.empty();
    AllianceName->SetText(info.AllianceName);
    AllianceInfo->SetActive(hasAlliance);
    AllianceInviter->SetActive(!hasAlliance);
    ovrenButton->SetButtonGray(!Model<AllianceModel>()->CanInvite(), AssetManager::Instance()->LoadGrayMat());
}

// ---- Blocking. The button changes at once. Then the list is fetched and corrects it if necessary. ----

// Finds the shown player in the server's list of blocked players. If there are several entries, the last one counts.
void OtherPlayerDataInfo::GetBlackPlayerList(const Ref<Msg::ChatBlackList>& list) {
    playerList = nullptr;
    for (const auto& [key, player] : list->players)
        if (player->Uid == playerInfo->Uid) playerList = player;
    ShowBlocked(bool(playerList));
}

void OtherPlayerDataInfo::ShowBlocked(bool isBlocked) {
    BlockPlayer->SetActive(!isBlocked);
    CancleBlockPlayer->SetActive(isBlocked);
}

void OtherPlayerDataInfo::ShieldingPlayer() {
    if (!playerInfo) return;
    Model<ChatModel>()->AddBlackList(BaseInfo());
    ChatModel::GetChatBlackList({this, &OtherPlayerDataInfo::GetBlackPlayerList});
    ShowBlocked(true);
}

void OtherPlayerDataInfo::CancleShieldPlayer() {
    if (!playerList) return;  // the server's list of blocked players hasn't arrived yet
    Model<ChatModel>()->DeleteBlackList(
        playerList, [name = playerList->Name] { UIManager::ShowNoticeByLangueKey("Balloon.DelBlacklist", {name}); });
    ChatModel::GetChatBlackList({this, &OtherPlayerDataInfo::GetBlackPlayerList});
    ShowBlocked(false);
}

// ---- Other buttons ----

Ref<Msg::PlayerBaseInfo> OtherPlayerDataInfo::BaseInfo() const {
    return MakeRef(Msg::PlayerBaseInfo{.uid = playerInfo->Uid, .name = playerInfo->Name});
}

void OtherPlayerDataInfo::CopyName() {
    PluginManager::ClipboardCopy(playerName->GetText());
    UIManager::ShowNoticeByLangueKey("Balloon.CopyName");
}

void OtherPlayerDataInfo::OpenPrivataChat() {
    if (playerInfo) UIManager::OpenMenuUI(UIName::UI_MailWrite, {BaseInfo()});
}

void OtherPlayerDataInfo::OpenOtherPlayerStatiscal() {
    if (playerInfo) UIManager::OpenMenuUI(UIName::UI_StatisticalOtherInfo_win, {playerInfo->Uid});
}

void OtherPlayerDataInfo::JoinAllianceInfo() {
    if (!playerInfo) return;
    if (playerInfo->AllianceName.empty()) return Invite();
    RankModel::GetAllianceData(playerInfo->AllianceId, &RankModel::OpenAllianceAlone);
}

void OtherPlayerDataInfo::TellWhyNot() { UIManager::ShowNoticeByLangueKey(ovrenButton->grayTipTxt); }

void OtherPlayerDataInfo::Invite() {
    Model<AllianceModel>()->InviteOtherJoinAlliance(
        playerInfo->Uid, [] { UIManager::ShowNoticeByLangueKey("Tips.InvitationInformation"); });
}
