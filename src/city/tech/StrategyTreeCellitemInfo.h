#pragma once
#include "city/tech/TechModel.h"
#include "city/tech/TreeCells.h"

// A cell that shows a column of the talent tree.
class StrategyTreeCellInfo : public TreeColumn {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TechModel::Column<Talent>

private:
    BOUND(StrategyTreeCellInfo)
};

// A cell that shows a talent in its tree, as it is on the plan that the player looks at. A tap opens the talent.
class StrategyTreeCellitemInfo : public TreeNode {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TechModel::Talent
    void Refresh(const Value& talent);                       // refreshes the cell if `talent` is the id of its talent
    void Research();

private:
    BOUND(StrategyTreeCellitemInfo)
    void ShowWaysBack() const;

    Handle<Image> BackImage;
    Handle<Graphic> ShuLine1;  // line to the last of the talents that this one needs; ShuLine leads to the first
    Handle<SceneObject> lockGo, learnedGo, completeGo;
    TechModel::Talent tech;
};
