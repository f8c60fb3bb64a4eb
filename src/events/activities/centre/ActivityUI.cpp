#include "events/activities/centre/ActivityUI.h"

#include "content/AssetManager.h"
#include "core/OvrenDebug.h"
#include "engine/canvas/Image.h"
#include "engine/content/Template.h"
#include "engine/text/Text.h"
#include "events/activities/ActivitySqlEntity.h"
#include "gds/ActivityCenter.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/InfoUiBase.h"

BIND(ActivityUI, CumulativeRecharge, loopScrollRect, activityName, noActivity)
BIND(ActivityToggleCell, Name, icon, newAct, selectImg, OnClickActivity)

void ActivityUI::InitUIData(const Values& parameters) {
    AddEventHandler(EventName::Update_AllActivity, &ActivityUI::RefreshData);
    RegisterHandler();
    loopScrollRect->RegisterHandler({this, &ActivityUI::HandleClickScrollView});
    ChangeActivity(parameters);
}

void ActivityUI::ChangeActivity(const Values& list) {
    currentType = list.empty() ? ActivityOpenType::nromal : list[0].As<ActivityOpenType>();
    if (list.size() > 1) selectActId = list[1].As<int>();
    loopScrollRect->ClearCells();
    InitScrollViewData();
    loopScrollRect->ScrollToShowIndex(loopScrollRect->CurSelectIndex);
}

// He reads on, unless it is his page that has ended. What is new is only listed.
void ActivityUI::RefreshData(const Value& added) {
    selectActId = shownId_.value_or(0);
    if (added.Or(0) != 0 && shownId_) {
        const auto entries = Entries();
        FillCells(loopScrollRect, entries);
        return MarkEntry(IndexOfChosen(entries));
    }
    InitScrollViewData();
    if (shownId_ != selectActId) loopScrollRect->ScrollToShowIndex(loopScrollRect->CurSelectIndex);
}

ActivityModel::Activities ActivityUI::Entries() const {
    const auto model = Model<ActivityModel>();
    const bool isWeal = currentType == ActivityOpenType::weal;
    auto entries = model->GetActivityInfoList();
    std::erase_if(entries, [&](const auto& info) {
        return model->GroupOf(info->id) != currentType ||
               (isWeal && !ActivityModel::CheckWealOpen(ActivityModel::GetActivityType(info)));
    });
    std::ranges::stable_sort(entries, {}, [](const auto& info) { return info->orderId; });
    return entries;
}

int ActivityUI::IndexOfChosen(const ActivityModel::Activities& entries) const {
    const auto chosen = std::ranges::find(entries, selectActId, [](const auto& info) { return info->id; });
    return chosen == entries.end() ? 0 : static_cast<int>(chosen - entries.begin());
}

void ActivityUI::MarkEntry(int index) {
    loopScrollRect->CurSelectIndex = index;  // for the cells that scroll in
    OvrenEventManager::SendMessage(EventName::RefreshActivityIndex, index);
}

void ActivityUI::InitScrollViewData() {
    const auto entries = Entries();
    const bool isWeal = currentType == ActivityOpenType::weal;
    activityName->SetText(Word(isWeal ? "Btn.Welfare" : "Title.Activity"));
    noActivity->SetActive(entries.empty());
    shownId_.reset();
    HideAllActivityContent();

    const int index = IndexOfChosen(entries);
    FillCells(loopScrollRect, entries);
    if (!entries.empty()) ShowPage(entries[index], index);
}

void ActivityUI::HandleClickScrollView(Handle<BaseItemData> cell) {
    ShowPage(Cast<ActivityToggleCell>(cell)->activityInfo, cell->GetMyIndex());
}

void ActivityUI::ShowPage(const Ref<Msg::ActivityInfo>& listed, int index) {
    if (std::exchange(shownId_, listed->id) == listed->id) return;
    MarkEntry(index);
    HideAllActivityContent();
    const int type = ActivityModel::GetActivityType(listed);
    ActivityModel::UpdateActivityStatus(listed->id, type);

    const auto panel = PanelFor(type);
    if (!panel) return OvrenDebug::LogError(fmt::format("not find ActivityType{} ..by id{}", type, listed->id));
    const auto current = Model<ActivityModel>()->GetActivityInfo(listed->id);
    if (const auto page = panel->GetComponent<InfoUiBase>())
        page->InitUIData({current ? current : listed});
    else
        panel->SetActive(true);
}

Handle<SceneObject> ActivityUI::PanelFor(int type) {
    if (const auto made = dataGos.find(type); made != dataGos.end()) return made->second;
    const auto look = AssetManager::Instance()->LoadPrefab(fmt::format("ActivityType{}", type));
    if (!look) return nullptr;
    return dataGos[type] = look->Instantiate(CumulativeRecharge);
}

void ActivityUI::HideAllActivityContent() {
    for (const auto& [type, panel] : dataGos) panel->SetActive(false);
}

// ---- An entry

void ActivityToggleCell::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::RefreshActivityIndex, this,
                                       &ActivityToggleCell::DisplayActivityState);
    OvrenEventManager::RegisterMessage(EventName::Update_ActivityInfo, this, &ActivityToggleCell::InitUnGetIcon);
}

void ActivityToggleCell::ChangeData(int index, const Value& item) {
    mIndex = index;
    activityInfo = item.As<Ref<Msg::ActivityInfo>>();
    Name->SetText(ActivityModel::GetActivityTitle(activityInfo, Name));
    const auto row = ActivityCenterManager::Instance()->GetDataByID(activityInfo->id);
    icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row ? row->GetActivityIcon() : "event_Calendar",
                                                                  AssetManager::Atlas_Activity));
    InitUnGetIcon();
    DisplayActivityState(CurSelectIndex);
}

void ActivityToggleCell::InitUnGetIcon() {
    if (!activityInfo) return;
    // The main screen's red point also stands for pages that he has never opened: here he sees which.
    const auto flag = DataBaseService::GetInstance().GetDataForActivityId(activityInfo->id);
    newAct->SetActive((flag && flag->unread) || Model<ActivityModel>()->IsGetRewardsForActivityId(activityInfo->id));
}

void ActivityToggleCell::DisplayActivityState(const Value& chosen) {
    const bool isChosen = chosen.As<int>() == mIndex;
    selectImg->SetActive(isChosen);
    Name->SetColor(isChosen ? Color{1, 1, 1, 1} : Color{0.66f, 0.66f, 0.66f, 1});
}

void ActivityToggleCell::OnClickActivity() {
    PlayNormalBtnSFX();
    ShowDetailInfo();
}

void ActivityToggleCell::ShowDetailInfo() { handlerItemData(Handle(this)); }
