#pragma once

namespace Msg {
struct MarchRoad;
struct WPoint;
}  // namespace Msg

// The line of one road. It draws nothing itself: it has a band in the mesh of LineMeshDataManager.
class PortalLineEntity : public Component {
public:
    void InitData(const Ref<Msg::MarchRoad>& road);
    void Show();
    void Hide();  // its band stays until it is removed
    void UpdateViewLevel();

    bool RoadInVision() const;  // at this time its troop is near the camera
    Color ChangeLineColor() const;
    int MeshDataIndex() const { return Owner().Id(); }

    Ref<Msg::MarchRoad> Road;
    Vector3 StartPoint{0}, EndPoint{0};

private:
    BOUND(PortalLineEntity)
    void CreateMesh(const Msg::WPoint& fromPoint, const Msg::WPoint& toPoint, int fromType, int toType);
};
