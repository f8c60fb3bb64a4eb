/*
 * Measures the ground's triangles with Recast tile by tile, keeps the resulting layers in a Detour
 * tile cache and builds from them the mesh for finding paths. The constructor bakes all tiles
 * once. Later, an obstacle only causes the tiles that it touches to be built again from the kept
 * layers. AddObstacle and RemoveObstacle just queue their changes; Update passes them on and does
 * a limited amount of building per call.
 */
#include "engine/physics/NavigationTiles.h"

#include <recastnavigation/DetourCommon.h>
#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/DetourTileCache.h>
#include <recastnavigation/DetourTileCacheBuilder.h>
#include <recastnavigation/Recast.h>

#include <cstring>
#include <stdexcept>

namespace engine {

namespace {

constexpr int kTileSize = 48;  // squares along a tile's side
constexpr int kLayers = 4;     // floors above each other, at most
constexpr int kMaxObstacles = 2048;
constexpr unsigned short kWalkable = 1;
constexpr float kFinestHeight = 0.05f;

// Throws if a step failed, so a constructor that returns has left a usable ground.
void Need(bool worked, const char* what) {
    if (!worked) throw std::runtime_error(std::string("the walkable ground: ") + what);
}

// Stores tiles without compression: there is enough memory, and packing would take time.
struct NoCompression : dtTileCacheCompressor {
    int maxCompressedSize(int size) override { return size; }
    dtStatus compress(const unsigned char* from, int size, unsigned char* to, int, int* newSize) override {
        std::memcpy(to, from, size);
        *newSize = size;
        return DT_SUCCESS;
    }
    dtStatus decompress(const unsigned char* from, int size, unsigned char* to, int maxSize, int* newSize) override {
        // Checked here because `compress` ignores the size of its target.
        if (size > maxSize) return DT_FAILURE;
        return compress(from, size, to, maxSize, newSize);
    }
};

// Gives each polygon a flag. The query filter passes only polygons with at least one, so without
// this no place or path would be found.
struct MarkWalkable : dtTileCacheMeshProcess {
    void process(dtNavMeshCreateParams* tile, unsigned char*, unsigned short* flags) override {
        std::fill(flags, flags + tile->polyCount, kWalkable);
    }
};

// Returns the bits needed to number `count` things: 6 for 40, because 32 is too few and 64 enough;
// 0 for 1.
int BitsFor(int count) {
    int bits = 0;
    while ((1 << bits) < count) ++bits;
    return bits;
}

}  // namespace

// The tile cache keeps pointers to the first three members, so this must stay in place as long as
// the cache is used.
struct NavigationTiles::Building {
    dtTileCacheAlloc memory;
    NoCompression compression;
    MarkWalkable marking;
    rcContext context{false};

