#include "alliance/members/AllianceNews_cell.h"

#include "alliance/members/AllianceModel.h"
#include "ui/text/TimeSince.h"

BIND(AllianceNews_cell, Event, Times)

void AllianceNews_cell::ChangeData(int, const Value& item) {
    const auto news = item.As<AllianceNewsData>();
    Event->SetText(news.Event);
    TimeSince::Show(*Times, news.Times);
}
