/*
 * Shows a menu beside a member's row and carries out the chosen order. ShowMemOperate copies what
 * the actions need from the cell, clears the buttons, sets up those that fit the player's role,
 * and then places the menu. FollowRow later moves, rebuilds or closes it as the rows change.
 * Orders that send troops away ask for confirmation first.
 */
#include "alliance/war/rally/AssemblyMemOperate.h"

#include "alliance/war/rally/AssemblyPlayerCell.h"
#include "engine/device/Screen.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"
#include "world/model/WorldItemModel.h"

BIND(AssemblyMemOperate, buttons, texts, troopMaximumText, OnChangeLeader)

void AssemblyMemOperate::ShowMemOperate(Msg::MarchType type, const Handle<AssemblyPlayerCell>& cell) {
    marchType = type;
    rallyId_ = cell->assemblyOperate->rallyId;
    // The records are kept instead of the cell, since InitData can give the cell another member
    // while the menu is open.
    group_ = cell->BaseInfo;
    member_ = cell->Info;
    OnSetActive(true);
    // SetButtonText only adds listeners and shows buttons. Without this step, a click could also
    // run the action of a member whose menu was opened earlier.
    RemoveAllListeners();
    marchType == Msg::MarchType::YuanSolider ? ShowButtonYuan(*cell) : ShowButton(*cell);
    // Comes last because the menu's height depends on which buttons are shown.
    MoveBeside(cell->Owner());
}

void AssemblyMemOperate::RemoveAllListeners() {
    for (const auto& button : buttons) {
        button->onClick.Clear();
        button->Owner().SetActive(false);
    }
}

// A captain gets buttons 1 and 2, to send the member home or see the troops. Another player gets 0
// and 2, plus 1 while the member's troops are still on their way.
void AssemblyMemOperate::ShowButton(const AssemblyPlayerCell& cell) {
    troopMaximumText->Owner().SetActive(false);
    if (group_->captainUid == cell.assemblyOperate->selfPlayerId) {
        SetButtonText(1, "Btn.MakeReturn", &AssemblyMemOperate::OnRepatriateRally);
    } else {
        SetButtonText(0, "Btn.MakeBack", &AssemblyMemOperate::OnBack);
        if (member_->state == AssemblyPlayerCell::kOnTheWay)
            SetButtonText(1, "Btn.SpeedUp", &AssemblyMemOperate::OnSpeedUp);
    }
    SetButtonText(2, "Btn.CheckInfo", &AssemblyMemOperate::OnShowTroopDetail);
}

void AssemblyMemOperate::ShowButtonYuan(const AssemblyPlayerCell& cell) {
    const AssemblyOperate& head = *cell.assemblyOperate;
    // The leader or a player with command sends others home, but calls their own troops back like
    // any member.
    const bool commands = head.playerState == AssemblyOperate::Role::Leader || head.IsCommand;
    if (commands && member_->uid != head.selfPlayerId)
        SetButtonText(0, "Btn.MakeReturn", &AssemblyMemOperate::OnRepatriateRally);
    else
        SetButtonText(0, "Btn.MakeBack", &AssemblyMemOperate::OnBack);
    SetButtonText(1, "Btn.CheckInfo", &AssemblyMemOperate::OnShowTroopDetail);
}

// `buttons` and `texts` run in parallel, and `at` throws if either is too short for the index.
void AssemblyMemOperate::SetButtonText(size_t index, std::string_view key, Action action) {
    Button& button = *buttons.at(index);
    button.Owner().SetActive(true);
    // Closing only hides the menu, so the action can still read the stored member.
    button.onClick.Add({this, [this] { OnSetActive(); }});
    button.onClick.Add(this, action);
    texts.at(index)->SetText(Word(key));
}

void AssemblyMemOperate::MoveBeside(const SceneObject& row) {
    static constexpr float kLeft = 790, kAboveRow = 40;
    // Brings the height up to date with the buttons just shown, before it is used below.
    Layout::Rebuild(Owner());
    const float rowY = Owner().Parent()->PointToLocal(row.Position()).y;
    // The menu's y doesn't go below this limit. With a menu 300 high and a screen of 1080, it is
    // -780: a row at -900 would put the menu at -860, so -780 is used.
    const float lowest = Owner().Rect()->Height() - static_cast<float>(Screen::Height());
    Owner().SetLocalPosition({kLeft, std::max(rowY + kAboveRow, lowest), 0});
}

void AssemblyMemOperate::FollowRow(const LoopScrollRect& rows) {
    const UIRect& view = *rows.Owner().Rect();
    for (const auto& row : rows.Owner().GetComponentsInChildren<AssemblyPlayerCell>()) {
        // Both ids have to match for the row to be the menu's member.
        if (row->Info->marchId != member_->marchId || row->Info->uid != member_->uid) continue;
        const float y = view.Owner().PointToLocal(row->Owner().Position()).y;
        if (y < view.LocalRect().y || y > view.LocalRect().Top()) break;
        // If the member's state has changed, the menu needs other buttons: troops that have arrived can't be sped up
        // any more.
        return row->Info->state == member_->state ? MoveBeside(row->Owner()) : ShowMemOperate(marchType, row);
    }
    // Reached when no row matches or the matching row lies outside the view.
    OnSetActive(false);
}

void AssemblyMemOperate::OnSetActive(bool isActive) { Owner().SetActive(isActive); }

void AssemblyMemOperate::OnPointerClick(const PointerEvent& event) {
    // A click without a target leaves the menu open.
    if (event.target && !event.target->IsInside(Owner())) OnSetActive();
}

// ---- Actions of the menu

// Calls the player's own troops back. Turning them round on their way takes an item.
void AssemblyMemOperate::OnBack() {
    // The callback holds its own reference to the member, so opening the menu for someone else
    // before confirming doesn't redirect the order.
    UIManager::OpenConfirmPopupWithTwoButtonUi(
        {Word("Tips.MarchBack"), Word("Title.MarchBack"), Word("MapButton.Recall"), Word("Btn.Cancel")},
        [own = member_] {
            if (own->state == AssemblyPlayerCell::kOnTheWay)
                return WorldDataManager::Instance()->InitMarchSpeedUp(own->marchId, MarchSpeed_Item_Retreat);
            Model<WorldItemModel>()->OnMarchRetreat(own->marchId, 0);
        });
}

void AssemblyMemOperate::OnRepatriateRally() {
    const bool isGarrison = marchType == Msg::MarchType::YuanSolider;
    // A garrison's member is addressed by march and player, a rally's by rally and player, because
    // rallyId is empty for a garrison.
    UIManager::OpenConfirmPopupUI({Word(isGarrison ? "Garrison.RepatriateTips" : "Rally.RepatriateTips"), 0},
                                  [isGarrison, rallyId = rallyId_, member = member_] {
                                      const auto world = Model<WorldItemModel>();
                                      isGarrison ? world->OnRepatriateGarrison(member->marchId, member->uid)
                                                 : world->OnRepatriateRally(rallyId, member->uid);
                                  });
}

void AssemblyMemOperate::OnSpeedUp() {
    WorldDataManager::Instance()->InitMarchSpeedUp(member_->marchId, MarchSpeed_Item_Marching);
}

void AssemblyMemOperate::OnShowTroopDetail() { Model<WorldItemModel>()->OnGetTroopDetail(member_->marchId, true); }

// Needs an earlier ShowMemOperate, which sets group_ and member_.
void AssemblyMemOperate::OnChangeLeader() {
    Model<WorldItemModel>()->OnGarrisonChangeCaptain(group_->ownerId, member_->uid);
}
