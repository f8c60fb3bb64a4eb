#pragma once
#include "ui/windows/BaseUI.h"
#include "world/features/minimap/MiniMapMarks.h"
#include "world/features/minimap/MiniMapView.h"

// The mini map on the main screen. It is shown while the camera is far above the world map.
class MiniMap : public Component, public PointerHandler {
public:
    static inline Handle<MiniMap> Instance;

    bool isAllianceOn() const { return AllianceToggle->IsOn(); }
    bool isResourceOn() const { return ResourceToggle->IsOn(); }
    void OnAllianceToggleChange();
    void OnResourceToggleChange();

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    bool HandlesPress() const override { return true; }
    void OnPointerDown(const PointerEvent& event) override;

private:
    BOUND(MiniMap)
    void RefreshData(const Ref<Msg::S2CSmallMapGet>& answer);
    void RemoveMarks();
    void OnCenterChange(const Value& tile);

    Handle<MiniMapView> view;
    Handle<SceneObject> PlayerTags, SelfPlayerTag;
    Handle<Toggle> AllianceToggle, ResourceToggle;
    std::vector<Handle<MiniMapEntity>> entitys;
};

// The mini map as a window, with the castles' holders. It closes after a tap has moved the camera.
class MiniMapUI : public BaseUI {
public:
    void InitUIData(const Values& parameters) override;
    void OnClickAlliance() { FlipLayer(kAllianceBit); }
    void OnClickForces() { FlipLayer(kForcesBit); }
    void OnClickResource() { FlipLayer(kResourceBit); }
    void OnClickStar() { Leave(); }
    void OnFrame() override;

private:
    BOUND(MiniMapUI)
    enum LayerBit { kAllianceBit = 1, kForcesBit = 2, kResourceBit = 4 };

    void RefreshData(const Ref<Msg::S2CSmallMapGet>& answer);
    void FlipLayer(LayerBit bit);
    void ShowLayers();
    void Leave();

    Handle<MiniMapView> view;
    Handle<SceneObject> PlayerTags, SelfPlayerTag, AllianceBtn, AllianceLayer, ForcesBtn, ForcesLayer, ResourceBtn,
        ResourceLayer;
    bool hasTouchBegun = false;
    bool _isWaitForClose = false;
};
