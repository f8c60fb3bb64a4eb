#pragma once
#include "city/scene/FanButton.h"
#include "ui/windows/BaseUI.h"

class Tween;

// The ring of buttons around a building of the city. It follows the building on the screen and grows when the camera
// comes closer. The scene has a single ring, which is filled again for each building:
//
//     ring->RegisterFollowTarget(land, {0, 2, 0});
//     ring->Init({.blockId = 21, .buildingName = "Building.Reactor", .buttons = buttons});
//     ring->Show();
class FanPopup : public BaseUI {
public:
    void OnResume() override {}  // the ring needs no refresh when the windows above it close

    struct InitInfo {
        int blockId = 0;
        std::string buildingName, buildingMiniIcon;  // language key of the name; name of the picture or "na"
        std::vector<FanButton::Info> buttons;
    };
    void Init(const InitInfo& info);
    // Makes the ring follow the target on the screen. `offset` is added to the target's position in the scene.
    void RegisterFollowTarget(Handle<SceneObject> target, Vector3 offset);

    // Shows the building's small icon, or hides the image if there is none.
    static void ShowMiniIcon(Image& icon, const std::string& name);

    Handle<FanButton> FindButton(std::string_view label) const;  // finds a button by the language key of its label
    void Show();
    void Hide(bool instant);  // hides the ring at once, or with the leave animation
    void DeactivateInCode();
    bool IsShow() const { return Owner().IsActive(); }
    bool IsShownAround(int blockId) const { return IsShow() && TargetBlockId == blockId; }
    void SetLocalPosition(Vector3 position) { Owner().SetPosition(position); }
    void SetRectAnchoredPosition(Vector2 position);
    // Hides the ring at once if it belongs to this block, for example because its buttons no longer fit.
    void HidePopUPByBlockId(int blockId);

    int TargetBlockId = 0;
    Delegate<void()> OnShowAction;  // called each time the ring is shown, until the next Init
    Delegate<void()> OnHideAction;  // called when the ring is hidden or filled again, and then cleared

    void OnCreate() override;
    void OnLateFrame() override;

private:
    BOUND(FanPopup)
    void ApplySettings();
    void Deactivate();  // switches the ring off after the leave animation
    void ShowSigns(bool isShown);
    void Follow();
    float FollowScale() const;

    std::vector<Handle<FanButton>> fanBtns;
    Handle<Text> BuildingName;
    Handle<Image> BuildingMiniIcon;
    Handle<Tween> uiTween;
    int degree = 30;  // degrees between two buttons
    float FollowMinScale = 0.5f, FollowMaxScale = 3, ScalarPerDistance = 0.5f;

    int fanCount = 0;
    bool isLeaving_ = false;
    Handle<SceneObject> _targetTransform;
    Vector3 _targetOffset{0};
};
