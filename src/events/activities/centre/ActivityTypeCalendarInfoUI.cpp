/*
 * Draws the calendar of activities as bars over columns of days. Opening the panel registers for
 * AcitvityDateUpdate and asks the model for the dates; the drawing itself happens in UpdateData,
 * when that event arrives. UpdateData labels the days and gives each date a cell, which takes its
 * geometry from CalendarBar. A repeated check asks for the dates again after midnight, and Hide
 * ends both the registration and the check.
 */
#include "events/activities/centre/ActivityTypeCalendarInfoUI.h"

#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "events/activities/ActivityModel.h"
#include "events/activities/centre/ActivityTypeTips.h"
#include "gds/ActivityCenter.h"
#include "gds/RechargeGiftEdit.h"
#include "net/ModelManager.h"
#include "rules/Weekday.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(ActivityTypeCalandarCell, bg, label_name, redpointRight, OnClickCombo)
BIND(ActivityTypeCalendarInfoUI, li_date, content)

namespace {

// Value of the column Type in the table RechargeGiftEdit. Rows with this value contain the pictures for the calendar's
// bars.
constexpr int kBarPicture = 5;
// A title of 33 characters stays whole; one of 34 is cut to its first 29 and gets "...".
constexpr size_t kLongTitle = 34, kCutTitle = 29;

// Shortens the title for a narrow bar. Counts characters, not bytes.
std::string CutForNarrowBar(const std::string& title) {
    // Byte offsets at which characters begin. In UTF-8, the bytes that continue a character have
    // the form 10xxxxxx and are skipped, so the cut can't split a character.
    std::vector<size_t> starts;
    for (size_t i = 0; i < title.size(); ++i)
        if ((static_cast<unsigned char>(title[i]) & 0xC0) != 0x80) starts.push_back(i);
    return starts.size() < kLongTitle ? title : title.substr(0, starts[kCutTitle]) + "...";
}

void MoveSideways(const SceneObject& element, int x) {
    element.Rect()->SetAnchoredPosition({static_cast<float>(x), element.Rect()->AnchoredPosition().y});
}

}  // namespace

// Columns count from today as 0; a bar that began earlier starts in column -1. Example: a start at
// todayZero + 1 day and an end one second before todayZero + 3 days give column 1 and span 2, so x
// = 318 and width = 616. An activity from three days ago to ten days ahead gives column -1 and
// span 7, so x = -298 and width = 2156.
CalendarBar::CalendarBar(int64_t start, int64_t end, int64_t todayZero) {
    // The part of the activity between yesterday's start and six days after today's. Negative if
    // the activity lies outside.
    const int64_t seen = std::min(end, todayZero + 6 * oneDay) - std::max(start, todayZero - oneDay);
    const bool isFromBefore = start < todayZero;
    const bool goesOn = end > todayZero + 5 * oneDay;
    const int column = isFromBefore ? -1 : static_cast<int>((start - todayZero) / oneDay);
    // Rounding down matters for negative values: half a day outside gives -1 + 1 = 0 columns,
    // where integer division would give 1. The upper limit is 6 from column 0, so that the bar
    // ends with column 5, like one of 7 from column -1.
    const int span = std::clamp(static_cast<int>(std::floor(double(seen) / oneDay)) + 1, 0, column == 0 ? 6 : 7);
    x = column * cellWidth + 10;
    width = span * cellWidth;
    // Moves the dot left by as much as the bar reaches past the end of column 5. A bar of 6
    // columns from column 1 ends at 2166 instead of 1858, so dotX is -308.
    dotX = std::min(0, 6 * cellWidth + 10 - x - width);
    // 124 to the right if the start is hidden, 124 to the left if the end is, and 0 if both or
    // neither are.
    titleX = (int{isFromBefore} - int{goesOn}) * (cellWidth / 2 - 30);
    titleWidth = std::max(1, span - int{isFromBefore} - int{goesOn}) * cellWidth;
    isNarrow = span == 2 && (isFromBefore || column == 4);
}

// ---- The bar of an activity

void ActivityTypeCalandarCell::Init(const Ref<Msg::ActivityDateInfo>& date, int64_t todayZeroTimeStamp) {
    info = date;
    // Changes the record itself, which OnClickCombo later passes to the tips.
    info->startTime = std::max<int64_t>(0, info->startTime);
    const CalendarBar bar(info->startTime, info->endTime, todayZeroTimeStamp);
    // With the pivot on the left edge, bar.x is where the bar begins, whatever its width.
    bg->Owner().Rect()->SetPivot({0, 0.5f});
    bg->Owner().Rect()->SetWidth(static_cast<float>(bar.width));
    MoveSideways(bg->Owner(), bar.x);
    CheckBg();
    const std::string title = ActivityModel::GetActivityDateTitle(*info);
    label_name->SetText(bar.isNarrow ? CutForNarrowBar(title) : title);
    // Leaves a margin of 6 on each side. If one end of the bar is out of view, the title stands 30 nearer to that side.
    const int margins = bar.titleX == 0 ? 12 : 72;
    label_name->Owner().Rect()->SetWidth(static_cast<float>(bar.titleWidth - margins));
    MoveSideways(label_name->Owner(), bar.titleX);
    redpointRight->SetActive(Model<ActivityModel>()->IsGetRewardsForActivityId(info->id));
    MoveSideways(*redpointRight, bar.dotX);
}

