#include "alliance/members/joining/AllianceMemberInviteUi.h"

#include "alliance/members/joining/AllianceMemberInviteCell.h"
#include "engine/controls/InputField.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceMemberInviteUi, SearchField, LoopScroll, Cost, Search, InviteAll)

void AllianceMemberInviteUi::InitUIData(const Values&) {
    LoopScroll->RegisterHandler({this, &AllianceMemberInviteUi::OnClickItem});
    Cost->SetText(std::to_string(ServerConfigManager::Instance()->GetWorldInvitationSpend()));
    Model<AllianceModel>()->Follow({this, &AllianceMemberInviteUi::DropTaken});
    Search();
}

void AllianceMemberInviteUi::Search() {
    sought_ = SearchField->GetText();
    Model<AllianceModel>()->GetCouldAddAlliancePlayers(sought_, {this, &AllianceMemberInviteUi::Refresh},
                                                       /*haveAlliance=*/false);
}

void AllianceMemberInviteUi::DropTaken() {
    Model<AllianceModel>()->DropTaken(
        sought_, {this, [this] { FillCells(LoopScroll, Model<AllianceModel>()->InvitePlayerInfos); }});
}

void AllianceMemberInviteUi::Refresh() {
    LoopScroll->ClearCells();
    FillCells(LoopScroll, Model<AllianceModel>()->InvitePlayerInfos);
}

void AllianceMemberInviteUi::OnClickItem(Handle<BaseItemData> cell) {
    const int64_t uid = Cast<AllianceMemberInviteCell>(cell)->GetUid();
    Model<AllianceModel>()->InviteOtherJoinAlliance(uid, [self = Handle(this)] {
        UIManager::ShowNoticeByLangueKey("Tips.InvitationInformation");
        if (self) FillCells(self->LoopScroll, Model<AllianceModel>()->InvitePlayerInfos);
    });
}

void AllianceMemberInviteUi::InviteAll() { Model<AllianceModel>()->InviteInWorld(); }
