/*
 * Shows the tips about an activity and opens its panel on request. InitUIData has the derived
 * class turn its kind of record into a Description, and from then on the base class works with
 * that alone. ShowRows fills the texts and rewards from it, and IsRunning decides about the
 * button. The two derived classes differ only in the record they read and in where texts and
 * rewards come from.
 */
#include "events/activities/centre/ActivityTypeTips.h"

#include "events/activities/ActivityModel.h"
#include "gds/ActivityCenter.h"
#include "gds/ActivityTitanAppearance.h"
#include "hero/campaign/ExpeditionItem.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"

BIND(ActivityTipsBase, label_name, label_desc, label_time, itemParent, li_item, button, closesOthersAtOnce, OnClick)
BIND(ActivityTypeTips)
BIND(ActivityTypeCalandarTips)

Ref<ShowItemTipsEntity> ActivityTipsBase::Beside(const UIRect& element, const Holes& holes) {
    const auto request = ShowItemTipsEntity::At(element, {});
    request->direction = TipsDirection::Horizontal;
    // Half the element's size, so an element of 200 by 80 gives (100, 40). The calendar's cells
    // replace this with zero.
    request->sizeDelta = Vector2(element.Width(), element.Height()) / 2.0f;
    request->ShowType = ShowType::NoItemIcon;
    request->clickEvent = holes;
    return request;
}

void ActivityTipsBase::InitUIData(const Values& parameters) {
    // Comes before the base class's part, because ShowRows reads info.
    info = Describe(parameters[1]);
    TipsBubble::InitUIData(parameters);
}

void ActivityTipsBase::ShowRows(const ShowItemTipsEntity& /*request*/) {
    label_name->SetText(info.title);
    label_desc->SetText(info.text);
    label_time->SetText(Word("UI.ActivityUTCTime", {info.startTime, info.endTime}));
    itemParent->SetActive(!info.rewards.empty());
    FillCells(li_item, info.rewards);
    button->SetActive(IsRunning());
}

bool ActivityTipsBase::IsRunning() const {
    const int64_t now = OvrenUtils::GetCurrentSeverTime();
    // Both limits are excluded: at the very second of the start or the end, the activity doesn't
    // count as running.
    return info.startTime < now && now < info.endTime;
}

void ActivityTipsBase::OnClick() {
    // The button was set when the tips were filled, and the activity may have ended while they
    // stayed open.
    if (!IsRunning()) return;
    // Copied first, because closing the windows can take these tips and their info with it.
    const int id = info.id;
    UIManager::CloseAllUi(closesOthersAtOnce);
    UIManager::OpenMenuUI(UIName::UI_Activity, {Model<ActivityModel>()->GroupOf(id), id});
}

ActivityTipsBase::Description ActivityTypeTips::Describe(const Value& record) const {
    const auto activity = record.As<Ref<Msg::ActivityInfo>>();
    Description told{activity->id, activity->startTime, activity->endTime,
                     ActivityModel::GetActivityTitle(activity, label_name)};
    const auto row = ActivityCenterManager::Instance()->GetDataByID(activity->id);
    // Without a table row, the tips have just title and times, and the rewards stay hidden.
    if (!row) return told;
    told.text = Word(row->GetActivityShortDesc());
    const auto skin = ActivityTitanAppearanceManager::Instance()->GetDataByID(activity->id);
    // Only a skin draw shows a reward here: one piece of the appearance that the table names for
    // this activity.
    if (skin && row->GetType() == ActivityType::DrawCardSkin)
        told.rewards = {ItemInfoEntity::Of(skin->GetTitanAppearanceId(), 1)};
    return told;
}

ActivityTipsBase::Description ActivityTypeCalandarTips::Describe(const Value& record) const {
    const auto date = record.As<Ref<Msg::ActivityDateInfo>>();
    const auto row = ActivityCenterManager::Instance()->GetDataByID(date->id);
    // Rewards from the server come first. The table's rewards stand in if the server sends none
    // and the activity has a row; with neither, the list is built from the empty dateRewards.
    // Title and text come from the record, so they don't need the row.
    return {date->id,
            date->startTime,
            date->endTime,
            ActivityModel::GetActivityDateTitle(*date),
            ActivityModel::GetActivityDateDesc(*date, label_desc),
            date->dateRewards.empty() && row ? ItemInfoEntity::OfPairs(row->GetCalandarLocalReward())
                                             : ActivityRewards::Of(date->dateRewards)};
}
