#pragma once
#include "city/tech/TechModel.h"
#include "city/tech/TreeCells.h"

// A cell that shows a column of the technology tree, with the technologies that a level of the laboratory unlocks.
class TechTreeLabLevelCellInfo : public TreeColumn {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TechModel::Column<Tech>
    // Returns whether the technology is neither the first nor the last of the column.
    bool IsInCenter(const TechModel::Tech& tech) const;

private:
    BOUND(TechTreeLabLevelCellInfo)
    Handle<Text> TechLevelText;
    std::vector<TechModel::Tech> libiaryTeches;
};

// A cell that shows a technology in its tree. A tap opens the technology.
class TechTreeLevelItemCell : public TreeNode {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, a TechModel::Tech
    const TechModel::Tech& GetLibiaryTech() const { return tech; }
    void Research();

    void OnEnable() override;
    void OnDisable() override;

private:
    BOUND(TechTreeLevelItemCell)
    void Refresh(const Value& technology);
    void Celebrate();
    void ShowState(TechState state);
    void LightLines(bool isOpen) const;
    void ShowWayBack() const;
    void ShowCd();

    Handle<Text> CdText;
    Handle<Text> needText;  // laboratory level that the technology's next level needs
    Handle<Slider> TimeSlider;
    std::vector<Handle<Graphic>> ShuLinePoints;
    Handle<SceneObject> lockGo, openGo, learnedGo, runningGo, completeGo;  // looks of the cell, one for each state

    TechModel::Tech tech;
    int level_ = 0;
    int times = 1;  // seconds that the running research takes
    float leftDistance = -1;
};
