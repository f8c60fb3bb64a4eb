/*
 * Keeps the kingdom's milestones as the server reports them, and works out which are closed,
 * running or over and which rewards the player can take. A push enters through
 * ReceiveInfoAllMessage, which stores the records, derives the states and then informs the rest of
 * the game. Ids of waiting rewards gather in completeList as the state of a reward flips. The
 * passing of time alone changes no state here, so an alarm asks the server again shortly after the
 * next end.
 */
#include "events/activities/milestones/MilestoneModel.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/CityManager.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenTimeManager.h"
#include "core/OvrenUtils.h"
#include "events/activities/ActivityRewards.h"
#include "gds/Boss.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "net/ServerRequests.h"
#include "rules/MilestoneUnlock.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/VisibleButtonManager.h"

namespace {

constexpr int kAskAfterEnd = 5;  // seconds after the end of a milestone until the milestones are fetched again
constexpr int kTaken = 1;

void TellOfWaitingRewards() {
    OvrenEventManager::SendMessage(EventName::Milestone_Award);
    VisibleButtonManager::Instance()->Notify(ActivityButtonType::BT_Milestone);
}

}  // namespace

// ---- A single milestone

ServerMilestoneData::ServerMilestoneData(int id) : Id(id), ClientData(MilepostManager::Instance()->GetDataByID(id)) {}

int ServerMilestoneData::OpenRank() const { return ClientData ? ClientData->GetOpenRank() : 0; }

// Needs ClientData. Ranks start at 1: with counts of 500, 300 and 100, rank 2 gives counts[1],
// which is 300, while rank 0 or rank 4 gives 500.
int ServerMilestoneData::AwardCount() const {
    const auto& counts = ClientData->GetDoneRewardCount();
    return Rank() > 0 && Rank() <= std::ssize(counts) ? counts[Rank() - 1] : FirstOf(counts);
}

// A milestone with an end time is open whatever its OpenRank. One without is closed while its
// OpenRank lies above the highest that the server sent. With a highest of 3, OpenRank 4 is closed,
// but OpenRank 2 with an end time of 0 reaches the last branch, because the server time isn't
// below 0. There the first goal value decides between complete and unComplete.
bool ServerMilestoneData::UpdateState() {
    const AwardState before = AState;
    if (!ClientData || (CountDown() <= 0 && CurOpenMaxRank < OpenRank()))
        AState = AwardState::notopen;
    else if (OvrenUtils::GetCurrentSeverTime() < CountDown())
        AState = AwardState::process;
    else
        AState = CurProcess() >= FirstOf(ClientData->GetGoalValue()) ? AwardState::complete : AwardState::unComplete;
    return AState != before;
}

void ServerMilestoneData::UpdateRewardState() {
    // UpdateState has to run first. It makes a milestone without a table row notopen, so IsOver
    // ends the condition before ClientData is read.
    const bool isWaiting =
        IsOver() && (AState == AwardState::complete || ClientData->GetIsGetRewardAll()) && GetRewardState() == 0;
    // Only a flip goes further, so a push that changes nothing for this reward leaves completeList
    // alone and sends no messages.
    if (std::exchange(IsCanGetAward, isWaiting) == isWaiting) return;
    isWaiting ? Model<MilestoneModel>()->AddComplete(Id) : Model<MilestoneModel>()->RemoveComplete(Id);
    OvrenEventManager::SendMessage(EventName::Milestone_UpdateState, Id);
}

// ---- The list of milestones

void MilestoneModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&MilestoneModel::ReceiveInfoAllMessage); }

void MilestoneModel::InitData() {
    // A filled list is kept, so later pushes update the same objects that the cells hold on to.
    if (!Milestones.empty()) return;
    for (const auto& [id, row] : MilepostManager::Instance()->GetAllDataDict())
        Milestones.push_back(MakeRef<ServerMilestoneData>(id));
}

MilestoneModel::Milestone MilestoneModel::GetMilestoneData(int id, bool create) {
    for (const auto& milestone : Milestones)
        if (milestone->Id == id) return milestone;
    if (!create) return nullptr;
    return Milestones.emplace_back(MakeRef<ServerMilestoneData>(id));
}

