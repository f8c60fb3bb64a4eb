#pragma once

class EffectControl;
namespace engine {
class Renderer;
}

// The border lines along the sides of one tile. Sides are numbered as in TerritoryRules::kSides.
class AllianceBoundary {
public:
    // Stands for the alliance's id in the preview of land that a new building would add.
    static constexpr int64_t kPreview = -1;

    void ShowBoundary();
    void UpdateBoundary(int bits, int64_t alliance);
    bool IsBoundary(int bit) const { return (boundary >> bit & 1) != 0; }
    void RemoveBoundary(int bit);  // hides a side's line while new land is previewed
    void CancleRemoveBoundary();
    void UpdateAllColor();
    void Clear();

    // Whether the server's newest list of borders contains this tile. Tiles that the list lacks are removed.
    bool IsWorldGet = false;
    int64_t allianceId = 0;
    int32_t boundary = 0;
    int32_t gridKey = -1;
    bool self = false;
    std::array<Handle<EffectControl>, 4> boundaryGo;

private:
    static constexpr float dirctions[] = {0, 180, 90, 270};

    void CreateBoundary(int bit);
    void ReturnLine(int bit);
    void UpdateColor(EffectControl& effect) const;

    int32_t editorBoundary = 0;  // bits of the sides whose line is hidden while new land is previewed
    Vector3 desPos{0};
};

// The coloured square that marks one tile in the preview of new land.
class AllianceBlock {
public:
    enum State { kForeign = 1, kOwn = 2, kFree = 4 };

    void ShowBlock();  // creates the coloured square, unless the tile lies beyond the edge of the map
    void Clear();

    int32_t gridKey = -1;
    State state = kFree;

private:
    void CreateBlock();

    Handle<SceneObject> block;
    Handle<Renderer> render;
    Vector3 desPos{0};
};
