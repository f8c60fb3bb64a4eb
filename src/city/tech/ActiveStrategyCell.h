#pragma once
#include "city/tech/StrategyTreeCellitemInfo.h"
#include "ui/widgets/BaseItemDataCanSelect.h"

// A skill that the player can call for, and how it stands.
class ActiveStrategyCell : public BaseItemDataCanSelect {
public:
    void ChangeData(int index, const Value& item) override;  // PlannedTalent
    void OnClick() override;                                 // one is always selected

    const PlannedTalent& GetTech() const { return planned_; }
    TechModel::SkillTime GetTime() const;

private:
    BOUND(ActiveStrategyCell)
    void ShowCd();

    Handle<Image> Icon, BackImage;
    Handle<Text> NameText, CdText, PersistingText;
    Handle<SceneObject> LockedObj, effectGo;
    PlannedTalent planned_;
};
