#pragma once
#include "ui/widgets/BaseItemData.h"

// A cell that shows a hero who is in no preset yet. The cell's index is the hero's index in LanderModel. No list uses
// this cell at present.
class LanderHeroItem : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;
    void ClickBg();  // asks the screen for this hero's menu

private:
    BOUND(LanderHeroItem)
    Handle<SceneObject> ScalTransform;
    Handle<Image> heroIcon, Duty, qualityIcon;
    Handle<Text> name, level;
    std::vector<Handle<SceneObject>> startObjs;
    int heroId_ = 0;
};
