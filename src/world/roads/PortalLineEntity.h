#pragma once

// The line of one march's road. It draws nothing itself: LineMeshDataManager draws all lines as one mesh.
class PortalLineEntity : public Component {
public:
    void InitData(const Ref<Msg::MarchRoad>& road);
    void Show();
    void Hide();  // hides this object; its line stays visible until LineMeshDataManager removes it from the mesh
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
