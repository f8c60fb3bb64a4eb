/*
 * Fills a member's row from the member's record and decides what the viewer may see or do there.
 * The record is kept, because the list window reads it back through GetMember when the row is
 * tapped or followed.
 */
#include "alliance/members/AllianceCheckMemberItem.h"

#include "alliance/members/MemberLook.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"

BIND(AllianceCheckMemberItem, Icon, NameText, JobText, LevelText, CombateText, OnLineText, CtrlButton, AlliancePos,
     ShowHudTool)

void AllianceCheckMemberItem::ChangeData(int, const Value& item) {
    info = item.As<AllianceModel::Member>();
    const bool isSelf = Model<PlayerInfoModel>()->IsMe(info->playerUid);
    RoleModel::SetHeadImage(Icon, info->headIconId);
    NameText->SetText(MemberLook::NameOf(*info));
    JobText->SetText(AllianceModel::GetAllianceJob(info->position));
    LevelText->SetText(std::to_string(info->level));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    // Marks count from 1, so position 3 lights the third mark, and a position beyond the marks
    // lights none.
    for (int position = 1; const auto& mark : AlliancePos) mark->SetActive(position++ == info->position);
    const auto model = Model<AllianceModel>();
    // Shown only to the leader, within the own alliance, and not on the leader's own row.
    CtrlButton->SetActive(!isSelf && model->IsInMyAlliance && model->IsLeader());
    // Only members may see when other members were last online.
    OnLineText->Owner().SetActive(model->IsInMyAlliance);
    MemberLook::ShowPresence(*info, *OnLineText);
}
