#include "events/activities/panels/AccumulatedRechargeUiInfo.h"

#include "engine/text/Text.h"
#include "ui/text/LocalizationMgr.h"

BIND(AccumulatedRechargeUiInfo, titleTxt, desTxt, timeTxt)

void AccumulatedRechargeUiInfo::ShowActivity() {
    if (!activityCenter) return;
    InitData(activityCenter->GetActivityTitle(), activityCenter->GetActivityDesc());
    InitTimeFormat(activityInfo->startTime, activityCenter->GetLastDay());
}

void AccumulatedRechargeUiInfo::InitData(const std::string& title, const std::string& des) {
    titleTxt->SetText(Word(title));
    desTxt->SetText(Word(des));
}

void AccumulatedRechargeUiInfo::InitTimeFormat(int64_t StartTime, int lastDay) {
    const auto date = [](int64_t time) { return OvrenUtils::GetFormatTime(time, "yyyy.MM.dd"); };
    timeTxt->SetText(date(StartTime) + "-" + date(StartTime + (lastDay - 1) * ActivityModel::kDay));
}
