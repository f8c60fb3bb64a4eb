#include "alliance/services/AllianceTaskUI.h"

#include "alliance/members/AllianceModel.h"
#include "alliance/services/AllianceTaskItem.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueTask.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTaskUI, textScore, slider, li_box, li_box_comp, li_box_eff, li_box_open, li_box_text, scroll, btnSend,
     btnOneKey, OneKeyGet, OneKeySendGift, OnClickItem)

// Returns the groups of tasks in the order of their rows. Groups with a reward that the player hasn't claimed yet come
// first.
static std::vector<int> GroupsInOrder() {
    const AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    std::vector<int> groups;
    for (const bool takesAll : {false, true})
        for (const auto& task : tasks)
            if ((takesAll || !Model<AllianceModel>()->CheckClaim(task->GetId())) &&
                std::ranges::count(groups, task->GetGroupId()) == 0)
                groups.push_back(task->GetGroupId());
    return groups;
}

void AllianceTaskUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    OvrenEventManager::UnRegisterMessage(EventName::AllianceTaskRefresh, this, &AllianceTaskUI::RefreshItem);
    OvrenEventManager::RegisterMessage(EventName::AllianceTaskRefresh, this, &AllianceTaskUI::RefreshItem);
    RefreshItem();
    // Scrolls to the row behind the goal of the week, because the edge of the list fades out.
    const std::vector<int> groups = GroupsInOrder();
    const auto goal = std::ranges::find(groups, AllianceModel::GetGoalOfWeek()) - groups.begin();
    scroll->ScrollToShowIndex(static_cast<int>(std::min(goal + 1, std::ssize(groups) - 1)));
}

void AllianceTaskUI::RefreshItem() {
    if (!IsActive()) return;
    FillCells(scroll, GroupsInOrder());
    UIManager::SetButtonInteractable(btnOneKey, CheckOneKeyState());
    ShowChests();
}

bool AllianceTaskUI::CheckOneKeyState() {
    return std::ranges::any_of(AllianceModel::GetLeagueTask(),
                               [](const auto& task) { return Model<AllianceModel>()->CanClaim(*task); });
}

void AllianceTaskUI::ShowChests() {
    const auto model = Model<AllianceModel>();
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    const int done = model->GetTaskAchCount(), all = static_cast<int>(AllianceModel::GetLeagueTask().size());
    canSend = false;
    for (int stage = 0; stage < std::ssize(li_box); ++stage) {
        li_box[stage]->SetActive(stage < std::ssize(points));
        if (stage >= std::ssize(points)) continue;
        PlaceOnTrack(*li_box[stage], points[stage], all);
        li_box_text[stage]->SetText(std::to_string(points[stage]));
        li_box_eff[stage]->SetActive(model->CheckCanSendState(stage));
        li_box_comp[stage]->SetActive(model->CheckBoxState(stage));
        if (model->CheckCanSendState(stage)) canSend = true;
    }
    textScore->SetText(OvrenUtils::OutOf(done, all));
    slider->SetValue(static_cast<double>(done) / std::max(all, 1));
    UIManager::SetButtonInteractable(btnSend, canSend);
}

void AllianceTaskUI::OneKeyGet() {
    const auto model = Model<AllianceModel>();
    AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    std::erase_if(tasks, [&](const auto& task) { return !model->CanClaim(*task); });
    AllianceModel::ClaimTasks(tasks);
}

void AllianceTaskUI::OneKeySendGift() {
    if (!canSend) return;
    for (size_t stage = 0; stage < li_box.size(); ++stage) {
        if (!li_box_eff[stage]->IsActive()) continue;
        li_box_open[stage]->SetActive(true);
        li_box_eff[stage]->SetActive(false);
    }
    AllianceModel::SendTaskGift();
}

// Shows the possible contents of this stage's chest. If a row of the table Drop holds several items, only the first one
// is shown.
void AllianceTaskUI::OnClickItem(int stage) {
    const auto gift =
        LeagueGiftManager::Instance()->GetDataByID(ServerConfigManager::Instance()->GetLeagueTaskGift().at(stage));
    std::vector<Ref<ItemInfoEntity>> contents;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict())
        if (drop->GetDropGroup() == gift->GetDropGroupID())
            contents.push_back(ItemInfoEntity::Of(drop->GetDropIds().at(0), drop->GetDropNums().at(0)));
    const auto tips = ShowItemTipsEntity::At(*li_box.at(stage)->Rect(), contents);
    tips->clickEvent = MaskClickEvent;
    ShowItemInfoTips::Show(tips);
}