    float origin[3], top = 0;
    float size = 0, height = 0;  // horizontal and vertical size of the cells in which the ground is measured
    int border = 0;              // number of squares around a tile that are computed together with it
};

NavigationTiles::NavigationTiles(const NavigationGround& ground)
    : building_(std::make_unique<Building>()),
      cache_(dtAllocTileCache(), dtFreeTileCache),
      mesh_(dtAllocNavMesh(), dtFreeNavMesh),
      query_(dtAllocNavMeshQuery(), dtFreeNavMeshQuery),
      filter_(std::make_unique<dtQueryFilter>()),
      agentRadius_(ground.agentRadius) {
    Need(!ground.triangles.empty(), "there is none");
    Vector3 low = ground.triangles[0], high = low;
    for (const Vector3& point : ground.triangles) low = glm::min(low, point), high = glm::max(high, point);

    Building& building = *building_;
    building.size = ground.detail;
    // Recast counts heights in 13 bits, so a high scene is measured in coarser steps.
    building.height = std::max(kFinestHeight, (high.y - low.y + ground.agentHeight) / 8000);
    // A tile needs to see walls just outside it, or the agents' distance from them would be
    // missing at its edge. Radius 0.5 and squares of 0.3 give 2 + 3 = 5.
    building.border = static_cast<int>(std::ceil(ground.agentRadius / ground.detail)) + 3;
    building.top = high.y + building.height;
    std::memcpy(building.origin, &low, sizeof(low));
    // Recast rounds surfaces up to whole cells, so the mesh lies a little above the real ground.
    // Navigation takes this off again.
    lift_ = building.height;

    const float side = kTileSize * ground.detail;
    // With squares of 0.3 a tile is 14.4 units wide, so a ground of 100 units needs 7. The minimum
    // of 1 covers a ground without width.
    const int across = std::max(1, static_cast<int>(std::ceil((high.x - low.x) / side)));
    const int along = std::max(1, static_cast<int>(std::ceil((high.z - low.z) / side)));

    dtTileCacheParams cache{};
    std::memcpy(cache.orig, building.origin, sizeof(cache.orig));
    cache.cs = building.size;
    cache.ch = building.height;
    cache.width = cache.height = kTileSize;
    cache.walkableHeight = ground.agentHeight;
    cache.walkableRadius = ground.agentRadius;
    cache.walkableClimb = ground.step;
    cache.maxSimplificationError = 1.3f;
    cache.maxTiles = across * along * kLayers;
    cache.maxObstacles = kMaxObstacles;
    Need(dtStatusSucceed(cache_->init(&cache, &building.memory, &building.compression, &building.marking)),
         "no memory for its tiles");

    // Tile and polygon numbers share 22 bits of a 32-bit reference; Detour needs the other 10 to
    // recognize outdated ones. 196 tiles take 8 bits and leave 14, or 16384 polygons a tile. The
    // limit of 14 leaves at least 256 polygons.
    const int tileBits = std::min(BitsFor(cache.maxTiles), 14);
    dtNavMeshParams mesh{};
    std::memcpy(mesh.orig, building.origin, sizeof(mesh.orig));
    mesh.tileWidth = mesh.tileHeight = side;
    mesh.maxTiles = 1 << tileBits;
    mesh.maxPolys = 1 << (22 - tileBits);
    Need(dtStatusSucceed(mesh_->init(&mesh)), "no memory for its mesh");
    // A search visits at most 2048 nodes. If that isn't enough, it ends with a path to the nearest
    // polygon found.
    Need(dtStatusSucceed(query_->init(mesh_.get(), 2048)), "no memory for finding ways");

    for (int y = 0; y < along; ++y)
        for (int x = 0; x < across; ++x) BakeTile(ground, x, y);
}

NavigationTiles::~NavigationTiles() = default;

void NavigationTiles::BakeTile(const NavigationGround& ground, int x, int y) {
    Building& building = *building_;
    // The measured area includes the border: with 5 squares of 0.3 on both sides it is 14.4 + 3 =
    // 17.4 units wide, which matches 58 squares.
    const float side = kTileSize * building.size, margin = building.border * building.size;
    const float low[] = {building.origin[0] + static_cast<float>(x) * side - margin, building.origin[1],
                         building.origin[2] + static_cast<float>(y) * side - margin};
    const float high[] = {low[0] + side + 2 * margin, building.top, low[2] + side + 2 * margin};
    const int squares = kTileSize + 2 * building.border;
    // Rounded against the agent: height and radius up, the step down. With cells of 0.05, a step
    // of 0.42 counts as 8 cells, not 9.
    const int height = static_cast<int>(std::ceil(ground.agentHeight / building.height));
    const int step = static_cast<int>(std::floor(ground.step / building.height));
    const int radius = static_cast<int>(std::ceil(ground.agentRadius / building.size));
    rcContext* context = &building.context;

    const std::unique_ptr<rcHeightfield, void (*)(rcHeightfield*)> solid(rcAllocHeightfield(), rcFreeHeightField);
    Need(rcCreateHeightfield(context, *solid, squares, squares, low, high, building.size, building.height),
         "no memory for baking");
    const int triangles = static_cast<int>(ground.triangles.size() / 3);
    std::vector<int> indices(ground.triangles.size());
    for (size_t i = 0; i < indices.size(); ++i) indices[i] = static_cast<int>(i);
    std::vector<unsigned char> areas(triangles, 0);
    const float* points = &ground.triangles[0].x;
    const int pointCount = static_cast<int>(ground.triangles.size());
    // Triangles that are too steep keep area 0. They still stand in the way but can't be walked
    // on.
    rcMarkWalkableTriangles(context, ground.slope, points, pointCount, indices.data(), triangles, areas.data());
    rcRasterizeTriangles(context, points, pointCount, indices.data(), areas.data(), triangles, *solid, step);
    // This filter makes low things such as kerbs walkable and would undo the work of the ledge
    // filter, so it must run before it.
    rcFilterLowHangingWalkableObstacles(context, step, *solid);
    rcFilterLedgeSpans(context, height, step, *solid);
    rcFilterWalkableLowHeightSpans(context, height, *solid);

    const std::unique_ptr<rcCompactHeightfield, void (*)(rcCompactHeightfield*)> field(rcAllocCompactHeightfield(),
                                                                                       rcFreeCompactHeightfield);
    Need(rcBuildCompactHeightfield(context, height, step, *solid, *field), "no memory for baking");
    // Must come before the erosion, so that agents keep their radius away from blocks too.
    MarkBlocks(ground, *field);
    rcErodeWalkableArea(context, radius, *field);

    const std::unique_ptr<rcHeightfieldLayerSet, void (*)(rcHeightfieldLayerSet*)> layers(rcAllocHeightfieldLayerSet(),
                                                                                          rcFreeHeightfieldLayerSet);
    Need(rcBuildHeightfieldLayers(context, *field, building.border, height, *layers), "no memory for baking");
    // Floors beyond the fourth are left out.
    for (int i = 0; i < std::min(layers->nlayers, kLayers); ++i) Keep(layers->layers[i], x, y, i);
    // Builds the mesh from the layers just kept, so it must follow them.
    cache_->buildNavMeshTilesAt(x, y, mesh_.get());
}

void NavigationTiles::Keep(const rcHeightfieldLayer& layer, int x, int y, int floor) {
    dtTileCacheLayerHeader header{};
    header.magic = DT_TILECACHE_MAGIC;
    header.version = DT_TILECACHE_VERSION;
    header.tx = x;
    header.ty = y;
    header.tlayer = floor;
    std::memcpy(header.bmin, layer.bmin, sizeof(header.bmin));
    std::memcpy(header.bmax, layer.bmax, sizeof(header.bmax));
    // The header stores these numbers in bytes, so a tile can't have more than 255 squares along a
    // side.
    header.width = static_cast<unsigned char>(layer.width);
    header.height = static_cast<unsigned char>(layer.height);
    header.minx = static_cast<unsigned char>(layer.minx);
    header.maxx = static_cast<unsigned char>(layer.maxx);
    header.miny = static_cast<unsigned char>(layer.miny);
    header.maxy = static_cast<unsigned char>(layer.maxy);
    header.hmin = static_cast<unsigned short>(layer.hmin);
    header.hmax = static_cast<unsigned short>(layer.hmax);
    unsigned char* data = nullptr;
    int size = 0;
    Need(dtStatusSucceed(dtBuildTileCacheLayer(&building_->compression, &header, layer.heights, layer.areas, layer.cons,
                                               &data, &size)),
         "a tile cannot be kept");
    // On success the cache owns the data and frees it; otherwise it must be freed here.
    if (dtStatusFailed(cache_->addTile(data, size, DT_COMPRESSEDTILE_FREE_DATA, nullptr))) dtFree(data);
}

// Closes the squares inside each block between its bottom and top. The outlines must be convex.
void NavigationTiles::MarkBlocks(const NavigationGround& ground, rcCompactHeightfield& field) const {
    for (const NavigationGround::Block& block : ground.blocks)
        rcMarkConvexPolyArea(&building_->context, &block.outline[0].x, static_cast<int>(block.outline.size()),
                             block.bottom, block.top, RC_NULL_AREA, field);
}

// ---- Obstacles ----

int NavigationTiles::AddObstacle(Vector3 bottom, float radius, float height) {
    // Nothing happens to the mesh yet. The id stays valid even while the cache has no reference
    // for the obstacle.
    obstacles_[++lastId_] = {bottom, radius, height};
    changed_.push_back(lastId_);
    return lastId_;
}

void NavigationTiles::RemoveObstacle(int id) {
    const auto found = obstacles_.find(id);
    // Unknown ids and repeated removals are ignored, so callers may pass 0.
    if (found == obstacles_.end() || found->second.isGone) return;
    // The entry stays until Send, which needs its reference. If an obstacle goes before it was
    // sent, its id is queued twice: the first Send erases it, the second finds nothing.
    found->second.isGone = true;
    changed_.push_back(id);
}

// Passes the creation or removal of an obstacle to the tile cache. Returns false if the cache can't take more changes
// at the moment.
bool NavigationTiles::Send(int id) {
    const auto found = obstacles_.find(id);
    if (found == obstacles_.end()) return true;
    Obstacle& obstacle = found->second;
    if (obstacle.isGone) {
        // If the cache refuses, the entry is kept and the id stays at the front of the queue for
        // another try.
        if (obstacle.reference && dtStatusFailed(cache_->removeObstacle(obstacle.reference))) return false;
        obstacles_.erase(found);
        return true;
    }
    // The hole is larger by the agents' radius, because their middles must keep that distance. It also reaches a little
    // below the ground.
    const Vector3 bottom = obstacle.bottom - Vector3(0, 2 * lift_, 0);
    // With a lift of 0.05, an obstacle of height 2 on the ground reaches from -0.1 to 2.1. Radii
    // of 0.5 for both make a hole of radius 1.
    const dtStatus status = cache_->addObstacle(&bottom.x, obstacle.radius + agentRadius_, obstacle.height + 4 * lift_,
                                                &obstacle.reference);
    // Only a full request list is worth another try. Other failures, such as too many obstacles,
    // count as done, so that they don't block the queue.
    return !dtStatusDetail(status, DT_BUFFER_TOO_SMALL);
}

void NavigationTiles::Update(int maxTiles) {
    for (int i = 0; i < maxTiles; ++i) {
        while (!changed_.empty() && Send(changed_.front())) changed_.pop_front();
        bool isDone = false;
        // Builds at most one tile per call and takes in new requests only when no tile is waiting.
        // That makes room in the request list, so sending is tried again in each round.
        cache_->update(0, mesh_.get(), &isDone);
        if (isDone && changed_.empty()) return;
    }
}

// ---- Search ----

std::optional<NavigationTiles::Place> NavigationTiles::FindPlace(Vector3 point, float distance) const {
    // Distances to each side of the point. Up and down it is at least 3, so a point somewhat above
    // or below the ground is found even with a small distance.
    const float around[] = {distance, std::max(distance, 3.f), distance};
    dtPolyRef polygon = 0;
    Vector3 nearest;
    // Detour also reports success if nothing is near; the polygon is then 0.
    if (dtStatusFailed(query_->findNearestPoly(&point.x, around, filter_.get(), &polygon, &nearest.x)) || !polygon)
        return std::nullopt;
    return Place{polygon, nearest};
}

}  // namespace engine
