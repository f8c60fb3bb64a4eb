/*
 * Shows one row of a rally or garrison, either a member or the offer to join. ChangeData passes
 * the cell to handlerItemData, and InitData then stores the records, picks the buttons, writes the
 * texts and starts the arrival timer. The row's look depends on the player's role in
 * assemblyOperate, which has to be set before InitData. While troops are on their way, the cell
 * listens for time updates and unregisters itself after their arrival.
 */
#include "alliance/war/rally/AssemblyPlayerCell.h"

#include "alliance/war/rally/GroupJoining.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/RoleModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/marches/dispatch/WorldMarchContainer.h"
#include "world/model/WorldItemModel.h"

BIND(AssemblyPlayerCell, headImage, nameText, fightText, joinText, timeText, joinButton, timeSlider, leaderGo, readyGo,
     opearteGo, detailGo, timerGo, OnJoinRally, OnShowOperate, OnShowTroopDetail)

void AssemblyPlayerCell::ChangeData(int, const Value&) { handlerItemData(Handle<BaseItemData>(this)); }

void AssemblyPlayerCell::InitData(const Ref<Msg::MarchBaseInfo>& info, const Ref<Msg::RallyBaseInfo>& baseInfo) {
    showDetail = assemblyOperate->showDetail;
    // Both records are stored before the steps below, whose checks for own, leader and join rows
    // read them.
    Info = info;
    BaseInfo = baseInfo;
    joinText->SetText(Word(assemblyOperate->IsGarrison() ? "Btn.JoinGarrison" : "Btn.JoinRally"));
    ChangeOperate();
    IsJoinRow() ? ShowOffer() : ShowFight();
    ShowTimeProcess();
}

// A leader can give orders on every row but their own, a player with command on every row but the
// leader's, and anyone else only on their own.
bool AssemblyPlayerCell::OffersOrders() const {
    if (assemblyOperate->playerState == AssemblyOperate::Role::Leader) return !IsOwn();
    return assemblyOperate->IsCommand ? !IsLeader() : IsOwn();
}

void AssemblyPlayerCell::ChangeOperate() {
    // The join row shows just the join button. An outsider without command gets no button on
    // members' rows; other viewers get either the menu or the troop details, never both.
    const bool hasControl = !IsJoinRow() && (!IsViewerOutside() || assemblyOperate->IsCommand);
    joinButton->Owner().SetActive(IsJoinRow());
    opearteGo->SetActive(hasControl && OffersOrders());
    detailGo->SetActive(hasControl && !OffersOrders());
}

// Shows the row with which the player can join. AssemblyUiInfo fills its record: `state` is 0 if there is no room, and
// `fightPower` is the duration of the march in seconds.
void AssemblyPlayerCell::ShowOffer() {
    UIManager::SetButtonInteractableWithGray(joinButton, Info->state == 0);
    RoleModel::SetHeadImage(headImage, RoleModel::DefaultHeadIcon);
    nameText->SetText(Word("UI.AssemblyJoinTime"));
    fightText->SetText(OvrenUtils::GetHoursString(static_cast<int>(Info->fightPower)));
    leaderGo->SetActive(false);
}

void AssemblyPlayerCell::ShowFight() {
    RoleModel::SetHeadImage(headImage, Info->headId);
    leaderGo->SetActive(IsLeader());
    // Tested before IsOwn, so a leader who views their own row sees the leader's colour and title.
    if (IsLeader())
        nameText->SetText(fmt::format("<color=#C80032FF>{0}</color>", Word("UI.AssemblyLeader", {Info->name})));
    else
        nameText->SetText(IsOwn() ? fmt::format("<color=#00FF00>{0}</color>", Info->name) : Info->name);
    fightText->SetText(Word("UI.PowerValue", {showDetail ? OvrenUtils::GetStrForNumber(Info->fightPower) : "????"}));
}

void AssemblyPlayerCell::ShowTimeProcess() {
    const bool isGathering = BaseInfo->State == AssemblyBaseOperate::kGathering;
    // Arrival counts from endTime itself: with endTime 500, troops are still coming at 499 but not
    // at 500, even if `state` hasn't changed yet.
    const bool isComing = isGathering && Info->state == kOnTheWay && OvrenUtils::GetCurrentSeverTime() < Info->endTime;
    // The ready mark is for members who have arrived during gathering; outsiders don't see it, and
    // the leader's row has none.
    readyGo->SetActive(isGathering && !isComing && !IsViewerOutside() && !IsLeader());
    timerGo->SetActive(isComing);
    // InitData can run again on the same cell, so the old registration goes first and the cell is
    // registered once at most.
    OvrenTimeManager::Instance()->RemoveListener(this);
    if (!isComing) return;
    timeSlider->SetMax(static_cast<double>(Info->endTime - Info->startTime));
    OvrenTimeManager::Instance()->AddListener(this);
}

void AssemblyPlayerCell::OvrenUpdate(float) {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    // Past endTime, ShowTimeProcess finds the troops no longer coming, hides the timer and
    // unregisters the cell. With times 100 to 160, 130 shows 30 seconds left and a half-full
    // slider, 160 shows zero, and 161 ends it.
    if (Info->endTime < now) return ShowTimeProcess();
    timeText->SetText(OvrenUtils::GetHoursString(static_cast<int>(Info->endTime - now)));
    timeSlider->SetValue(static_cast<double>(now - Info->startTime));
}

void AssemblyPlayerCell::OnJoinRally() {
    if (!assemblyOperate->IsGarrison()) {
        if (WorldMarchContainer::IsRally(/*showTips=*/true)) GroupJoining::ToRally(Info->marchId);
    } else if (WorldMarchContainer::IsGarrison(/*showTips=*/true)) {
        UIManager::CloseUI();
        GroupJoining::ToGarrison(BaseInfo->toPoint);
    }
}

// Sends the cell itself, which gives the receiver the member, the group and the head together.
void AssemblyPlayerCell::OnShowOperate() { OvrenEventManager::SendMessage(EventName::ShowRallyOpreate, this); }

void AssemblyPlayerCell::OnShowTroopDetail() { Model<WorldItemModel>()->OnGetTroopDetail(Info->marchId, showDetail); }
