#pragma once
#include "city/buildings/JobModel.h"
#include "gds/BuildingType.h"
#include "ui/windows/BaseUI.h"

class LoopScrollRect;

// The window with a building's description and the values of its levels. Here the player can move the building, tear it
// down or cancel its job.
class BuildingInfoUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;  // `parameters`: [id of the building's block]
    void CannelBuild();
    void MoveBuilding();

private:
    BOUND(BuildingInfoUI)
    void FollowBuilding();
    void InitJobData();
    void ShowLevels();
    void DismantleBuilding();
    void CloseCancle();  // closes the window and opens the building's ring of buttons again

    Handle<Image> icon;
    Handle<Text> buildName, buildDesc, btnName;
    std::vector<Handle<Text>> titles;  // headings of the columns with effects
    Handle<LoopScrollRect> scrollView;
    Handle<Button> cancelUpgradeGo;
    Handle<SceneObject> moveGo;

    int blockId = 0;
    Ref<Ovren::GDS::BuildingType> buildType;
    JobType::Id jobType = JobType::Idle;  // kind of the building's running job
};
