#include "alliance/members/joining/AllianceUiRequestListInfo.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "net/OvrenNetworkManager.h"
#include "social/mail/MailModel.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceUiRequestListInfo, LoopScroll, NoListObj)

void AllianceUiRequestListInfo::OnCreate() {
    Model<MailModel>()->RegisterDataNotify({this, &AllianceUiRequestListInfo::FollowMails});
}

void AllianceUiRequestListInfo::InitUIData(const Values&) {
    LoopScroll->RegisterHandler({this, &AllianceUiRequestListInfo::Refresh});
    Model<AllianceModel>()->AskInvitations({this, &AllianceUiRequestListInfo::Refresh});
}

void AllianceUiRequestListInfo::FollowMails() {
    const OvrenNetworkManager::InBackground nobodyWaits;
    if (IsActive()) Model<AllianceModel>()->AskInvitations({this, &AllianceUiRequestListInfo::Refresh});
}

void AllianceUiRequestListInfo::Refresh() {
    const auto& invitations = Model<AllianceModel>()->GetInvitations();
    NoListObj->SetActive(invitations.empty());
    FillCells(LoopScroll, invitations);
}