// Looks for a picture in three places: the row that the record names, the activity's own row, then
// the first bar picture that isn't empty. If the sprite can't be loaded, the bar keeps its present
// one.
void ActivityTypeCalandarCell::CheckBg() {
    std::string picture;
    if (const auto chosen = RechargeGiftEditManager::Instance()->GetDataByID(info->dateImg))
        picture = chosen->GetIcon();
    else if (const auto row = ActivityCenterManager::Instance()->GetDataByID(info->id))
        picture = row->GetCalandarPnlPic();
    for (const auto& [id, row] : RechargeGiftEditManager::Instance()->GetAllDataDict())
        if (picture.empty() && row->GetType() == kBarPicture) picture = row->GetIcon();
    if (const auto sprite = AssetManager::Instance()->LoadSpriteFromAtlas(picture, AssetManager::Atlas_Activity))
        bg->SetSprite(sprite);
}

void ActivityTypeCalandarCell::OnClickCombo(Handle<SceneObject> go) {
    const auto request = ActivityTipsBase::Beside(*go->Rect(), MaskClickEvent);
    request->sizeDelta = {};  // places the tips over the tapped bar, because a long bar leaves no room beside it
    UIManager::OpenMenuUI(UIName::UI_Calandar_tips, {request, info});
}

// ---- The calendar

void ActivityTypeCalendarInfoUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    // Opening the panel again without Hide must not register the handler twice. Registering comes
    // before the request, so that the update can't be missed.
    UnRegister();
    OvrenEventManager::RegisterMessage(EventName::AcitvityDateUpdate, this, &ActivityTypeCalendarInfoUI::UpdateData);
    Model<ActivityModel>()->GetActivityDateList();
    midnight_ = Countdown::ToMidnight();
    CancelCall(&ActivityTypeCalendarInfoUI::FollowDays);
    CallEvery(1, &ActivityTypeCalendarInfoUI::FollowDays, 1);
}

void ActivityTypeCalendarInfoUI::Hide() {
    InfoUiBase::Hide();
    UnRegister();
    CancelCall(&ActivityTypeCalendarInfoUI::FollowDays);
}

void ActivityTypeCalendarInfoUI::FollowDays() {
    if (!midnight_.IsPast()) return;
    // Set anew before the request; otherwise each following call would ask the server model again.
    midnight_ = Countdown::ToMidnight();
    Model<ActivityModel>()->GetActivityDateList();
}

void ActivityTypeCalendarInfoUI::UnRegister() {
    OvrenEventManager::UnRegisterMessage(EventName::AcitvityDateUpdate, this, &ActivityTypeCalendarInfoUI::UpdateData);
}

void ActivityTypeCalendarInfoUI::UpdateData() {
    InitTag();
    CreateItem();
}

void ActivityTypeCalendarInfoUI::InitTag() {
    for (int64_t time = OvrenUtils::GetCurrentSeverTime(); const auto& label : li_date) {
        label->SetText(GetDateStr(time));
        time += ActivityModel::kDay;
    }
}

std::string ActivityTypeCalendarInfoUI::GetDateStr(int64_t timeStamp) {
    const DateTime date = OvrenUtils::GetDataTime(timeStamp);
    return Word("UI.WeekdayAndDate", {Word(WeekdayOf(timeStamp)), date.month, date.day});
}

void ActivityTypeCalendarInfoUI::CreateItem() {
    const auto dates = Model<ActivityModel>()->GetActivityDateListOrder();
    // Integer division drops the time of day, so two and a half days become two.
    const int64_t today = OvrenUtils::GetCurrentSeverTime() / ActivityModel::kDay * ActivityModel::kDay;
    // The list of cells doesn't shrink. After 8 dates, a list of 5 reuses the first five cells and
    // hides the other three, which stay ready for later.
    li_item.resize(std::max(li_item.size(), dates.size()));
    for (size_t i = 0; i < li_item.size(); ++i) {
        if (!li_item[i])
            li_item[i] = AssetManager::Instance()
                             ->LoadPrefab("ActivityType_Calandar_cell")
                             ->Instantiate(content)
                             ->GetComponent<ActivityTypeCalandarCell>();
        li_item[i]->Owner().SetActive(i < dates.size());
        if (i < dates.size()) li_item[i]->Init(dates[i], today);
    }
}
