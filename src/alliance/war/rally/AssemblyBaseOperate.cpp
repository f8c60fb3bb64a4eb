/*
 * Writes the head of a rally's or garrison's window into the widgets of AssemblyOperate. The base
 * class stores the group and its marches and runs the steps in order; the two derived classes
 * supply titles, places and buttons. Init runs all steps, while the public UpdateCount repeats
 * only those for numbers, buttons and timer. The steps dereference rallyInfo, so it has to be set
 * before them.
 */
#include "alliance/war/rally/AssemblyBaseOperate.h"

#include "alliance/war/rally/AssemblyOperate.h"
#include "alliance/war/rally/RallyTarget.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "world/map/MapGridManager.h"

// ---- Common to rallies and garrisons

void AssemblyBaseOperate::Init(const Ref<Msg::RallyBaseInfo>& info, const Marches& rows) {
    rallyInfo = info;
    marchs = rows;
    ShowTargetPos();
    // Has to precede UpdateTime: this switches the timer on or off, and a garrison's UpdateTime
    // redraws the timer at once, which does nothing while the timer is off.
    UpdateCount();
    UpdateTime();
    UpdateButtonState();
    ShowLeftDescribe();
    RallyTarget::ShowModel(*rallyInfo);
}

// Titles, places and the target's model stay as Init left them.
void AssemblyBaseOperate::UpdateCount(const Ref<Msg::RallyBaseInfo>& info, const Marches& rows) {
    rallyInfo = info;
    marchs = rows;
    UpdateCount();
    UpdateButtonState();
    UpdateTime();
}

void AssemblyBaseOperate::UpdateCount() {
    operate.soldierCountText->SetText(OvrenUtils::OutOf(rallyInfo->curSoldier, rallyInfo->totalSolider));
    operate.playerCountText->SetText(OvrenUtils::OutOf(rallyInfo->curCount, rallyInfo->totalCount));
    // An endTime of 0 means that there is nothing to count down to.
    operate.timerGo->SetActive(rallyInfo->endTime != 0);
}

void AssemblyBaseOperate::UpdateTime() {
    // With starTime 1000 and endTime 1300 the phase lasts 300 seconds. An endTime of 0 can make
    // the length negative; the slider's maximum is then 0, and OvrenUpdate stops at a totalTime
    // that isn't positive.
    operate.totalTime = rallyInfo->endTime - rallyInfo->starTime;
    operate.timeSlider->SetMax(std::max(operate.totalTime, 0));
}

void AssemblyBaseOperate::ShowPlaces(const Msg::WPoint& leader, const Msg::WPoint& from, const Msg::WPoint& to) {
    // Rounds up to whole tiles, so a distance of 12.1 is shown as 13.
    const auto distance = static_cast<int>(std::ceil(WPoint_Extension::Distance(from, to)));
    operate.positionText->SetText(OvrenUtils::GetPos(leader));
    operate.distanceText->SetText(Word("UI.MyBaseDistance", {distance, std::to_string(to.x), std::to_string(to.y)}));
}

// ---- The head of a rally's window

void RallyInfoOperate::ShowLeftDescribe() {
    operate.sliderTimeText->SetColor({1, 1, 1, 1});
    operate.leaderTitle->SetText(Word("Rally.UI.RallyLeader"));
    operate.positionTitle->SetText(Word("UI.CaptainPosition"));
    operate.soldierCountTitle->SetText(Word("Rally.UI.RallyTotalScoreColon"));
    operate.playerCountTitle->SetText(Word("Rally.UI.RallyPeopleColon"));
    operate.attributeTitle->SetText(Word("UI.RallyIsCaptainAttribute"));
}

void RallyInfoOperate::ShowTargetPos() {
    operate.leaderText->SetText(rallyInfo->captainName);
    ShowPlaces(*rallyInfo->captainPoint, *rallyInfo->captainPoint, *rallyInfo->toPoint);
}

// Any state but gathering and marching leaves the tips and buttons as they were. Sharing is
// offered to the captain during gathering; speeding up is offered during the march, to the captain
// and to players with troops in it.
void RallyInfoOperate::UpdateButtonState() {
    const bool isGathering = rallyInfo->State == kGathering;
    if (!isGathering && rallyInfo->State != kMarching) return;
    const bool leads = rallyInfo->captainUid == operate.selfPlayerId;
    operate.desTipsText->SetText(Word(isGathering ? "Rally.RallyingTips" : "Rally.RallyMarchingTips"));
    operate.disbandButton->SetActive(leads);
    operate.shareButton->SetActive(leads && isGathering);
    operate.speedUpButton->SetActive(!isGathering && (leads || operate.IsViewerAmong(marchs)));
}

// ---- The head of a garrison's window

bool GarrisonInfoOperate::IsOfAllianceBuilding() const { return OvrenUtils::IsAllianceGameDataType(rallyInfo->toType); }

void GarrisonInfoOperate::ShowLeftDescribe() {
    const bool isBuilding = IsOfAllianceBuilding();
    operate.sliderTimeText->SetColor({1, 0, 0, 1});
    operate.leaderTitle->SetText(Word(isBuilding ? "Garrison.UI.AllianceLeader" : "Garrison.UI.RallyLeader"));
    operate.positionTitle->SetText(Word(isBuilding ? "Garrison.UI.AlliancePosition" : "UI.CaptainPosition"));
    operate.soldierCountTitle->SetText(Word("Garrison.UI.RallyTotalScoreColon"));
    operate.playerCountTitle->SetText(Word("Garrison.UI.RallyPeopleColon"));
    operate.attributeTitle->SetText(Word("UI.GarrisonIsCaptainAttribute"));
}

void GarrisonInfoOperate::ShowTargetPos() {
    const bool isBuilding = IsOfAllianceBuilding();
    // For a building there may be no name; leaderText then keeps its content.
    if (const auto name = isBuilding ? RallyTarget::NameOf(*rallyInfo) : rallyInfo->captainName)
        operate.leaderText->SetText(*name);
    const Msg::WPoint& place = isBuilding ? *rallyInfo->toPoint : *rallyInfo->captainPoint;
    // Measures from the player's own position to the garrison, whereas a rally measures from its
    // captain to the target.
    ShowPlaces(place, *Model<PlayerInfoModel>()->GetPlayerInfo()->point, place);
}

void GarrisonInfoOperate::InitDesTips(int state) {
    operate.desTipsText->SetText(
        Word(state == kGathering ? "Rally.AttackWaitWarningTips" : "Rally.AttackMarchWarningTips"));
}

// Every state other than gathering gets the warning of marching attackers.
void GarrisonInfoOperate::UpdateButtonState() { InitDesTips(rallyInfo->State); }

// Redraws the countdown now instead of at the next tick. The base call comes first because
// OvrenUpdate reads the totalTime that it sets.
void GarrisonInfoOperate::UpdateTime() {
    AssemblyBaseOperate::UpdateTime();
    operate.OvrenUpdate(0);
}
