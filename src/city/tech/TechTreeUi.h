#pragma once
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with the technologies of one group. The laboratory's level that they need grows from left to right.
class TechTreeUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [group, id of a technology to open or nothing]
    void OnResume() override;

    Handle<BaseItemData> GetCellObject(const Value& technology) override;
    void ScrollToCell(const Value& technology) override;

private:
    BOUND(TechTreeUi)
    void ChooseGroup() const;

    Handle<Text> titleText, levelText;
    Handle<LoopScrollRect> LoopScroll;
    int group_ = 0;
};
