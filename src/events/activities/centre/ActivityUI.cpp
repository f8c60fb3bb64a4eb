/*
 * Lists the activities of one group and shows the panel of the selected entry. InitUIData,
 * ChangeActivity and the Update_AllActivity event end in InitScrollViewData, which filters, sorts
 * and draws the list and then calls ShowPage. A click on a cell reaches ShowPage through
 * HandleClickScrollView. ShowPage hides the old panel, gets the new one from PanelFor and tells
 * the cells by message which index is selected. Panels are made on first use and kept in dataGos
 * for later visits.
 */
#include "events/activities/centre/ActivityUI.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "events/activities/centre/ActivityHead.h"
#include "events/activities/centre/EventScene.h"
#include "gds/ActivityCenter.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"

BIND(ActivityUI, CumulativeRecharge, loopScrollRect, activityName, noActivity, scene, horizon)
BIND(ActivityToggleCell, Name, rule, icon, newAct, unread, selectImg, topEvent, OnClickActivity)

static constexpr int kEntriesAboveChosen = 6, kBelowCalendar = 1;

void ActivityUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Update_AllActivity, &ActivityUI::RefreshData);
    loopScrollRect->RegisterHandler({this, &ActivityUI::HandleClickScrollView});
    ChangeActivity(parameters);
}

// An empty list selects the default group. If the list holds only a type, selectActId keeps its
// former value.
void ActivityUI::ChangeActivity(const Values& list) {
    currentType = list.empty() ? ActivityOpenType::nromal : list[0].As<ActivityOpenType>();
    if (list.size() > 1) selectActId = list[1].As<int>();
    InitScrollViewData();
}

// Gives up the requested id, so the first entry is selected after such an update.
void ActivityUI::RefreshData() {
    selectActId = 0;
    InitScrollViewData();
}

void ActivityUI::InitScrollViewData() {
    const auto model = Model<ActivityModel>();
    const bool isWeal = currentType == ActivityOpenType::weal;
    auto entries = model->GetActivityInfoList();
    // The local list is a copy, so filtering and sorting it leave the model's own list alone.
    std::erase_if(entries, [&](const auto& info) {
        return model->GroupOf(info->id) != currentType || (isWeal && !ActivityModel::CheckWealOpen(info->type));
    });
    // The id breaks ties between equal orderIds, because this sort isn't stable.
    std::ranges::sort(entries, {}, [](const auto& info) { return std::pair(info->orderId, info->id); });
    ActivityModel::NoteListed(entries);
    activityName->SetText(Word(isWeal ? "Btn.Welfare" : "Title.Activity"));
    noActivity->SetActive(entries.empty());
    // Without this reset, ShowPage would return early when the same activity is selected again,
    // and its panel would stay hidden.
    shownId_.reset();
    HideAllActivityContent();

    const auto chosen = std::ranges::find(entries, selectActId, [](const auto& info) { return info->id; });
    // An id that isn't in the list falls back to the first entry.
    const int index = chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
    loopScrollRect->SetItemData(entries);
    // Starts up to six entries above the chosen one: index 9 starts at 3, while index 4 gives -2
    // and therefore starts at 0.
    loopScrollRect->RefillCells(std::max(0, index - kEntriesAboveChosen));
    if (entries.empty()) return;
    // On a low screen, fewer entries are visible, and the selected one may lie below them. So the list
    // scrolls to it.
    loopScrollRect->ScrollToShowIndex(index);
    ShowPage(entries[index], index);
}

void ActivityUI::HandleClickScrollView(Handle<BaseItemData> cell) {
    ShowPage(Cast<ActivityToggleCell>(cell)->activityInfo, cell->GetMyIndex());
}

