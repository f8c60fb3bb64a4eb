#pragma once
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// A level in the list of all levels of a technology or talent.
struct TechLevel {
    int level = 0;
    std::string effectName, value;
    bool isCurrent = false;
};

// The cell that shows a TechLevel.
class TechDetailCellInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // shows `item`, TechLevel

private:
    BOUND(TechDetailCellInfo)
    Handle<Text> TechLevelText, DescText, EffecText;
    Handle<SceneObject> LockedObj;  // mark on the current level
};

// The window that lists what each level of a technology or talent brings.
class TechDetailUi : public BaseUI {
public:
    // `parameters`: [TechModel::Tech, AllianceModel::Tech or TechModel::Talent]
    void InitUIData(const Values& parameters) override;

private:
    BOUND(TechDetailUi)
    void Show(const std::string& name, const std::string& description, const Ref<Sprite>& icon);
    void ShowLevels(int effect, const std::vector<int32_t>& values, int current);
    void ShowLevels(int effect, int count, int current, const std::function<std::string(int level)>& valueAt);

    Handle<Image> Icon;
    Handle<Text> NameText, DescText;
    Handle<LoopScrollRect> LoopScroll;
};
