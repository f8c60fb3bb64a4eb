#include "alliance/services/AllianceTaskItem.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "gds/LeagueTask.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTaskBox, txt, comp, ef_idle, ef_open, OnClickItem)
BIND(AllianceTaskItem, taskImg, taskName, progressText, ownPart, progress, track, goBtn, doneText, Jump)

void PlaceOnTrack(SceneObject& mark, int value, int whole) {
    const float part = static_cast<float>(value) / static_cast<float>(std::max(whole, 1));
    UIRect& rect = *mark.Rect();
    rect.SetAnchors({part, rect.AnchorMin().y}, {part, rect.AnchorMax().y});
    rect.SetAnchoredPosition({0, rect.AnchoredPosition().y});
}

// ---- The cell of a single task ----

void AllianceTaskBox::ChangeData(int, const Value& item) {
    const auto before = std::exchange(task, item.As<AllianceModel::Task>());
    const bool isClaimed = Model<AllianceModel>()->CheckClaim(task->GetId());
    ef_open->SetActive(!std::exchange(lastState, isClaimed) && isClaimed && before == task);
    txt->SetText(OvrenUtils::GetSymbolForNumber(int64_t{AllianceModel::GetTaskGoal(*task)}));
    comp->SetActive(isClaimed);
    ef_idle->SetActive(Model<AllianceModel>()->CanClaim(*task));
}

void AllianceTaskBox::OnClickItem() {
    Model<AllianceModel>()->CanClaim(*task) ? AllianceModel::ClaimTasks({task}) : ClickShowTips();
}

void AllianceTaskBox::ClickShowTips() {
    const auto tips = ShowItemTipsEntity::At(*Owner().Rect(), AllianceModel::GetTaskRewards(*task));
    tips->clickEvent = MaskClickEvent;
    ShowItemInfoTips::Show(tips);
}

// ---- The row of a group of tasks ----

void AllianceTaskItem::ChangeData(int, const Value& item) {
    const auto model = Model<AllianceModel>();
    const int group = item.As<int>();
    AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    std::erase_if(tasks, [=](const auto& other) { return other->GetGroupId() != group; });
    task = tasks.at(0);
    taskName->SetText(Word(task->GetGroupName()));
    taskImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(task->GetIcon(), "event_icon"));

    int maxScore = 0;
    for (const auto& one : tasks) maxScore = std::max(maxScore, AllianceModel::GetTaskGoal(*one));
    OvrenUtils::AddItems(tasks, track, li_box, "AllianceTask_SmallBox");
    for (int place = 0; const auto& one : tasks)
        PlaceOnTrack(li_box.at(place++)->Owner(), AllianceModel::GetTaskGoal(*one), maxScore);
    const int done = model->GetTaskProgress(group);
    progress->SetValue(static_cast<double>(done) / std::max(maxScore, 1));
    progressText->SetText(Word("UI.TaskSchedule", {std::min(done, maxScore), maxScore}));

    ownPart->Owner().SetActive(group == AllianceModel::GetGoalOfWeek());
    ownPart->SetText(Word("UI.TextAndMore", {Word("UI.OurGoal"), model->GetOwnPartText()}));

    const bool isOver = std::ranges::all_of(tasks, [&](const auto& one) { return model->CheckClaim(one->GetId()); });
    doneText->SetActive(isOver);
    progressText->Owner().SetActive(!isOver);
    goBtn->SetActive(!isOver);
}

void AllianceTaskItem::Jump() {
    UIManager::CloseWithOutTime(false);
    OvrenTaskManager::Get().StarGuideTask(task->GetParameter(), task->GetTaskType(), task->GetId());
}