void MilestoneModel::ReceiveInfoAllMessage(const Msg::MilestoneList& list) {
    InitData();
    // The order has to stay: the states need the new records, the alarm and the ship limit need
    // the states, and listeners to MilestoneList_Update read them too.
    for (const auto& record : list.milestoneList) UpdateServerData(record);
    ResetMaxOpenRank(list);
    CheckNearTime();
    OvrenEventManager::SendMessage(EventName::MilestoneList_Update);
    ShipLevUnlock();
}

void MilestoneModel::UpdateServerData(const Ref<Msg::MilestoneData>& record) {
    GetMilestoneData(record->id, true)->Data = record;
}

void MilestoneModel::ResetMaxOpenRank(const Msg::MilestoneList& list) {
    // Starts below the real values, so that an empty list leaves milestones without an end time
    // closed. The lookup in the loop can go unchecked because UpdateServerData has already created
    // a milestone for each record.
    int reached = INT32_MIN;
    for (const auto& record : list.milestoneList)
        reached = std::max(reached, GetMilestoneData(record->id, false)->OpenRank());
    for (const auto& milestone : Milestones) {
        milestone->CurOpenMaxRank = reached;
        milestone->UpdateState();
        milestone->UpdateRewardState();
    }
}

void MilestoneModel::CheckNearTime() const {
    // The nearest end among the running milestones sets the alarm: ends at 1000 and 1400 give
    // 1005. The start value is lowered by kAskAfterEnd so that adding it below can't overflow an
    // int. Without a running milestone no alarm is set.
    std::optional<int> nearest;
    for (const auto& milestone : Milestones)
        if (milestone->AState == AwardState::process)
            nearest = std::min(nearest.value_or(INT32_MAX - kAskAfterEnd), milestone->CountDown());
    if (nearest) MilestoneManager::Instance()->RequestLater(*nearest + kAskAfterEnd);
}

void MilestoneModel::ShipLevUnlock() const {
    // A milestone counts here once it is over, whether or not its goal was reached. An id that
    // isn't in the list counts as not over.
    const auto limit = ShipLimitByMilestones([this](int id) {
        return std::ranges::any_of(Milestones,
                                   [id](const auto& milestone) { return milestone->Id == id && milestone->IsOver(); });
    });
    Model<BuildingInfoModel>()->ResetShipLimit(MakeRef<Msg::ShipLvLimitInfo>(limit));
}

void MilestoneModel::GetMilestoneList() {
    // The answer carries only a result and no milestones, so on success the alarm is set from the
    // states at hand.
    const auto take = [this](const Ref<Msg::Result>& answer) {
        answer->errorCode >= 1 ? OvrenUtils::ErrorCodeShow(answer->errorCode) : CheckNearTime();
    };
    FetchFromServer<Msg::Result>(Msg::GetMilestoneList{}, {this, take});
}

MilestoneModel::Milestone MilestoneModel::GetRunning() const {
    const auto found = std::ranges::find_if(Milestones, [](const auto& each) { return each->CountDown() > 0; });
    return found == Milestones.end() ? nullptr : *found;
}

int MilestoneModel::GetCurOpenRank() const {
    const auto running = GetRunning();
    return running ? running->OpenRank() : -1;
}

// ---- Rewards of milestones

int MilestoneModel::GetAwardOpenRank() const {
    for (const auto& milestone : Milestones)
        if (milestone->IsCanGetAward) return milestone->OpenRank();
    return -1;
}

bool MilestoneModel::CheckMilestoneState(int id) {
    const auto milestone = GetMilestoneData(id, false);
    return milestone && milestone->IsCanGetAward;
}

void MilestoneModel::CheckUnGetAward() {
    OvrenEventManager::SendMessage(EventName::Milestone_Award, IsUnGetAward());
    if (const auto city = CityManager::GetInstance(); city && city->IsLoadCityFinish())
        city->InitBuildingTips(BuildType::Library);
}

void MilestoneModel::AddComplete(int id) {
    if (std::ranges::count(completeList, id) > 0) return;
    completeList.push_back(id);
    TellOfWaitingRewards();
}

void MilestoneModel::RemoveComplete(int id) {
    std::erase(completeList, id);
    TellOfWaitingRewards();
}

