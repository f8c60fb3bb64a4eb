#pragma once
#include "world/map/huds/HudPlacement.h"

class WorldEntityIcon;

// The functions by which a map entity updates its HUD.
class IHUDData {
public:
    virtual ~IHUDData() = default;
    virtual void InitData(const Ref<Msg::WorldNodeData>& node) = 0;
    virtual void UpdateData(const Ref<Msg::WorldNodeData>& node) = 0;
    virtual void UpdateColor(Color color) = 0;
    // Returns whether the icon's colour comes from the table MapModelConfig, not from the relation to the owner.
    virtual bool UseConfigColor() const = 0;
};

// The label over a node of the map: its name or level, and from afar its icon. HUDs are reused for other nodes.
class BaseHUD : public Component, public IHUDData {
public:
    static constexpr CanvasRole kCanvasRole = CanvasRole::Layout;

    void InitData(const Ref<Msg::WorldNodeData>&) override {}
    void UpdateData(const Ref<Msg::WorldNodeData>&) override { EnableHUD(true); }
    void UpdateColor(Color color) override;
    bool UseConfigColor() const override { return false; }
    // Updates the icon's button when the HUD is shown or gets new data: the icon can only be tapped at view level A4.
    // Overrides also start or stop timers, even when the HUD is hidden.
    virtual void EnableHUD(bool enable);
    virtual bool IsOwn() const { return false; }  // whether the name is shown even if it covers others

    void Show();            // shows the HUD without its icon
    void ShowEntityIcon();  // shows the HUD with its icon
    void Hide();            // hides the HUD until the next Show or ShowEntityIcon, even if the camera moves
    void SetInRectangle(bool isInRect);

    Handle<SceneObject> FollowTarget() const { return followTarget; }
    void SetFollowTarget(Handle<SceneObject> target, float ringRadius);
    void FocusToTarget();  // moves the camera to the node
    Handle<WorldEntityIcon> EntityIcon() const { return entityIcon; }

    void OnEnable() override { EnableHUD(true); }
    void OnDisable() override { EnableHUD(false); }
    void OnLateFrame() override { Place(); }

private:
    BOUND(BaseHUD)
    void Place();
    void PlaceNames();

    Handle<WorldEntityIcon> entityIcon;
    Handle<CanvasGroup> plate;  // the name; nothing if the label has none
    Handle<SceneObject> names;  // holds `plate` and what stands below it
    float minScalar = 0.75f;
    Handle<SceneObject> followTarget;
    float ringRadius_ = 0;     // radius of the ring around the node's model
    bool activeByLev = false;  // true from Hide() until the next Show(); SetInRectangle() then changes nothing
    HudPlacement placement_;
};
