#pragma once

class MarchingQueue;
class PortalLineEntity;
namespace Msg {
struct MarchExterior;
struct MarchRoad;
struct WPoint;
}  // namespace Msg

// One march that the map knows of: its road, the line that shows it and the troop that walks it.
class MarchRoadData {
public:
    static Vector3 MiddleOf(const Msg::WPoint& tile, int nodeType);  // where a road meets a node

    const Ref<Msg::MarchRoad>& Road() const { return road; }
    bool SetMarchRoad(const Ref<Msg::MarchRoad>& newRoad);  // true: he has turned, or goes on to somewhere else
    void InitExterior(const Ref<Msg::MarchExterior>& exterior);
    void UpdateExterior(const Ref<Msg::MarchExterior>& exterior);

    Handle<PortalLineEntity> InitPortalLine();
    bool InitQueue();

    float GetClickDistance(Vector3 clickPoint) const;                  // squared; no number for a road without length
    bool GetClickPoint(Vector3 clickPoint, Vector3& linePoint) const;  // false unless it is between the ends

    bool IsWorldGet = false;  // the view that is being merged lists it
    Ref<Msg::MarchExterior> Exterior;
    Handle<PortalLineEntity> PortalLine;
    Handle<MarchingQueue> Queue;
    Vector3 StartPoint{0}, EndPoint{0};

private:
    void UpdatePoint();

    Ref<Msg::MarchRoad> road;
};
