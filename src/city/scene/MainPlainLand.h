#pragma once
#include "core/OvrenEntityRep.h"
#include "gds/BuildingLevel.h"

class BaseBuilding;
class ShowBuildLevel;
enum class BuildStatusType : int32_t;

// Returns whether the player may tap this block. While the tutorial runs, a block asks this before it handles a tap.
using ClickBlockHandle = Delegate<bool(int blockId)>;

// A block of the plain: the place of a building, with what can be touched there.
class MainPlainLand : public OvrenEntityRep {
public:
    int blockId = 0;
    bool isLock = false;  // true: the block's area has not been opened yet
    Handle<BaseBuilding> baseBuilding;
    Handle<SceneObject> BuildingNode;  // the parent of the building's model

    // ---- From the tap to the menu (MainPlainLandMenus.cpp)

    bool OnTouch(const ZNGestureEvent& gesture) override;
    void HandleTap();  // handles a tap on the block, unless the camera is moving or a screen element covers the block
    void OnClickBlock();
    // If the block's job can be finished for free, taps the bubble that offers this. Otherwise collects what is ready.
    // Returns false if it has done neither.
    bool GetBuildResForBuildStatus();
    bool FinishFreeJob();    // finishes the block's building work or research if that is free; otherwise returns false
    void ClickBlockBuild();  // moves the camera to the block and then calls TapBuilding, unless the building is locked
    // Finishes the block's job if that is free. Otherwise collects what is ready and opens the block's menu, or closes
    // the menu if it is open.
    void TapBuilding();
    void ShowFanPopButton();
    void HideFanPopup();
    // Sets an action that runs once, after the next tap on this block.
    void SetBlockEvent(std::function<void()> action) { ClickBlockEvent = std::move(action); }
    void CheckBlockEvent();
    bool IsGetNewTroops(BuildStatusType status) const;
    static bool IsGetResource(int blockId, int buildType);

    // ---- The view

    void GuideClickBlock(Vector3 position, std::function<void()> arrived, float speed);
    Vector3 GetObjectPosition() const;  // the centre of the building
    Vector3 GetWorldPosition() const { return GetObjectPosition(); }
    void FoucsBuilding(bool isOn);  // switches to the block's own camera, or back

    // ---- The building

    Handle<BaseBuilding> GetBaseBuilding() const { return baseBuilding; }
    bool IsLockedState() const;
    Handle<SceneObject> Place(const std::string& name, std::string_view folder);
    void Clear();
    bool IsEmpty() const { return BuildingNode->Children().empty(); }

    void ShowLevelNum(bool isShown);
    void SetUpgradeModelStatus(bool isShown);
    void CheckBuildingUpgradeStatus();
    bool IsCanUpgradeNow() const;

    // ShowCanMoveGo marks the block as a possible new place of the building that the player moves,
    // ShowCanNotMySelfMoveGo as its present place. HideCanMoveGo removes the mark.
    void ShowCanMoveGo();
    void ShowCanNotMySelfMoveGo();
    void HideCanMoveGo();

private:
    BOUND(MainPlainLand)
    float FocusDistance() const;  // distance from which the camera shows the whole building
    bool HelpsShip() const;
    void ShowSwapMark(Handle<SceneObject>& mark, const char* color);

    Handle<SceneObject> CineCamera;
    float closestView = 26;  // metres; the camera comes no nearer to a selected building
    Handle<ShowBuildLevel> showBuildLevel;
    Handle<SceneObject> upgradeModelGo;  // the sign that the building can be upgraded now
    Handle<SceneObject> canMoveGo, canNotMoveGo;
    std::function<void()> ClickBlockEvent;
    double lastClickTime = 0;
};
