#include "alliance/services/AllianceTaskUI.h"

#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "city/bag/ShowItemInfoTips.h"
#include "core/OvrenEventManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Button.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/LeagueTask.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTaskUI, textScore, slider, li_box, li_box_comp, li_box_eff, li_box_text, scroll, btnSend, btnOneKey,
     OneKeyGet, OneKeySendGift, OnClickItem)

void AllianceTaskUI::InitUIData(const Values& parameters) {
    InfoUiBase::InitUIData(parameters);
    OvrenEventManager::UnRegisterMessage(EventName::AllianceTaskRefresh, this, &AllianceTaskUI::RefreshItem);
    OvrenEventManager::RegisterMessage(EventName::AllianceTaskRefresh, this, &AllianceTaskUI::RefreshItem);
    RefreshItem();
}

void AllianceTaskUI::OnDestroy() {
    OvrenEventManager::UnRegisterMessage(EventName::AllianceTaskRefresh, this, &AllianceTaskUI::RefreshItem);
}

// Groups with something left to take come first.
void AllianceTaskUI::RefreshItem() {
    if (!IsActive()) return;
    const auto model = Model<AllianceModel>();
    std::vector<AllianceModel::Tasks> groups;
    bool canClaim = false;
    for (const auto& task : AllianceModel::GetLeagueTask()) {
        if (groups.empty() || groups.back()[0]->GetGroupId() != task->GetGroupId()) groups.emplace_back();
        groups.back().push_back(task);
        if (model->CanClaim(*task)) canClaim = true;
    }
    std::stable_partition(groups.begin(), groups.end(), [&](const AllianceModel::Tasks& group) {
        return std::any_of(group.begin(), group.end(),
                           [&](const auto& task) { return !model->CheckClaim(task->GetId()); });
    });
    FillCells(scroll, groups);
    UIManager::SetButtonInteractable(btnOneKey, canClaim);
    ShowChests();
}

void AllianceTaskUI::ShowChests() {
    const auto model = Model<AllianceModel>();
    const auto& points = ServerConfigManager::Instance()->GetLeagueTaskBoxPoint();
    bool canSend = false;
    for (size_t stage = 0; stage < std::min(li_box.size(), points.size()); ++stage) {
        const bool isWaiting = model->CheckCanSendState(static_cast<int>(stage));
        li_box_text[stage]->SetText(std::to_string(points[stage]));
        li_box_eff[stage]->SetActive(isWaiting);
        li_box_comp[stage]->SetActive(model->CheckBoxState(static_cast<int>(stage)));
        canSend = canSend || isWaiting;
    }
    const int done = model->GetTaskAchCount(), all = static_cast<int>(AllianceModel::GetLeagueTask().size());
    textScore->SetText(fmt::format("{}/{}", done, all));
    slider->SetValue(static_cast<double>(done) / std::max(all, 1));
    btnSend->Owner().SetActive(model->IsLeader());
    UIManager::SetButtonInteractable(btnSend, canSend);
}

void AllianceTaskUI::OneKeyGet() {
    const auto model = Model<AllianceModel>();
    AllianceModel::Tasks tasks = AllianceModel::GetLeagueTask();
    std::erase_if(tasks, [&](const auto& task) { return !model->CanClaim(*task); });
    AllianceModel::ClaimTasks(tasks);
}

void AllianceTaskUI::OneKeySendGift() {
    const auto model = Model<AllianceModel>();
    for (size_t stage = 0; stage < li_box.size(); ++stage)
        if (model->CheckCanSendState(static_cast<int>(stage))) return AllianceModel::SendTaskGift();
}

void AllianceTaskUI::OnClickItem(int stage) {
    const auto& gifts = ServerConfigManager::Instance()->GetLeagueTaskGift();
    ShowItemInfoTips::Show(
        ShowItemTipsEntity::At(*li_box.at(stage)->Rect(), AllianceModel::GetGiftContents(gifts.at(stage))));
}
