#pragma once
#include "city/scene/FanButton.h"
#include "ui/windows/BaseUI.h"

class Tween;

// The ring of buttons around a building of the city. It follows the building on the screen, and grows when the camera
// comes near. There is one in the scene; it is filled anew for each building:
//
//     ring->RegisterFollowTarget(land, {0, 2, 0});
//     ring->Init({.blockId = 21, .buildingName = "Building.Reactor", .buttons = buttons});
//     ring->Show();
class FanPopup : public BaseUI {
public:
    // It is filled by Init, and never comes back by itself.
    void InitUIData(const Values&) override {}
    void OnResume() override {}

    struct InitInfo {
        int blockId = 0;
        std::string buildingName, buildingMiniIcon;  // the key of its name, and a picture or "na"
        std::vector<FanButton::Info> buttons;
    };
    void Init(const InitInfo& info);
    // It stands where the camera sees the target's place, `offset` away.
    void RegisterFollowTarget(Handle<SceneObject> target, Vector3 offset);

    static void ShowMiniIcon(Image& icon, const std::string& name);  // of a building, which may have none

    Handle<FanButton> FindButton(std::string_view label) const;  // by the key of its text
    void Show();
    void Hide(bool instant);  // or with its leave animation
    void DeactivateInCode();
    bool IsShow() const { return Owner().IsActive(); }
    bool IsShownAround(int blockId) const { return IsShow() && TargetBlockId == blockId; }
    void SetLocalPosition(Vector3 position) { Owner().SetPosition(position); }
    void SetRectAnchoredPosition(Vector2 position);
    void HidePopUPByBlockId(int blockId);  // what it offers no longer fits the block

    int TargetBlockId = 0;
    Delegate<void()> OnShowAction;  // at each showing, until it is filled anew
    Delegate<void()> OnHideAction;  // once

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(FanPopup)
    void ApplySettings();
    void Deactivate();  // it has left
    void ShowSigns(bool isShown);
    void Follow();
    float FollowScale() const;

    std::vector<Handle<FanButton>> fanBtns;
    Handle<Text> BuildingName;
    Handle<Image> BuildingMiniIcon;
    Handle<Tween> uiTween;
    int degree = 30;  // between two buttons
    float FollowMinScale = 0.5f, FollowMaxScale = 3, ScalarPerDistance = 0.5f;

    int fanCount = 0;
    bool isLeaving_ = false;
    Handle<SceneObject> _targetTransform;
    Vector3 _targetOffset{0};
};
