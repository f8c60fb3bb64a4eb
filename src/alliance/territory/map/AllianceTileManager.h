#pragma once
#include "core/Singleton.h"
#include "world/map/ViewLevel.h"

// A building on the map that claims land.
struct AllianceBuildingt {
    int64_t AllianceId = 0;
    int32_t BuildId = 0;  // id of the building's kind in the table LeagueBuilding
    // Time when the building was placed: the older of two buildings holds the tiles that both claim.
    int32_t CreateTime = 0;
    int32_t PointKey = 0;
};

// A tile of the map, and the building that holds it.
struct AllianceTilet {
    bool IsSameAlliance(const AllianceTilet* other) const {
        return other && other->parent && other->parent->AllianceId == parent->AllianceId;
    }
    bool IsOlder(const AllianceBuildingt& building) const { return building.CreateTime >= parent->CreateTime; }
    void TileTimeUpdate(const AllianceBuildingt& building) {
        if (!IsOlder(building)) SetParent(building);
    }
    void SetParent(const AllianceBuildingt& building) { parent = &building; }

    const AllianceBuildingt* parent = nullptr;
};

// The border sides of a tile.
struct AllianceTileBoundary {
    int boundaryDir = 0;  // the sides on which the alliance's land ends: 8 down, 4 left, 2 right, 1 up
};

// Works out the land of all alliances from the places of their buildings. It gives the ground's shader a texture with a
// byte for each tile: its border sides, plus 16 times the alliance's relation to the player. The texture is seen from
// afar; from close by, AllianceBoundaryManager draws the borders.
class AllianceTileManager : public Single<AllianceTileManager> {
public:
    static constexpr int kNoEdge = 255;

    void Init() override;

    // ---- Updates from the server. Updates of single buildings are ignored until the whole list has come.
    void AllianceTiles(const Msg::AllianceMapBuildingList& list);
    void UpdateAllianceBuilding(const Msg::AddAllianceMapBuilding& added);
    void UpdateAllianceBuilding(const Msg::DeleteAllianceMapBuilding& removed);
    void Clear();
    // Forgets all land; needed when the map's size changes, because the tiles' keys depend on it.
    void ReCreateTexture();

    // ---- Colours by the relation to the player's alliance
    void UpdateRelation();
    void UpdateRelateion(int64_t allianceId, bool apply);

    // ---- Drawing on the ground
    void ShowTile(bool show);
    void ShowClientBoundary(ViewLevel viewLevel);
    // Adapts the borders to the height of the camera, so that they keep their width on the screen.
    void UpdateBoundaryWidget(int height);

    const AllianceBuildingt* GetAllianceBuilding(int key) const;
    const AllianceTilet* GetAllianceTile(int key) const;  // returns nothing if no alliance holds the tile

    bool IsOpen = true;

private:
    void CreateAllianceTile(int64_t allianceId, const Msg::AllianceMapBuilding& building);
    void AddAllianceBuilding(int64_t allianceId, int key);
    void CreateTiles(const AllianceBuildingt& building);
    std::vector<const AllianceBuildingt*> BuildingsAround(int key, int range);
    // Returns the tiles of the square around `key` that lie on the map; valid until the next call.
    std::span<const int> Square(int key, int reach);

    int EdgesOf(int key) const;
    void CalcAllianceBoundary();
    void CreateBoundary(std::span<const int> keys);
    void RedrawAround(int key, int range);

    void CreateTexture(bool bNew);
    void ClearTexture();
    void UpdateTexture(std::span<const int> keys);
    void UpdateColorValue(int key, int boundaryDir, int relation);
    static int GetRelationShip(int64_t allianceId);
    int RelationAt(int key) const;

    std::vector<AllianceTilet> tiles;  // index: key of the tile; empty until the first claim
    std::unordered_map<int, AllianceBuildingt> buildings;
    std::unordered_map<int, AllianceTileBoundary> boundarys;
    std::map<int64_t, std::vector<int>> allianceBuildings;
    std::vector<int> keysTmp;  // result of `Square()`, kept to reuse its memory
    Ref<Texture> t2d;
    int lastCameraHeight = 0;
};
