#include "events/pass/WarPassModel.h"

#include "core/OvrenEventManager.h"
#include "net/ServerRequests.h"

static constexpr int kMaxLocked = 200;  // the window lists at most this many tasks that later weeks unlock

void WarPassModel::InitAddServerMsgHandler() {
    RegisterWebSocketHandler(&WarPassModel::ReceiveInfo);
    RegisterWebSocketHandler(&WarPassModel::ReceiveAllTasks);
    RegisterWebSocketHandler(&WarPassModel::ReceiveSingleTask);
}

void WarPassModel::ReceiveInfo(const Ref<Msg::PlayerWarPassInfo>& info) {
    warPassInfo = info;
    season = Countdown::In(info->LeftSec);
    month = std::max(1, info->Month);
    OvrenEventManager::SendMessage(EventName::WarPass_Change);
}

void WarPassModel::ReceiveAllTasks(const Msg::PlayerWarPassTasks& tasks) {
    li_tasks = tasks.Tasks;
    lockedTaskCount = std::clamp(tasks.LockedTaskCount, 0, kMaxLocked);
    OvrenEventManager::SendMessage(EventName::WarPass_Change);
}

void WarPassModel::ReceiveSingleTask(const Ref<Msg::WarPassTask>& task) {
    const auto held = std::ranges::find(li_tasks, task->Id, [](const auto& each) { return each->Id; });
    if (held != li_tasks.end()) *held = task;
    OvrenEventManager::SendMessage(EventName::WarPass_Change);
}

bool WarPassModel::CheckRedPoint() const {
    return warPassInfo && std::ranges::any_of(warPassInfo->Box, [this](const Box& box) {
               return warPassInfo->CurScore >= box->Score && (!box->Got || (warPassInfo->HaveCard && !box->CardGot));
           });
}

std::vector<WarPassModel::Box> WarPassModel::GetTrack() const {
    auto track = warPassInfo->Box;
    std::ranges::stable_sort(track, {}, [](const Box& box) { return box->Id; });
    return track;
}

void WarPassModel::GetWarPassInfo() {
    FetchFromServer<Msg::Result>(Msg::GetWarPassInfo{}, [](const Ref<Msg::Result>& answer) { IfAgreed({})(*answer); });
}

void WarPassModel::GetSingleBoxMessage(const Msg::WarPassGetBox& request) { SendOrder(request, {}); }

void WarPassModel::GetAllBoxMessage() { SendOrder(Msg::WarPassGetAllBox{}, {}); }
