#pragma once
#include "city/tech/TechModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A list cell that shows an active skill, with its state: ready, in effect or cooling down.
class ActiveStrategyCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TechModel::Talent

    const TechModel::Talent& GetTech() const { return tech; }
    const TechModel::Skill& GetSkill() const { return activeSkill; }
    TechModel::SkillState GetUseState() const;
    bool IsLearned() const;  // whether the skill is learned in the talent plan that is shown

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(ActiveStrategyCell)
    void ShowState();
    void ShowCd();
    void Refresh(const Value& usedTalent);
    void PlayEffectForUseing();

    Handle<Image> Icon, BackImage;
    Handle<Text> NameText, CdText, PersistingText;
    Handle<SceneObject> LockedObj, effectGo;
    TechModel::Talent tech;
    TechModel::Skill activeSkill;
};
