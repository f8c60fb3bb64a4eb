#pragma once
#include "ui/widgets/BaseItemData.h"

namespace engine {
class Image;
class Slider;
class Text;
}  // namespace engine

// A group of technologies on the laboratory's first page.
class TechGroupInfo : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // the group's number
    void Research();                                         // opens its tree, or says when it opens

private:
    BOUND(TechGroupInfo)
    Handle<Image> icon;
    Handle<Text> groupName, learned;
    Handle<Slider> learnedBar;
    Handle<SceneObject> lockGo, researchingGo;
    int type = 0;
};
