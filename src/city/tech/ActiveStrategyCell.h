#pragma once
#include "city/tech/TechModel.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A skill that the player can call for, and how it stands.
class ActiveStrategyCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // TechModel::Talent

    const TechModel::Talent& GetTech() const { return tech; }
    const TechModel::Skill& GetSkill() const { return activeSkill; }
    TechModel::SkillState GetUseState() const;
    bool IsLearned() const;  // on the plan that is looked at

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
