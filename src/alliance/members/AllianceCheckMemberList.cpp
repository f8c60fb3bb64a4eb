/*
 * Shows an alliance's members by tab, and a menu of actions that stays beside the tapped row.
 * Members are requested through Ask, and the answer leads to Refresh, which updates the counts,
 * the current tab's rows and the menu. Changing tabs reads the model's lists again without a new
 * request. The menu is tied to a member's uid and not to a row, since rows are reused for other
 * members as the list scrolls.
 */
#include "alliance/members/AllianceCheckMemberList.h"

#include "alliance/members/AllianceCheckMemberItem.h"
#include "alliance/members/MemberLook.h"
#include "alliance/members/MemberManagerLogic.h"
#include "engine/input/Input.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceCheckMemberList, allTab, MemberTexts, LoopScroll, MemberManager, OnLindeObj, CheckMyInfo, CheckApplyList,
     Change0Toggle, Change1Toggle, Change2Toggle, Change3Toggle, ChangeAllToggle)

void AllianceCheckMemberList::InitUIData(const Values& parameters) {
    // Without an alliance in the parameters, the one from an earlier opening is kept; if there is
    // none, the window closes below before anything uses it.
    if (parameters[0].Is<AllianceModel::Alliance>()) allianceInfo = parameters[0].As<AllianceModel::Alliance>();
    LoopScroll->RegisterHandler({this, &AllianceCheckMemberList::ShowHudTool});
    LoopScroll->onValueChanged.Add(this, &AllianceCheckMemberList::FollowRow);
    MemberManager->HideHud();
    allTab->SetOn(true);
    if (!allianceInfo) return CloseImmediate(true);
    const auto model = Model<AllianceModel>();
    const bool isOwn = model->IsMyAlliance(allianceInfo->allianceId);
    OnLindeObj->SetActive(isOwn);
    Ask();
    // Only the player's own alliance is followed; the members of another are fetched on opening
    // and on resuming.
    if (isOwn) model->Follow({this, &AllianceCheckMemberList::Ask});
}

void AllianceCheckMemberList::Ask() {
    Model<AllianceModel>()->AskMembers(allianceInfo->allianceId, {this, &AllianceCheckMemberList::Refresh});
}

// Fetches the members again: ranks may have changed, and members may have left.
void AllianceCheckMemberList::OnResume() {
    BaseUI::OnResume();
    Ask();
}

void AllianceCheckMemberList::Refresh() {
    // The order must match MemberTexts: the officers' count goes to index 3 and the total to index
    // 4. If the window has fewer texts, the loop stops early.
    static constexpr int kLists[] = {0, 1, 2, AllianceModel::kOfficers, AllianceModel::kAllMembers};
    const auto model = Model<AllianceModel>();
    for (size_t i = 0; i < std::min(MemberTexts.size(), std::size(kLists)); ++i)
        MemberTexts[i]->SetText(MemberLook::SizeOfList(kLists[i]));
    FillCells(LoopScroll, model->GetMemberListByType(posType));
    // The refilled rows may now show other members, so the menu has to find its member again or
    // close.
    FollowRow();
}

void AllianceCheckMemberList::ShowScrollViewUi(int listType) {
    posType = listType;
    LoopScroll->ClearCells();
    FillCells(LoopScroll, Model<AllianceModel>()->GetMemberListByType(listType));
}

void AllianceCheckMemberList::ChangeTab(int listType, bool on) {
    // The toggle that goes off reports too; without this check its list would be filled as well.
    if (!on) return;
    MemberManager->HideHud();
    ShowScrollViewUi(listType);
}

void AllianceCheckMemberList::Change0Toggle(bool on) { ChangeTab(AlliancePositionType::Position0, on); }
void AllianceCheckMemberList::Change1Toggle(bool on) { ChangeTab(AlliancePositionType::Position1, on); }
void AllianceCheckMemberList::Change2Toggle(bool on) { ChangeTab(AlliancePositionType::Position2, on); }
void AllianceCheckMemberList::Change3Toggle(bool on) { ChangeTab(AllianceModel::kOfficers, on); }
void AllianceCheckMemberList::ChangeAllToggle(bool on) { ChangeTab(AllianceModel::kAllMembers, on); }

void AllianceCheckMemberList::ShowHudTool(Handle<BaseItemData> row) {
    const auto item = Cast<AllianceCheckMemberItem>(row);
    const auto member = item->GetMember();
    // There is no menu for the player's own row, and a tap there closes one that is open.
    if (Model<PlayerInfoModel>()->IsMe(member->playerUid)) return MemberManager->HideHud();
    chosen_ = member->playerUid;
    // Only the horizontal place of the tap is kept. The height is taken from the row each time, so
    // the menu can move with it.
    menuX_ = MemberManager->Owner().PointToLocal(Vector3(Input::Current().PointerPosition(), 0)).x;
    ShowMenu(*item);
}

void AllianceCheckMemberList::ShowMenu(const AllianceCheckMemberItem& row) {
    MemberManager->ShowHud(row.GetMember());
    const float y = MemberManager->Owner().PointToLocal(row.Owner().Position()).y;
    MemberManager->SetPos(menuX_, y, 0, *LoopScroll->Owner().Rect());
}

// Keeps the menu of actions beside the list row of its member while the list scrolls, and updates the menu's buttons.
// Hides the menu if the row is out of view.
void AllianceCheckMemberList::FollowRow() {
    // Hiding the menu doesn't reset chosen_, so without this check scrolling would bring a closed
    // menu back.
    if (!MemberManager->Owner().IsActive()) return;
    const UIRect& view = *LoopScroll->Owner().Rect();
    for (const auto& row : LoopScroll->Owner().GetComponentsInChildren<AllianceCheckMemberItem>()) {
        if (row->GetMember()->playerUid != chosen_) continue;
        const float y = view.Owner().PointToLocal(row->Owner().Position()).y;
        // Tests the row's position, not its edges: in a view from -300 to 300, a row at 320 hides
        // the menu even if part of it is still visible.
        if (y < view.LocalRect().y || y > view.LocalRect().Top()) break;
        return ShowMenu(*row);
    }
    MemberManager->HideHud();
}

void AllianceCheckMemberList::CheckMyInfo() { LoopScroll->RefillCells(); }

void AllianceCheckMemberList::CheckApplyList() { Model<AllianceModel>()->OpenApplications(); }
