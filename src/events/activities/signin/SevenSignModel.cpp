#include "events/activities/signin/SevenSignModel.h"

#include "events/activities/ActivityModel.h"

void SevenSignModel::InitAddServerMsgHandler() { RegisterWebSocketHandler(&SevenSignModel::ReceiveSignIn7Days); }

void SevenSignModel::ReceiveSignIn7Days(const Ref<Msg::DailySignInfo>& message) {
    signInfo = message;
    ActivityModel::InitEventSquareTips();
}

bool SevenSignModel::IsWaiting() const { return signInfo && !signInfo->sign; }

std::vector<Ref<Ovren::GDS::Sign>> SevenSignModel::GetSignListType(int type) {
    std::vector<Ref<Ovren::GDS::Sign>> days;
    for (const auto& [id, row] : SignManager::Instance()->GetAllDataDict())
        if (row->GetWeek() == type) days.push_back(row);
    return days;
}
