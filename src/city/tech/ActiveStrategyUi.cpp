/*
 * Lists the active skills of one plan and uses the selected one. A plan tab leads to RefreshPage,
 * which fills the list and selects a skill through OnClickItem; the later steps work from the
 * talent_ and activeSkill kept there. ActiveStrategy decides what a tap on the button means,
 * UseSkill sends the request, and the answer starts PlayBeforeUseing and ShowEffect.
 */
#include "city/tech/ActiveStrategyUi.h"

#include "city/screen/City.h"
#include "city/tech/ActiveStrategyCell.h"
#include "city/tech/SkillShow.h"
#include "city/tech/StrategyUpdateUi.h"
#include "core/OvrenEventManager.h"
#include "events/tutorial/OvrenTaskManager.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"

BIND(ActiveStrategyUi, LoopScroll, skillName, DescText, UseButton, CheckButton, ActiveStrategy)

using SkillState = TechModel::SkillState;

void ActiveStrategyUi::InitUIData(const Values&) {
    Model<TechModel>()->InitStrategyTree();
    LoopScroll->RegisterHandler({this, &ActiveStrategyUi::OnClickItem});
    // A current page below 1 counts as plan 1, because pages are numbered from 1.
    planId = std::max(1, Model<TechModel>()->GetCurrentPageId());
    Refresg();
    // Paired with the message in OnDestroy, which sends true.
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, false);
}

void ActiveStrategyUi::OnResume() {
    BaseUI::OnResume();
    Refresg();
}

void ActiveStrategyUi::OnExit() {
    BaseUI::OnExit();
    if (const auto city = OvrenTaskManager::GetCity()) city->BottomTween(true);
}

void ActiveStrategyUi::OnDestroy() {
    BaseUI::OnDestroy();
    OvrenEventManager::SendMessage(EventName::WorldMapUI_Bottom, true);
}

void ActiveStrategyUi::Refresg() {
    SelectPlan(planId);
    SetPageState();
}

void ActiveStrategyUi::RefreshPage(int page) {
    planId = page;
    // GetActiveSkill takes no page, so the model must be switched to this plan before the list is
    // read.
    Model<TechModel>()->TalentPage(page);
    FillCells(LoopScroll, Model<TechModel>()->GetActiveSkill());
    // Refreshes the details, because the selected skill may have another state on this plan.
    if (const auto chosen = LoopScroll->ScrollToShowIndex(LoopScroll->CurSelectIndex))
        OnClickItem(chosen->GetComponent<BaseItemData>());
}

// Selects a skill. One skill is always selected.
void ActiveStrategyUi::OnClickItem(Handle<BaseItemData> cell) {
    // A tap on the cell that is already selected skips the deselection but still reloads the
    // details, which RefreshPage relies on.
    if (itemData && itemData != cell) itemData->CancleSelectItem();
    itemData = Cast<ActiveStrategyCell>(cell);
    itemData->SelectItem();
    talent_ = itemData->GetTech();
    activeSkill = itemData->GetSkill();
    skillName->SetText(Word(activeSkill->GetPlayerActiveSkillName()));
    DescText->SetText(StrategyUpdateUi::TextOf(*talent_, activeSkill->GetPlayerActiveSkillDesc()));
    UseButton->SetActive(itemData->IsLearned());
    CheckButton->SetActive(!itemData->IsLearned());
    UIManager::SetButtonInteractable(UseButton, itemData->GetUseState() == SkillState::Ready);
}

// ---- Using a skill

void ActiveStrategyUi::ActiveStrategy() {
    const auto model = Model<TechModel>();
    // Ignores taps until the server has answered the request for the previous skill.
    if (!talent_ || model->IsUsingSkill()) return;
    // A skill that cools down or is in effect ends here with a notice, even on a plan that isn't
    // in use. A ready one goes on to the checks of its level, the plan and the model's own
    // conditions, in this order.
    switch (model->GetActiveSkillCd(talent_).state) {
        case SkillState::CoolingDown: return UIManager::ShowNoticeByLangueKey("Tips.SkillColdDown");
        case SkillState::InEffect: return UIManager::ShowNoticeByLangueKey("Tips.SkillTakeEffect");
        case SkillState::Ready: break;
    }
    if (model->GetStrategyLevleById(talent_->GetID()) < 1) {  // the skill isn't learned: opens its talent
        // Copied before the window closes, since planId and talent_ are its members.
        // StrategyTreeUi::InitUIData reads the page at index 0 and the talent at index 1.
        const Values wanted{planId, talent_};
        CloseOnlyInCode();
        UIManager::OpenMenuUI(UIName::UI_Strategy, wanted);
    } else if (planId != model->GetCurrentPageId()) {
        // Confirming activates the plan but doesn't use the skill; that takes another tap.
        UIManager::OpenConfirmPopupUI({Word("Tips.StrategicPlanNotActive"), 0},
                                      {this, &ActiveStrategyUi::ActiveStrategyNow});
    } else if (model->CanUseActiveSkill(activeSkill, {this, &ActiveStrategyUi::PlayBeforeUseing})) {
        UseSkill();
    }
}

void ActiveStrategyUi::ActiveStrategyNow() {
    // The notice names the plan that was confirmed, while the refresh takes the plan on show when
    // the answer arrives: confirm plan 2, move to plan 3, and the notice says 2 while the list
    // reloads 3.
    const auto activated = [self = Handle(this), activatedPlan = planId] {
        UIManager::ShowNoticeByLangueKey("Tips.StrategicActive", {activatedPlan});
        if (!self) return;
        self->RefreshPage(self->planId);
        self->SetPageState();
    };
    Model<TechModel>()->UseTalentPage(planId, activated);
}

void ActiveStrategyUi::UseSkill() {
    const auto used = [self = Handle(this), talent = talent_, skill = activeSkill](const TechModel::UseResult& result) {
        // The notice also tells players about the skill who have closed the window before the response.
        UIManager::ShowNoticeByLangueKey("Tips.SuccessfulSkillsUse", {Word(skill->GetPlayerActiveSkillName())});
        if (!self) return;
        // Selects the used skill again, because the player may have selected another one before the answer arrived.
        self->talent_ = talent;
        self->activeSkill = skill;
        self->_result = result;
        self->PlayBeforeUseing();
        // Must stay below the 1 s that PlayBeforeUseing waits before closing: the effect starts
        // 0.3 s ahead of that, while the window still holds the skill and the result.
        self->CallAfter(0.7, &ActiveStrategyUi::ShowEffect);
    };
    Model<TechModel>()->UseActiveSkill(activeSkill->GetID(), used);
}

// Starts the window's last second. No method of this class resets hold_, so it lasts until the
// window object is gone.
void ActiveStrategyUi::PlayBeforeUseing() {
    hold_.emplace();
    OvrenEventManager::SendMessage(EventName::Refresh_StrategyItem, talent_->GetID());
    UIManager::SetButtonInteractable(UseButton, false);
    CallAfter(1, &ActiveStrategyUi::WaitPlayEffect);
}

void ActiveStrategyUi::ShowEffect() { SkillShow::Instance()->UseActiveSkillSuccess(activeSkill, _result); }

void ActiveStrategyUi::WaitPlayEffect() { CloseImmediate(false); }
