#pragma once
#include <deque>

class dtNavMesh;
class dtNavMeshQuery;
class dtQueryFilter;
class dtTileCache;
struct rcCompactHeightfield;
struct rcHeightfieldLayer;

namespace engine {

// The input from which a walkable ground is computed.
struct NavigationGround {
    std::vector<Vector3> triangles;  // three points for each triangle, counter-clockwise seen from outside
    struct Block {                   // a solid area that no agent can enter
        std::vector<Vector3> outline;
        float bottom = 0, top = 0;
    };
    std::vector<Block> blocks;

    float agentRadius = 0.5f, agentHeight = 2, step = 0.4f, slope = 45, detail = 0.3f;
};

// A computed ground in square tiles, so that a new or removed obstacle changes only the tiles that it touches.
class NavigationTiles {
public:
    explicit NavigationTiles(const NavigationGround& ground);
    ~NavigationTiles();

    int AddObstacle(Vector3 bottom, float radius, float height);
    void RemoveObstacle(int id);
    // Applies changes of obstacles, but updates at most this number of tiles.
    void Update(int maxTiles);

    // A point of the ground, and the polygon on which it lies.
    struct Place {
        unsigned polygon = 0;
        Vector3 point{0};
    };
    // Returns the point of the ground that is nearest to `point`; nothing if there is no ground within about
    // `distance`, measured horizontally.
    std::optional<Place> FindPlace(Vector3 point, float distance) const;

    dtNavMeshQuery& Query() const { return *query_; }
    const dtQueryFilter& Filter() const { return *filter_; }
    float Lift() const { return lift_; }  // distance of the computed ground above the real one

private:
    struct Building;
    struct Obstacle {
        Vector3 bottom{0};
        float radius = 0, height = 0;
        unsigned reference = 0;  // id in the tile cache; 0 if the obstacle hasn't been added there yet
        bool isGone = false;
    };
    void BakeTile(const NavigationGround& ground, int x, int y);
    void MarkBlocks(const NavigationGround& ground, rcCompactHeightfield& field) const;
    void Keep(const rcHeightfieldLayer& layer, int x, int y, int floor);
    bool Send(int id);

    // The helpers of the tile cache, such as its allocator, and the measures by which tiles are computed.
    std::unique_ptr<Building> building_;
    std::unique_ptr<dtTileCache, void (*)(dtTileCache*)> cache_;
    std::unique_ptr<dtNavMesh, void (*)(dtNavMesh*)> mesh_;
    std::unique_ptr<dtNavMeshQuery, void (*)(dtNavMeshQuery*)> query_;
    std::unique_ptr<dtQueryFilter> filter_;
    std::map<int, Obstacle> obstacles_;
    // Ids of added or removed obstacles that haven't been passed to the tile cache yet, the oldest change first.
    std::deque<int> changed_;
    int lastId_ = 0;
    float agentRadius_, lift_ = 0;
};

}  // namespace engine