void MilestoneModel::GetMilestoneAward(int id) {
    // The list isn't requested again. Marking the reward as taken makes UpdateRewardState drop the
    // id from completeList and send the message on which the cell redraws itself.
    const auto taken = [this, id] {
        UpdateReward(id, kTaken);
        ShowItemEffect(id);
    };
    SendOrder(Msg::MilestoneGetReward{.id = id}, {this, taken});
}

void MilestoneModel::UpdateReward(int id, int getState) {
    const auto milestone = GetMilestoneData(id, false);
    if (!milestone) return;
    milestone->Data->rewardType = getState;
    milestone->UpdateRewardState();
}

void MilestoneModel::ShowItemEffect(int id) {
    if (const auto milestone = GetMilestoneData(id, false); milestone && milestone->ClientData)
        ActivityRewards::PopUp({ItemInfoEntity::Of(
            ResourceModel::ChangeItemId(milestone->ClientData->GetDoneRewardID()), milestone->AwardCount())});
}

// ---- Texts about milestones

std::string MilestoneModel::GetMilestoneDes(const Ref<Ovren::GDS::Milepost>& row) {
    if (!row) return "";
    const std::string goal = Word(row->GetShowDesc(), Values(row->GetGoalValue().begin(), row->GetGoalValue().end()));
    return row->GetIsFinishNow() ? goal : Word("UI.TextAndRest", {Word("Milepost.WhenTimeOver"), goal});
}

std::string MilestoneModel::GetMilestoneProgress(const Ref<Ovren::GDS::Milepost>& row) {
    const auto milestone = GetMilestoneData(row->GetId(), /*create=*/false);
    if (!milestone || milestone->AState != AwardState::process) return "";
    // AState stays at process until new data arrives, so the clock can pass the end: an end of
    // 1000 at time 1002 shows 0, not -2.
    const int64_t left = std::max<int64_t>(0, milestone->CountDown() - OvrenUtils::GetCurrentSeverTime());
    return Word("UI.TextAndMore", {OvrenUtils::OutOf(milestone->CurProcess(), FirstOf(row->GetGoalValue())),
                                   Word("UI.OverTime", {left})});
}

std::string MilestoneModel::GetMileUnlock(const Ref<Ovren::GDS::Milepost>& row) {
    if (!row) return "";
    const int value = FirstOf(row->GetFunctionValue());
    switch (row->GetUnlockFunction()) {
        case MilestoneUnlock::ShipLevel: return Word("Milepost.UnlockFunction1", {value});
        case MilestoneUnlock::Number: return Word("Milepost.UnlockFunction2", {value});
        case MilestoneUnlock::Boss: {
            const auto boss = BossManager::Instance()->GetDataByID(value);
            return boss ? Word("Milepost.UnlockFunction3", {Word(std::to_string(boss->GetRank()))}) : "";
        }
        case MilestoneUnlock::Function: return Word("Milepost.UnlockFunction");
        default: return "";
    }
}

Ref<Sprite> MilestoneModel::GetMileUnlockImage(const Ref<Ovren::GDS::Milepost>& row) {
    const int unlock = row ? row->GetUnlockFunction() : MilestoneUnlock::Nothing;
    // The kinds from ShipLevel to Boss have a picture, and the number of the kind is part of the
    // sprite's name. Renumbering them would break both the range and the names.
    if (unlock < MilestoneUnlock::ShipLevel || unlock > MilestoneUnlock::Boss) return nullptr;
    return AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("Milepost_ico_Unlock{}", unlock),
                                                         AssetManager::Atlas_Milestone);
}

// ---- The alarm for the end of a milestone

static constexpr const char* kAlarm = "MilestoneManager";

// Removes the alarm by the same name under which RequestLater adds it.
void MilestoneManager::Init() {
    if (const auto& timer = OvrenTimeManager::Instance()) timer->RemoveAlarm(kAlarm);
}

void MilestoneManager::RequestLater(int time) {
    OvrenTimeManager::Instance()->AddAlarm(kAlarm, time, &MilestoneManager::CallBack);
}

void MilestoneManager::CallBack() {
    if (const auto model = Model<MilestoneModel>()) model->GetMilestoneList();
}
