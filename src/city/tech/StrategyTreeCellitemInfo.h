#pragma once
#include "city/tech/TechModel.h"
#include "city/tech/TreeCells.h"

// The talents that stand below each other.
class StrategyTreeCellInfo : public TreeColumn {
public:
    void ChangeData(int index, const Value& item) override;  // TechModel::Column<Talent>

private:
    BOUND(StrategyTreeCellInfo)
};

// A talent in its tree, on the plan that is looked at. A tap opens it.
class StrategyTreeCellitemInfo : public TreeNode {
public:
    void ChangeData(int index, const Value& item) override;  // TechModel::Talent
    void Refresh(const Value& talent);                       // if that is its id
    void Research();

private:
    BOUND(StrategyTreeCellitemInfo)
    void ShowWaysBack() const;

    Handle<Image> BackImage;
    Handle<Graphic> ShuLine1;  // to the last of those before it; the other one goes to the first
    Handle<SceneObject> lockGo, learnedGo, completeGo;
    TechModel::Talent tech;
};
