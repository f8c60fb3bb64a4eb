#pragma once
#include "core/OvrenEntityRep.h"
#include "gds/BuildingLevel.h"

class BaseBuilding;
namespace engine {
class TextMesh;
}

// A block of the plain: the place of a building, with what can be touched there.
class MainPlainLand : public OvrenEntityRep {
public:
    int blockId = 0;
    bool isLock = false;  // its area has not been opened yet
    Handle<BaseBuilding> baseBuilding;

    bool OnTouch(const ZNGestureEvent& gesture) override;
    void HandleTap();        // as if it had been tapped in the city
    void ClickBlockBuild();  // the camera comes, and what can be done is offered
    void TapBuilding();      // only the latter (MainPlainLandMenus.cpp)
    void ShowFanPopButton();
    enum class SwapMark { None, Target, Moving };  // while a building is being moved
    void ShowSwapMark(SwapMark mark);              // a building that moves is not seen meanwhile
    void SetBlockEvent(std::function<void()> action) { clickBlockEvent_ = std::move(action); }  // after the next tap

    Vector3 GetObjectPosition() const;  // the middle of what stands there
    void ShowLevelNum(bool isShown);
    void SetUpgradeModelStatus(bool isShown);
    void CheckBuildingUpgradeStatus() { SetUpgradeModelStatus(IsCanUpgradeNow()); }
    bool IsCanUpgradeNow() const;

    // Puts a template in place of what stands there.
    Handle<SceneObject> Place(const std::string& name, std::string_view folder);
    void Clear();
    Handle<SceneObject> Release();  // what stands there leaves the place, but not yet the scene
    bool IsEmpty() const { return BuildingNode->Children().empty(); }

    void OnStart() override;

private:
    BOUND(MainPlainLand)
    void OnClickBlock();
    bool CollectOrFinish();

    Handle<SceneObject> BuildingNode;
    Handle<TextMesh> levelLabel;
    Handle<SceneObject> upgradeModelGo;  // the sign that it can be upgraded now
    Handle<SceneObject> swapMark_;
    std::function<void()> clickBlockEvent_;
    double lastClickTime_ = 0;
};
