#include "city/tech/StrategyUpdateUi.h"

#include "city/buildings/UpgradeResults.h"
#include "city/screen/EffectModel.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Button.h"
#include "engine/text/Text.h"
#include "gds/Effect.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(StrategyUpdateUi, Icon, BackImage, NameText, DescText, TechLevelText, li_result, FullLevelObj, NotFullLevelObj,
     CanResearchObj, UnlockText, startFinishBtn, AllBtn, CostText, CostAllText, Upgrade, UpgradeAll, ShowTips)
TEMPLATES(StrategyUpdateUi, "StrategyUpdatepassive_win", "StrategyUpdateActive_win")

void StrategyUpdateUi::Open(const PlannedTalent& talent) {
    const bool isActive = talent.talent->GetPlayerActiveSkill() > 0;
    UIManager::OpenPopupByName(isActive ? UIName::UI_StrategyUpdateActive_win : UIName::UI_StrategyUpdatepassive_win,
                               {talent});
}

void StrategyUpdateUi::ShowPicture(const Ovren::GDS::PlayerTech& talent, const Handle<Image>& icon,
                                   const Handle<Image>& background) {
    const auto sprite = [](const std::string& name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_SkillIcon);
    };
    icon->SetSprite(sprite(talent.GetIcon()));
    background->SetSprite(sprite(talent.GetPlayerActiveSkill() > 0 ? "ActiveSkills_BG" : "PassiveSkills_BG"));
}

void StrategyUpdateUi::InitUIData(const Values& parameters) {
    planned_ = parameters[0].As<PlannedTalent>();
    const auto& talent = *planned_.talent;
    const bool isOpen = planned_.IsOpen(), isComplete = planned_.IsComplete();
    ShowPicture(talent, Icon, BackImage);
    NameText->SetText(LocalizationMgr::GetTextForKey(talent.GetPlayerTechName()));
    DescText->SetText(LocalizationMgr::GetTextForKey(talent.GetPlayerTechDesc()));
    TechLevelText->SetText(fmt::format("{}/{}", planned_.GetLevel(), talent.GetMaxLevel()));
    ShowResults();

    FullLevelObj->SetActive(isComplete);
    NotFullLevelObj->SetActive(!isComplete && !isOpen);
    CanResearchObj->SetActive(!isComplete && isOpen);
    ShowNeeds();
    const int levels = GetAffordable();
    CostText->SetText("1");
    UIManager::SetButtonInteractable(startFinishBtn, levels > 0);
    if (!AllBtn) return;
    CostAllText->SetText(std::to_string(levels));
    UIManager::SetButtonInteractable(AllBtn, levels > 0);
}

void StrategyUpdateUi::ShowResults() {
    if (li_result.empty()) return;
    const auto& talent = *planned_.talent;
    const auto effect = EffectManager::Instance()->GetDataByID(talent.GetEffectId());
    const auto textOf = [&](int value) {
        return Model<EffectModel>()->GetEffectValueForType(talent.GetEffectId(), value);
    };
    const int level = planned_.GetLevel(), now = level > 0 ? talent.GetEffectValue().at(level - 1) : 0;
    UpgradeResultEntity result{.effectName = effect ? effect->GetName() : ""};
    if (level > 0) result.currentVal = textOf(now);
    if (!planned_.IsComplete()) result.upgradeVal = "+" + textOf(talent.GetEffectValue().at(level) - now);
    FillCells(li_result, std::vector{result});
}

void StrategyUpdateUi::ShowNeeds() {
    std::string needs;
    for (const int id : planned_.talent->GetPrePlayerTech())
        if (const auto needed = PlayerTechManager::Instance()->GetDataByID(id))
            needs += (needs.empty() ? "" : "\n") + LocalizationMgr::GetTextForKey(needed->GetPlayerTechName());
    UnlockText->SetText(needs);
}

// Each costs a point.
int StrategyUpdateUi::GetAffordable() const {
    return std::clamp(Model<TechModel>()->GetCurResidueTalent(planned_.page), 0,
                      planned_.talent->GetMaxLevel() - planned_.GetLevel());
}

void StrategyUpdateUi::Upgrade() { Raise(1); }
void StrategyUpdateUi::UpgradeAll() { Raise(std::max(1, GetAffordable())); }

void StrategyUpdateUi::Raise(int levels) {
    if (!planned_.IsOpen() || planned_.IsComplete()) return;
    if (GetAffordable() < levels) return UIManager::ShowNoticeByLangueKey("Tips.InsufficientSurplusPoints");
    Model<TechModel>()->StudyStrategy(planned_.page, planned_.talent->GetID(), planned_.GetLevel() + levels);
    InitUIData({planned_});
    if (planned_.IsComplete()) CloseImmediate(false);
}

void StrategyUpdateUi::ShowTips() {
    UIManager::OpenPopupByName(UIName::UI_TechDetail_win, {planned_.talent, planned_.GetLevel()});
}
