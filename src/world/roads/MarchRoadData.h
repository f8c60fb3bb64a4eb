#pragma once

class MarchingQueue;
class PortalLineEntity;

// A march on the map: its road, its line and its troop.
class MarchRoadData {
public:
    // Returns the middle of the node on this tile, where roads begin and end.
    static Vector3 MiddleOf(const Msg::WPoint& tile, int nodeType);

    const Ref<Msg::MarchRoad>& Road() const { return road; }
    // Stores the road, and registers it under the map's blocks that it crosses.
    void SetMarchRoad(const Ref<Msg::MarchRoad>& newRoad);
    // Replaces the road by a newer one, and updates the line and the troop. Returns false if the march has turned back
    // or has a new target.
    bool UpdateMarchRoad(const Ref<Msg::MarchRoad>& newRoad);
    void InitExterior(const Ref<Msg::MarchExterior>& exterior);
    void UpdateExterior(const Ref<Msg::MarchExterior>& exterior);

    Handle<PortalLineEntity> InitPortalLine();
    bool InitQueue();

    // Returns the squared distance from the straight line through both ends of the road; NaN if the road's length is 0.
    float GetClickDistance(Vector3 clickPoint) const;
    // Outputs the point of the road that is nearest to `clickPoint`. Returns false if it isn't between the road's ends.
    bool GetClickPoint(Vector3 clickPoint, Vector3& linePoint) const;

    bool IsWorldGet = false;  // whether the server's new list contains this march; set while the list is merged
    Ref<Msg::MarchExterior> Exterior;
    Handle<PortalLineEntity> PortalLine;
    Handle<MarchingQueue> Queue;
    Vector3 StartPoint{0}, EndPoint{0};

private:
    void UpdatePoint();

    Ref<Msg::MarchRoad> road;
};
