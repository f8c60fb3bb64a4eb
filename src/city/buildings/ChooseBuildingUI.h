#pragma once
#include "city/buildings/BuildingInfoModel.h"
#include "ui/windows/BaseUI.h"
#include "ui/windows/UIEntity.h"

class LoopScrollRect;

// The parameters of the menu of an empty block.
struct CreateBuildingUIEntity : UIEntity {
    explicit CreateBuildingUIEntity(int block, int wantedType = 0, Vector3 position = Vector3(0))
        : blockId(block), createPosition(position), creatBuildType(wantedType) {}
    int blockId = 0;
    Vector3 createPosition;
    int showFirstId = 0;
    int creatBuildType = 0;  // type of building to which a guide leads; it comes first in the menu; 0: none
};

// The menu of an empty block: the kinds of buildings that can stand there, now or later.
class ChooseBuildingUI : public BaseUI {
public:
    // `parameters`: [Ref<CreateBuildingUIEntity> with the empty block]
    void InitUIData(const Values& parameters) override;
    void OnExit() override;

    // Scrolls to the cell of a type of buildings and returns the cell. `key` is the type.
    Handle<BaseItemData> GetCellObject(const Value& key) override;
    void ScrollToCell(const Value& key) override;

private:
    BOUND(ChooseBuildingUI)
    void CreateBuild(Handle<BaseItemData> cell);
    void FollowPlot();
    Routine SelectScrollIndex(int type);
    Routine InitEffectForPos(Handle<SceneObject> target);
    int GetIndex(const Value& type) const;

    Handle<LoopScrollRect> scrollView;
    int blockId = 0;
    Vector3 createPosition{0};
    std::vector<CreateBuildingEntity> canBuildList;
};