void ActivityUI::ShowPage(const Ref<Msg::ActivityInfo>& listed, int index) {
    // Stores the new id and compares the old one in one step, so a click on the entry already
    // shown changes nothing.
    if (std::exchange(shownId_, listed->id) == listed->id) return;
    // Cells that scroll into view later read this index to mark the selected entry.
    loopScrollRect->CurSelectIndex = index;
    OvrenEventManager::SendMessage(EventName::RefreshActivityIndex, index);
    HideAllActivityContent();
    const int type = ActivityModel::GetActivityType(listed);
    ActivityModel::UpdateActivityStatus(listed->id, type);

    const auto panel = PanelFor(type);
    if (!panel) return OvrenDebug::LogError(fmt::format("not find ActivityType{} ..by id{}", type, listed->id));
    if (const auto row = ActivityCenterManager::Instance()->GetDataByID(listed->id)) {
        scene->Show(*row);
        horizon->SetTexture(AssetManager::Instance()->LoadTexture2D("Land" + scene->PlaceOf(*row), ".jpg", "Places/"));
        // The panel may still be hidden here, so the search has to include inactive objects.
        for (const auto& head : panel->GetComponentsInChildren<ActivityHead>(/*inactiveToo=*/true)) head->Show(*row);
    }
    // The listed record dates from the last fill of the list, and the model may hold a newer one
    // by now.
    const auto current = Model<ActivityModel>()->GetActivityInfo(listed->id);
    if (const auto page = panel->GetComponent<InfoUiBase>())
        page->InitUIData({current ? current : listed});
    else
        panel->SetActive(true);
}

// Activities of the same type share one panel. A failed load isn't stored, so the next call tries
// again.
Handle<SceneObject> ActivityUI::PanelFor(int type) {
    if (const auto made = dataGos.find(type); made != dataGos.end()) return made->second;
    const auto look = AssetManager::Instance()->LoadPrefab(fmt::format("ActivityType{}", type));
    if (!look) return nullptr;
    return dataGos[type] = look->Instantiate(CumulativeRecharge);
}

void ActivityUI::HideAllActivityContent() {
    for (const auto& [type, panel] : dataGos) panel->SetActive(false);
}

// ---- An entry in the list of activities

void ActivityToggleCell::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::RefreshActivityIndex, this,
                                       &ActivityToggleCell::DisplayActivityState);
    OvrenEventManager::RegisterMessage(EventName::Update_ActivityInfo, this, &ActivityToggleCell::InitUnGetIcon);
}

void ActivityToggleCell::ChangeData(int index, const Value& item) {
    activityInfo = item.As<Ref<Msg::ActivityInfo>>();
    Name->SetText(ActivityModel::GetActivityTitle(activityInfo, Name));
    const auto row = ActivityCenterManager::Instance()->GetDataByID(activityInfo->id);
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row ? row->GetActivityIcon() : "event_Calendar",
                                                                  AssetManager::Atlas_Activity));
    // The server lists the most special event first. It stands out, and tells what is special about it.
    const bool isTop = row && index == kBelowCalendar && row->GetActivityClassify() != 0 &&
                       activityInfo->startTime <= OvrenUtils::GetCurrentSeverTime();
    // Has to be set before DisplayActivityState runs, which reads this state to decide whether
    // topEvent is shown.
    rule->Owner().SetActive(isTop);
    if (isTop) rule->SetText(Word(row->GetActivityShortDesc()));
    InitUnGetIcon();
    DisplayActivityState(CurSelectIndex);
}

void ActivityToggleCell::InitUnGetIcon() {
    // OnCreate registers for the message before ChangeData has given the cell a record.
    if (!activityInfo) return;
    const bool isWaiting = Model<ActivityModel>()->IsGetRewardsForActivityId(activityInfo->id);
    // Waiting rewards take precedence, so the two marks never show together.
    newAct->SetActive(isWaiting);
    // The main screen's dot also shines for new activities, so the list has to mark them.
    unread->SetActive(!isWaiting && ActivityModel::IsNew(activityInfo));
}

void ActivityToggleCell::DisplayActivityState(const Value& chosen) {
    const bool isChosen = chosen.As<int>() == mIndex;
    selectImg->SetActive(isChosen);
    topEvent->SetActive(rule->Owner().IsActive() && !isChosen);
    Name->SetColor(isChosen ? Color{1, 1, 1, 1} : Color{0.66f, 0.66f, 0.66f, 1});
}

void ActivityToggleCell::OnClickActivity() {
    PlayNormalBtnSFX();
    ShowDetailInfo();
}

void ActivityToggleCell::ShowDetailInfo() { handlerItemData(Handle(this)); }
