#pragma once

class MarchingQueue;
class PortalLineEntity;
namespace Msg {
struct MarchExterior;
struct MarchRoad;
struct WPoint;
}  // namespace Msg

// A march on the map: its road, its line and its troop.
class MarchRoadData {
public:
    static Vector3 MiddleOf(const Msg::WPoint& tile, int nodeType);  // where a road meets a node

    const Ref<Msg::MarchRoad>& Road() const { return road; }
    // Returns true if the march has turned back or has a new target.
    bool SetMarchRoad(const Ref<Msg::MarchRoad>& newRoad);
    void InitExterior(const Ref<Msg::MarchExterior>& exterior);
    void UpdateExterior(const Ref<Msg::MarchExterior>& exterior);

    Handle<PortalLineEntity> InitPortalLine();
    bool InitQueue();

    float GetClickDistance(Vector3 clickPoint) const;  // squared; NaN for a road of length 0
    // Returns false unless the point lies between the road's ends.
    bool GetClickPoint(Vector3 clickPoint, Vector3& linePoint) const;

    bool IsWorldGet = false;  // the view that is being merged contains this march
    Ref<Msg::MarchExterior> Exterior;
    Handle<PortalLineEntity> PortalLine;
    Handle<MarchingQueue> Queue;
    Vector3 StartPoint{0}, EndPoint{0};

private:
    void UpdatePoint();

    Ref<Msg::MarchRoad> road;
};
