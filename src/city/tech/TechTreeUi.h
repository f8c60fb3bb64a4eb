#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/BaseUI.h"

class TreeView;
namespace engine {
class Text;
}

// The technologies of one group, from left to right as the laboratory grows.
class TechTreeUi : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [group, a technology to open or nothing]
    void OnResume() override;

    Handle<BaseItemData> GetCellObject(const Value& technology) override;
    void ScrollToCell(const Value& technology) override;

private:
    BOUND(TechTreeUi)
    void Refresh();

    Handle<Text> titleText, levelText;
    Handle<TreeView> tree;
    int group_ = 0;
};
