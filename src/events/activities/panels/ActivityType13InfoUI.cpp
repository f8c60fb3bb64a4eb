/*
 * Sets up the panels of four activities that share a title and a list of tasks. The base class
 * gives the title its list and the activity and then requests the data; the derived classes
 * prepare their own texts and callbacks first and call the base last. The panels with a ranking
 * differ only in the text keys that GetKeys returns.
 */
#include "events/activities/panels/ActivityType13InfoUI.h"

#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ActivityType13InfoUI, title, scrollRect)
BIND(ActivityType14InfoUI, refreshTimeText)
BIND(ActivityType15InfoUI, rankGiftText, rankText, parent, OnShowRank)
BIND(ActivityType16InfoUI)

void ActivityType13InfoUI::ShowActivity() {
    title->scrollRect = scrollRect;
    title->InitTitle(activityInfo);
    title->RequestActivity();
}

void ActivityType14InfoUI::ShowActivity() {
    // The hours are turned into seconds for the text: 2 becomes 7200.
    refreshTimeText->SetText(Word("UI.ActivityReset", {activityInfo->resetTime * 3600}));
    ActivityType13InfoUI::ShowActivity();
}

void ActivityType15InfoUI::ShowActivity() {
    // Set before the base class sends the request, so that its answer can already reach
    // ShowMyRank.
    title->ActivityUpdate = {this, &ActivityType15InfoUI::ShowMyRank};
    rankGiftText->SetText(Word(GetKeys().sentence, {ActivityModel::GetActivityTitle(activityInfo)}));
    InitItem();
    ShowMyRank(activityInfo);
    ActivityType13InfoUI::ShowActivity();
}

void ActivityType15InfoUI::InitItem() {
    const auto tiers = ActivityRewards::Of(activityInfo->rankReward);
    // Each tier is shown with a count of 1, whatever count its reward carries.
    for (const auto& tier : tiers) tier->count = 1;
    OvrenUtils::AddItems(tiers, parent, ItemCells, CellName::RankItem_cell);
    for (const auto& [place, cell] : ItemCells) cell->handlerItemData = {this, &ActivityType15InfoUI::OnShowRewardRank};
}

void ActivityType15InfoUI::ShowMyRank(const Ref<Msg::ActivityInfo>& activity) {
    // Kept so that the ranking windows open with the latest activity.
    activityInfo = activity;
    // A rank of 0 means the activity has no own rank to show, so the line is hidden.
    rankText->Owner().SetActive(activity->rank != 0);
    rankText->SetText(Word(GetKeys().ownRank, {activity->rank}));
}

void ActivityType15InfoUI::OnShowRank() { UIManager::OpenMenuUI(UIName::UI_GMTRank, {activityInfo}); }

void ActivityType15InfoUI::OnShowRewardRank(Handle<BaseItemData> /*item*/) {
    UIManager::OpenMenuUI(UIName::UI_GMTRewardRank, {activityInfo});
}
