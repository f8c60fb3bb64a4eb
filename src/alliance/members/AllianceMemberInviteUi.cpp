/*
 * Searches for players who can be invited and lists them. Opening the window runs the same search
 * as the button, with whatever the field contains, so the list fills without a tap.
 */
#include "alliance/members/AllianceMemberInviteUi.h"

#include "engine/controls/InputField.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceMemberInviteUi, SearchField, LoopScroll, Search)
TEMPLATES(AllianceMemberInviteUi, "AllianceMemberInvite")

void AllianceMemberInviteUi::InitUIData(const Values&) { Search(); }

void AllianceMemberInviteUi::Search() {
    AllianceModel::GetCouldAddAlliancePlayers(SearchField->GetText(), {this, &AllianceMemberInviteUi::Refresh});
}

void AllianceMemberInviteUi::Refresh(const AllianceModel::Members& players) { FillCells(LoopScroll, players); }
