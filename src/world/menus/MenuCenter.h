#pragma once
#include "core/OvrenUtils.h"

class MarchingQueue;

// The panel in the middle of the map's menu: the name, place and state of its target.
class MenuCenter : public Component {
public:
    void SetTarget(const Ref<Msg::WorldNodeData>& node);
    void SetTarget(const Handle<MarchingQueue>& troop);
    void SetTargetEmpty(const Ref<Msg::WPoint>& point);
    void FollowMarchLine(const Msg::MarchRoad& road);
    void Clear();
    const Ref<Msg::WorldNodeData>& GetNodeData() const { return node_; }
    const Handle<MarchingQueue>& GetTarget() const { return troop_; }
    void OnCollection();

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    BOUND(MenuCenter)
    void HideAreas();
    void ShowKind();
    void SetQueueTarget();
    void ShowTroop();
    void ShowPlace(const Msg::WPoint& point);
    void handl();  // updates the star that shows whether the target is a favourite
    void RssResourceCD();
    void SetKingCD();
    void ShowRemaining();

    Handle<SceneObject> cdTarget, levTarget, nameTarget, opTarget;
    Handle<Text> cdText, levText, nameText, posText, remainText;
    Handle<Image> collectImage, icoImage;
    Ref<Msg::WPoint> EmptyPoint;
    Ref<Msg::WorldNodeData> node_;
    Handle<MarchingQueue> troop_;
    GameDataType DataType = GameDataType::None;
};
