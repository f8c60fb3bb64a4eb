#pragma once
#include "ui/widgets/BaseItemData.h"

struct JobOperation;
namespace engine {
class Image;
class Text;
}  // namespace engine

// Work that keeps the builders or the laboratory busy. A tap leads to what makes it faster.
class BuildJobCell : public BaseItemData {
public:
    void ChangeData(int index, const Value& item) override;  // a JobOperation
    void ClickSpeedUp();

private:
    BOUND(BuildJobCell)
    void ShowBuilding();
    void ShowResearch();

    Handle<Image> icon;
    Handle<Text> jobBuildingName, jobTimeTxt;
    Ref<JobOperation> job;
};
