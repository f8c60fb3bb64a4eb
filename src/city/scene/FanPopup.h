#pragma once
#include "city/scene/FanButton.h"

class Tween;

// The ring of buttons around a building of the city. It follows the building on the screen, and grows when the camera
// comes near. There is one in the scene; it is filled anew for each building:
//
//     ring->RegisterFollowTarget(land, {0, 2, 0});
//     ring->Init({.blockId = 21, .buildingName = "Building.Reactor", .buttons = buttons});
//     ring->Show();
class FanPopup : public Component {
public:
    // Makes it when there is none yet.
    static Handle<FanPopup> Instance();
    static Handle<FanPopup> ShownAround(int blockId);  // nothing when it is not

    struct InitInfo {
        int blockId = 0;
        std::string buildingName, buildingMiniIcon;  // the key of its name, and a picture or "na"
        std::vector<FanButton::Info> buttons;
    };
    void Init(const InitInfo& info);
    // It stands where the camera sees the target's place, `offset` away.
    void RegisterFollowTarget(Handle<SceneObject> target, Vector3 offset);

    void Show();
    void Hide();              // with its leave animation
    void DeactivateInCode();  // at once
    bool IsShow() const { return Owner().IsActive(); }
    int TargetBlockId() const { return targetBlockId_; }
    void HidePopUPByBlockId(int blockId);  // what it offers no longer fits the block

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(FanPopup)
    void ApplySettings();
    void Deactivate();  // it has left
    void ShowSigns(bool isShown);
    float FollowScale() const;

    static inline Handle<FanPopup> instance_;

    std::vector<Handle<FanButton>> fanBtns;
    Handle<Text> BuildingName;
    Handle<Image> BuildingMiniIcon;
    Handle<Tween> uiTween;
    int degree = 30;  // between two buttons
    float FollowMinScale = 0.5f, FollowMaxScale = 3, ScalarPerDistance = 0.5f;

    int fanCount = 0;
    int targetBlockId_ = 0;
    bool isLeaving_ = false;
    Handle<SceneObject> _targetTransform;
    Vector3 _targetOffset{0};
};
