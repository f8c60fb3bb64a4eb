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
    void Hide();  // the line's band stays in the mesh until the band is removed
    void UpdateViewLevel();

    bool RoadInVision() const;  // whether the troop on this road is near the camera now
    Color ChangeLineColor() const;
    int MeshDataIndex() const { return Owner().Id(); }

    Ref<Msg::MarchRoad> Road;
    Vector3 StartPoint{0}, EndPoint{0};

private:
    BOUND(PortalLineEntity)
    void CreateMesh(const Msg::WPoint& fromPoint, const Msg::WPoint& toPoint, int fromType, int toType);
};
