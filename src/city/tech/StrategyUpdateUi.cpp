/*
 * Fills the windows of a passive or an active talent and raises the talent on the plan that
 * TechModel has selected. Open picks the window, and InitUIData takes the talent and reads its
 * level and the unspent points from TechModel. The buttons go through Raise, which checks the
 * points, stores the new level in TechModel and fills the window again. No request is sent from
 * here, because TechModel keeps the changes until the plan is saved. The derived InitUIData must
 * run the base version first, since it builds on the level and the parts that this one sets.
 */
#include "city/tech/StrategyUpdateUi.h"

#include "city/bag/BagModel.h"
#include "city/screen/EffectModel.h"
#include "city/tech/TreeCells.h"
#include "content/AssetManager.h"
#include "gds/Effect.h"
#include "gds/PlayerActiveSkill.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(StrategyUpdateUi, Icon, BackImage, NameText, DescText, TechLevelText, FullLevelObj, NotFullLevelObj,
     CanResearchObj, UnlockText, startFinishBtn, CostText, ShowTips)
BIND(StrategyUpdatepassiveUi, Level0Text, Level1Text, EffectNameText, Effect0Text, Effect1Text, CostAllText, Arrow,
     AllBtn, Upgrade, UpgradeAll)
BIND(StrategyUpdateActiveUi, Upgrade)

void StrategyUpdateUi::Open(const TechModel::Talent& talent) {
    const bool isActive = talent->GetPlayerActiveSkill() > 0;
    UIManager::OpenPopupByName(isActive ? UIName::UI_StrategyUpdateActive_win : UIName::UI_StrategyUpdatepassive_win,
                               {talent});
}

// Static, so that other views can draw a talent the same way. The background depends on the same
// test as the choice of window in Open: a skill id above 0 means an active talent.
void StrategyUpdateUi::ShowPicture(const Ovren::GDS::PlayerTech& talent, const Handle<Image>& icon,
                                   const Handle<Image>& background) {
    const auto sprite = [](const std::string& name) {
        return AssetManager::Instance()->LoadSpriteFromAtlas(name, AssetManager::Atlas_SkillIcon);
    };
    icon->SetSprite(sprite(talent.GetIcon()));
    background->SetSprite(sprite(talent.GetPlayerActiveSkill() > 0 ? "ActiveSkills_BG" : "PassiveSkills_BG"));
}

std::string StrategyUpdateUi::TextOf(const Ovren::GDS::PlayerTech& talent, const std::string& key) {
    // A talent without a skill finds no row here. Its text is then looked up without values for
    // the placeholders.
    const auto skill = PlayerActiveSkillManager::Instance()->GetDataByID(talent.GetPlayerActiveSkill());
    return Word(key, skill ? Values{BagModel::GetItemEffectValue(skill->GetEffect()), skill->GetLastTime()} : Values());
}

void StrategyUpdateUi::InitUIData(const Values& parameters) {
    const auto model = Model<TechModel>();
    tech = parameters[0].As<TechModel::Talent>();
    const int id = tech->GetID();
    indexLevel = model->GetStrategyLevleById(id);
    ShowPicture(*tech, Icon, BackImage);
    NameText->SetText(Word(tech->GetPlayerTechName()));
    if (DescText) DescText->SetText(TextOf(*tech, tech->GetPlayerTechDesc()));
    TechLevelText->SetText(TreeNode::LevelText(indexLevel, tech->GetMaxLevel()));
    CostText->SetText(std::to_string(needAllMoney));

    // GetIsCanUnlock returns the number of fulfilled ways minus 1, so 0 already means unlocked. At
    // most one of the three parts is shown. A locked talent for which GetIsNeedPreStrgory is false
    // shows none of them here.
    const bool isFull = indexLevel >= tech->GetMaxLevel(), isOpen = model->GetIsCanUnlock(id) >= 0;
    FullLevelObj->SetActive(isFull);
    NotFullLevelObj->SetActive(!isFull && !isOpen && TechModel::GetIsNeedPreStrgory(id));
    CanResearchObj->SetActive(!isFull && isOpen);
    UIManager::SetButtonInteractable(startFinishBtn, model->GetStrategyValue() >= needAllMoney);
    const auto& before = tech->GetPrePlayerTech();
    // The loop runs over the labels and not over the required talents, so labels without a talent
    // are cleared. With three labels and one required talent, the last two become empty.
    for (size_t i = 0; i < UnlockText.size(); ++i) {
        const auto needed = i < before.size() ? PlayerTechManager::Instance()->GetDataByID(before[i]) : nullptr;
        UnlockText[i]->SetText(needed ? Word(needed->GetPlayerTechName()) : "");
    }
}

