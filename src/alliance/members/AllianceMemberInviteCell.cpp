/*
 * Shows a player with level and power in a list cell, and offers to invite him or to look at his
 * details. ChangeData picks between the button and the text in its place by the player's alliance;
 * a successful invitation makes the same switch.
 */
#include "alliance/members/AllianceMemberInviteCell.h"

#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/text/Text.h"
#include "player/PlayerInfoModel.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceMemberInviteCell, Icon, NameText, LevelText, CombateText, BtnObj, TipObj, Invite, ShowInfo)
TEMPLATES(AllianceMemberInviteCell, "AllianceMemberInvite_cell")

void AllianceMemberInviteCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    info = item.As<AllianceModel::Member>();
    RoleModel::SetHeadImage(Icon, info->headIconId);
    NameText->SetText(info->name);
    LevelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {info->level}));
    CombateText->SetText(OvrenUtils::GetStrForNumber(info->fightPower));
    // An id of 0 means no alliance, so of the button and the text only one is visible.
    BtnObj->SetActive(info->allianceId == 0);
    TipObj->SetActive(info->allianceId > 0);
}

void AllianceMemberInviteCell::Invite() {
    // The cell may show another player by the time the response arrives. So the callback remembers
    // who was asked: the notice appears in either case, but the button changes only for that
    // player.
    AllianceModel::InviteOtherJoinAlliance(info->playerUid,
                                           {this, [this, asked = info] {
                                                UIManager::ShowNoticeByLangueKey("Tips.InvitationInformation");
                                                if (info != asked) return;  // the list has scrolled on
                                                BtnObj->SetActive(false);
                                                TipObj->SetActive(true);
                                            }});
}

void AllianceMemberInviteCell::ShowInfo() { PlayerInfoModel::CheckOtherInfo(info->playerUid); }
