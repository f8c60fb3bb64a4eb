#pragma once
#include "core/OvrenTimeManager.h"
#include "world/features/minimap/MiniMapMarks.h"

namespace engine {
class RawImage;
}

// The picture of the whole map, for MiniMap and MiniMapUI. The square map stands on one of its corners; tile (0, 0)
// lies at the left. Points on the picture are relative to its middle.
class MiniMapView : public Component, public IOvrenTimeListener {
public:
    void SetUp(int tilesAcross);

    Vector2 WorldGridToMiniMap(const Msg::WPoint& grid) const;
    Msg::WPoint MiniMapToWorldGrid(Vector2 pos) const;
    // Moves the camera to the tapped place. Returns false if the camera stays.
    bool TouchInMiniMap(Vector2 screenPoint);
    void MarkCenter(const Msg::WPoint& tile);
    Handle<MiniMapEntity> AddMark(std::string_view name, const Handle<SceneObject>& parent,
                                  const Msg::SmallMapData& node, Delegate<void()> tapped);
    void ShowHolders(const Msg::S2CSmallMapGet& answer);

    void OvrenUpdate(float delta) override;

private:
    BOUND(MiniMapView)
    void PlaceStars();

    Handle<RawImage> land;
    Handle<SceneObject> CurTarget;
    Handle<Text> PlanetWarText;
    std::vector<Handle<MiniMapStarInfoUI>> StarInfo;
    Vector2 size_{0};
    float tilesAcross_ = 1;
};
