#pragma once
#include "city/tech/TechModel.h"
#include "ui/windows/UISounds.h"

// A widget that shows a technology with its group, level and description. Elements that the XML file lacks are left
// out.
class TechRecommendInfo : public UISounds {
public:
    // The action for a tap. `technology` is 0 if the player has tapped a group instead of a technology.
    using Action = Delegate<void(int group, int technology)>;

    void Init(int techid, Action action);
    void SetAction(Action action) { mAction = std::move(action); }
    void SetNotCurrentLevel(int level);
    void Research();
    void SpeddUp();  // finishes the research for free, asks allies to help, or offers items

    Handle<Image> Icon;
    Handle<Text> NameText;

private:
    BOUND(TechRecommendInfo)
    Handle<Text> TechGroupNameText, DescText, TechLevelText;
    TechModel::Tech tech;
    Action mAction;
};
