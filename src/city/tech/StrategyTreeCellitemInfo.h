#pragma once
#include "city/tech/TechModel.h"
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

// A talent on one of the player's plans.
struct PlannedTalent {
    TechModel::Talent talent;
    int page = 1;

    int GetLevel() const;
    bool IsOpen() const;  // it can be raised as far as other talents go
    bool IsComplete() const { return GetLevel() >= talent->GetMaxLevel(); }
};

// Shows it in its tree. A tap opens it.
class StrategyTreeCellitemInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // PlannedTalent
    void Research();

private:
    BOUND(StrategyTreeCellitemInfo)
    Handle<Image> Icon, BackImage;
    Handle<Text> NameText, TechLevelText;
    Handle<SceneObject> LockedObj, learnedGo, completeGo;
    PlannedTalent planned_;
};
