#include "city/tech/ActiveStrategyUi.h"

#include "city/tech/ActiveStrategyCell.h"
#include "city/tech/SkillShow.h"
#include "city/tech/StrategyPlans.h"
#include "city/troops/TroopModel.h"
#include "core/OvrenEventManager.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ActiveStrategyUi, plans, LoopScroll, skillName, DescText, UseButton, CheckButton, ActiveStrategy)
TEMPLATES(ActiveStrategyUi, "ActiveStrategy")

using SkillState = TechModel::SkillState;

void ActiveStrategyUi::InitUIData(const Values&) {
    LoopScroll->RegisterHandler({this, &ActiveStrategyUi::OnClickItem});
    plans->Init(Model<TechModel>()->GetCurrentPageId(), {this, &ActiveStrategyUi::Refresh});
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, false);
    Refresh();
}

void ActiveStrategyUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void ActiveStrategyUi::OnDestroy() {
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, true);
    BaseUI::OnDestroy();
}

void ActiveStrategyUi::Refresh() {
    std::vector<PlannedTalent> skills;
    for (const auto& talent : TechModel::GetActiveSkill()) skills.push_back({talent, plans->GetPage()});
    const int selected = itemData ? itemData->GetMyIndex() : 0;
    LoopScroll->SetCurrentSelectIndex(selected);
    FillCells(LoopScroll, skills);
    plans->SetPageState();
}

void ActiveStrategyUi::OnClickItem(Handle<BaseItemData> cell) {
    if (itemData && itemData != cell) itemData->CancleSelectItem();
    itemData = Cast<ActiveStrategyCell>(cell);
    const PlannedTalent& planned = itemData->GetTech();
    activeSkill = PlayerActiveSkillManager::Instance()->GetDataByID(planned.talent->GetPlayerActiveSkill());
    skillName->SetText(LocalizationMgr::GetTextForKey(activeSkill->GetPlayerActiveSkillName()));
    DescText->SetText(LocalizationMgr::GetTextForKey(activeSkill->GetPlayerActiveSkillDesc()));
    const bool isLearned = planned.GetLevel() > 0;
    UseButton->SetActive(isLearned);
    CheckButton->SetActive(!isLearned);
    UIManager::SetButtonInteractable(UseButton, itemData->GetTime().state == SkillState::Ready);
}

// ---- Calling for it

void ActiveStrategyUi::ActiveStrategy() {
    const PlannedTalent planned = itemData->GetTech();
    if (planned.GetLevel() < 1) {  // where he can learn it
        CloseImmediate(true);
        UIManager::OpenMenuUI(UIName::UI_Strategy, {planned.page, planned.talent});
        return;
    }
    switch (itemData->GetTime().state) {
        case SkillState::CoolingDown: return UIManager::ShowNoticeByLangueKey("Tips.SkillColdDown");
        case SkillState::InEffect: return UIManager::ShowNoticeByLangueKey("Tips.SkillTakeEffect");
        case SkillState::Ready: break;
    }
    if (planned.page != Model<TechModel>()->GetCurrentPageId()) return OfferPlan();
    if (CanUseActiveSkill()) UseSkill();
}

void ActiveStrategyUi::OfferPlan() {
    UIManager::OpenConfirmPopupUI({LocalizationMgr::GetTextForKey("Tips.StrategicPlanNotActive"), 0},
                                  {this, &ActiveStrategyUi::ActiveStrategyNow});
}

void ActiveStrategyUi::ActiveStrategyNow() {
    TechModel::UseTalentPage(plans->GetPage(), {this, [this] {
                                                    UIManager::ShowNoticeByLangueKey("Tips.StrategicActive",
                                                                                     {plans->GetPage()});
                                                    Refresh();
                                                }});
}

bool ActiveStrategyUi::CanUseActiveSkill() const {
    const bool heals = SkillShow::EffectOf(*activeSkill) == SkillShow::Emergency;
    if (!heals || Model<TroopModel>()->IsHaveWoundedTroop()) return true;
    UIManager::ShowNoticeByLangueKey("ActiveSkillsPrompt2");
    return false;
}

void ActiveStrategyUi::UseSkill() {
    const int wounded = TroopModel::CountOf(Model<TroopModel>()->GetWoundedSoiders());
    TechModel::UseActiveSkill(activeSkill->GetID(), {this, [this, wounded](const TechModel::UseResult& result) {
                                                         const auto skill = activeSkill;
                                                         CloseImmediate(false);
                                                         SkillShow::Play(*skill, *result, wounded);
                                                     }});
}
