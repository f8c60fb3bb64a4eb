#include "alliance/members/AllianceNews_cell.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/text/Text.h"

BIND(AllianceNews_cell, Event, Times)

void AllianceNews_cell::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto news = item.As<AllianceNewsData>();
    Event->SetText(news.Event);
    Times->SetText(
        OvrenUtils::GetNotOnLineTimeString(static_cast<int>(OvrenUtils::GetCurrentSeverTime() - news.Times)));
}
