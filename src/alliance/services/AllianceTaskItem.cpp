#include "alliance/services/AllianceTaskItem.h"

#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/LeagueTask.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTaskBox, txt, comp, ef_idle, OnClickItem)
BIND(AllianceTaskItem, taskImg, taskName, progressText, progress, li_box)
TEMPLATES(AllianceTaskItem, "AllianceTask_cell")

// ---- One task ----

void AllianceTaskBox::ChangeData(int index, const Value& item) {
    mIndex = index;
    task = item.As<AllianceModel::Task>();
    txt->SetText(OvrenUtils::GetSymbolForNumber(int64_t{AllianceModel::GetTaskGoal(*task)}));
    comp->SetActive(Model<AllianceModel>()->CheckClaim(task->GetId()));
    ef_idle->SetActive(Model<AllianceModel>()->CanClaim(*task));
}

void AllianceTaskBox::OnClickItem() {
    if (Model<AllianceModel>()->CanClaim(*task)) return AllianceModel::ClaimTasks({task});
    std::vector<Ref<ItemInfoEntity>> rewards;
    for (const auto& reward : task->GetReward())
        rewards.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = reward.at(0), .count = reward.at(1)}));
    ShowItemInfoTips::Show(ShowItemTipsEntity::At(*Owner().Rect(), rewards));
}

// ---- A group ----

// The goals stand at equal distances, however far apart their numbers are.
static double PartOfWay(const AllianceModel::Tasks& tasks, int progress) {
    double part = 0;
    for (int before = 0; const auto& task : tasks) {
        const int goal = AllianceModel::GetTaskGoal(*task);
        part += std::clamp(static_cast<double>(progress - before) / std::max(goal - before, 1), 0.0, 1.0);
        before = goal;
    }
    return part / static_cast<double>(tasks.size());
}

void AllianceTaskItem::ChangeData(int index, const Value& item) {
    mIndex = index;
    const auto tasks = item.As<AllianceModel::Tasks>();
    const auto& first = *tasks.at(0);
    const int done = Model<AllianceModel>()->GetTaskProgress(first.GetGroupId());
    const int goal = AllianceModel::GetTaskGoal(*tasks.back());
    taskName->SetText(LocalizationMgr::GetTextForKey(first.GetGroupName()));
    taskImg->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(first.GetIcon(), "event_icon"));
    progressText->SetText(LocalizationMgr::GetTextForKey(
        "UI.TaskSchedule",
        {OvrenUtils::GetStrForNumber(int64_t{std::min(done, goal)}), OvrenUtils::GetStrForNumber(int64_t{goal})}));
    progress->SetValue(PartOfWay(tasks, done));
    FillCells(li_box, tasks);
}
