#pragma once
#include "world/menus/CityMenuData.h"

class MenuButton;
class MenuCenter;
class Tween;

// The visible part of the map's menu: a ring of buttons around a panel, kept over its node, tile or march.
class CityMenu : public Component {
public:
    static constexpr const char* kTemplate = "MapCityMenu";

    void InitBtn(const CityMenuData& data);
    void Show();
    void Hide(bool instant);
    bool IsShow() const { return Owner().IsActive(); }
    bool IsClosed() const;  // returns true also while the menu is still fading out
    Ref<Msg::WorldNodeData> NodeData() const;
    Handle<MarchingQueue> GetQueueTarget() const;

    // Called when the menu has opened, and when it has closed; OnHideAction only once.
    Delegate<void()> OnShowAction, OnHideAction;

    void OnLateFrame() override;
    void OnDestroy() override;

private:
    BOUND(CityMenu)
    void Clear();
    void Deactivate();
    void SetButtonCenterTarget(const Ref<Msg::WorldNodeData>& node);
    void SetFollowMarching(bool isOn);  // tells the server whether the camera follows the menu's march
    void SetEmptyPointTarget(const Ref<Msg::WPoint>& tile);
    void NodeDataHudControl(bool isCovered);
    Vector2 SmoothMoveTo(const Msg::WorldNodeData& node);
    float PanelAbove(const Msg::WorldNodeData& node) const;
    void MakeRoomForFight(bool isFight);
    void PushIntoScreen(Vector2 point, size_t buttons);
    float HighestPanel(float middle) const;
    void Place();
    bool IsCovered() const;

    Handle<MenuButton> menuButton;
    Handle<MenuCenter> menuCenter;
    Vector3 offsetDefault{0, 36, 0};  // distance of the menu from its node's place, in pixels
    Handle<Tween> uiTween;
    Vector3 followPosition{0}, offset{0};
    bool BFollowMarching = false, isNodeThere_ = false, isAtFight_ = false;
};
