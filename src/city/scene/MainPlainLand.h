#pragma once
#include "core/OvrenEntityRep.h"
#include "gds/BuildingLevel.h"

class BaseBuilding;
class ShowBuildLevel;
enum class BuildStatusType : int32_t;

// Asked by a block before it takes a tap while the tutorial runs.
using ClickBlockHandle = Delegate<bool(int blockId)>;

// A block of the plain: the place of a building, with what can be touched there.
class MainPlainLand : public OvrenEntityRep {
public:
    int blockId = 0;
    bool isLock = false;  // its area has not been opened yet
    Handle<BaseBuilding> baseBuilding;
    Handle<SceneObject> BuildingNode;  // carries what stands here

    // ---- From the tap to the menu (MainPlainLandMenus.cpp)

    bool OnTouch(const ZNGestureEvent& gesture) override;
    void HandleTap();  // as if it had been tapped in the city
    void OnClickBlock();
    bool GetBuildResForBuildStatus();  // takes what waits here; false: there was nothing
    void ClickBlockBuild();            // the camera comes, and what can be done is offered
    void TapBuilding();                // only the latter
    void ShowFanPopButton();
    void HideFanPopup();
    void SetBlockEvent(std::function<void()> action) { ClickBlockEvent = std::move(action); }  // after the next tap
    void CheckBlockEvent();
    bool IsGetNewTroops(BuildStatusType status) const;
    static bool IsGetResource(int blockId, int buildType);

    // ---- The view

    void GuideClickBlock(Vector3 position, std::function<void()> arrived, float speed);
    Vector3 GetObjectPosition() const;  // the middle of what stands there
    Vector3 GetWorldPosition() const { return GetObjectPosition(); }
    void FoucsBuilding(bool isOn);  // its own camera takes the view over

    // ---- What stands there

    Handle<BaseBuilding> GetBaseBuilding() const { return baseBuilding; }
    bool IsLockedState() const;
    Handle<SceneObject> Place(const std::string& name, std::string_view folder);
    void Clear();
    bool IsEmpty() const { return BuildingNode->Children().empty(); }

    void ShowLevelNum(bool isShown);
    void SetUpgradeModelStatus(bool isShown);
    void CheckBuildingUpgradeStatus();
    bool IsCanUpgradeNow() const;

    // While a building is being moved: it may come here, it comes from here, and it is over.
    void ShowCanMoveGo();
    void ShowCanNotMySelfMoveGo();
    void HideCanMoveGo();

private:
    BOUND(MainPlainLand)
    bool FinishFreeJob();
    void ShowSwapMark(Handle<SceneObject>& mark, const char* color);

    Handle<SceneObject> CineCamera;
    Handle<ShowBuildLevel> showBuildLevel;
    Handle<SceneObject> upgradeModelGo;  // the sign that it can be upgraded now
    Handle<SceneObject> canMoveGo, canNotMoveGo;
    std::function<void()> ClickBlockEvent;
    double lastClickTime = 0;
};
