#pragma once
#include "city/buildings/JobModel.h"
#include "gds/BuildingType.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;
namespace engine {
class Button;
class Image;
class Text;
}  // namespace engine

// What a building is for, and what each of its levels gives. From here it is moved or torn down, or its work is
// stopped.
class BuildingInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // [block]
    void CannelBuild();
    void MoveBuilding();

private:
    BOUND(BuildingInfoUI)
    void FollowBuilding();
    void InitJobData();
    void ShowLevels();
    void DismantleBuilding();
    void CloseCancle();  // back to the ring of the building

    Handle<Image> icon;
    Handle<Text> buildName, buildDesc, btnName;
    std::vector<Handle<Text>> titles;  // of the columns with effects
    Handle<LoopScrollRect> scrollView;
    Handle<Button> cancelUpgradeGo;
    Handle<SceneObject> moveGo;

    int blockId = 0;
    Ref<Ovren::GDS::BuildingType> buildType;
    JobType::Id jobType = JobType::Idle;  // what is going on there
};