bool StrategyUpdateUi::Raise(int levels) {
    // A talent at its highest level is refused without a notice. The check comes first, so that
    // the player isn't told about missing points when points aren't the reason.
    if (indexLevel >= tech->GetMaxLevel()) return false;
    if (levels < 1 || Model<TechModel>()->GetStrategyValue() < levels * needAllMoney) {
        UIManager::ShowNoticeByLangueKey("Tips.InsufficientSurplusPoints");
        return false;
    }
    // StudyStrategy takes the level to reach, not the number of levels to add: from level 2,
    // Raise(3) passes 5.
    Model<TechModel>()->StudyStrategy(tech->GetID(), indexLevel + levels);
    // The call is virtual, so it also refreshes the parts of the derived window. It reads the new
    // level and the remaining points back from the model.
    InitUIData({tech});
    return true;
}

void StrategyUpdateUi::ShowTips() { UIManager::OpenPopupByName(UIName::UI_TechDetail_win, {tech}); }

// ---- The two kinds

void StrategyUpdatepassiveUi::InitUIData(const Values& parameters) {
    StrategyUpdateUi::InitUIData(parameters);
    const bool isFull = FullLevelObj->IsActive();
    // Replaces the choice of the base class: here the part for raising the talent also appears for
    // a locked talent that doesn't show the part with its requirements.
    CanResearchObj->SetActive(!isFull && !NotFullLevelObj->IsActive());
    // Limited by the points and by the levels that are left: 7 points at level 3 of 5 give 2, and
    // 1 point gives 1. Points are counted as levels, and the result is also shown as the cost,
    // which holds only while needAllMoney is 1.
    show = std::clamp(Model<TechModel>()->GetStrategyValue(), 0, std::max(0, tech->GetMaxLevel() - indexLevel));
    CostAllText->SetText(std::to_string(show));
    UIManager::SetButtonInteractable(AllBtn, show > 0);

    const auto effect = EffectManager::Instance()->GetDataByID(tech->GetEffectId());
    const auto valueAt = [this](int level) {
        // Values are stored from level 1 on, so level 3 reads element 2. Callers must keep `level`
        // between 1 and the number of values, which is why level 0 and the level after the last
        // are left out below.
        return Model<EffectModel>()->GetEffectValueForType(tech->GetEffectId(), tech->GetEffectValue().at(level - 1));
    };
    EffectNameText->SetText(effect ? Word(effect->GetName()) : "");
    Level0Text->SetText(Word("UI.Level", {indexLevel}));
    Effect0Text->SetText(indexLevel > 0 ? valueAt(indexLevel) : "");
    Arrow->SetActive(!isFull);
    Level1Text->SetText(isFull ? "" : Word("UI.Level", {indexLevel + 1}));
    Effect1Text->SetText(isFull ? "" : "+" + valueAt(indexLevel + 1));
}

void StrategyUpdatepassiveUi::Upgrade() {
    // The window stays open for further levels. The event is sent only if a level was really
    // added.
    if (Raise(1)) OvrenEventManager::SendMessage(EventName::RefreshTalentPoint);
}

void StrategyUpdatepassiveUi::UpgradeAll() {
    // `show` is passed by value. Raise fills the window again and thereby recalculates the field,
    // but the number of levels being added stays the same.
    if (Raise(show)) CloseImmediate(false);
}

void StrategyUpdateActiveUi::Upgrade() {
    if (Raise(1)) CloseImmediate(false);
}
