#include "engine/render/Melting.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/gtc/constants.hpp>
#include <numeric>

#include "engine/render/SolidForm.h"

namespace engine {

namespace {

constexpr int kSides = 12;       // triangles around a solid that doesn't name its `sides`
constexpr float kGrowth = 0.9f;  // how much wider the grid's cells get with the distance from a small solid
constexpr int kMaxLines = 72;    // along each axis of the grid
constexpr int kBlock = 4;        // cells along each side of a block
// Distances to stretched solids are not exact, so a block counts as far from the surface only beyond this many radii.
constexpr float kMargin = 1.3f;

// Solids that have flown together. The surface is where the distance is 0.
class Melt {
public:
    using Parts = std::vector<uint16_t>;  // indices of solids, in their order

    explicit Melt(std::span<const Solid> solids) : solids_(solids) {
        for (const Solid& solid : solids) forms_.emplace_back(solid);
        all_.resize(solids.size());
        std::iota(all_.begin(), all_.end(), 0);
    }

    const Parts& All() const { return all_; }

    Parts Near(Vector3 point, float distance) const {
        Parts near;
        for (const uint16_t part : all_)
            if (forms_[part].Distance(point) < distance + solids_[part].melt) near.push_back(part);
        return near;
    }

    float Distance(Vector3 point, const Parts& parts) const {
        float distance = 1e3f;
        for (const uint16_t part : parts) distance = Join(distance, forms_[part].Distance(point), solids_[part]).first;
        return distance;
    }

    // The colours of solids flow into each other, too.
    void Paint(Vector3 point, const Parts& parts, Color& color, float& glow, Pattern& pattern) const {
        float distance = 1e3f;
        for (const uint16_t part : parts) {
            const Solid& solid = solids_[part];
            const auto [joined, share] = Join(distance, forms_[part].Distance(point), solid);
            distance = joined;
            color = {Lerp(color.r, solid.color.r, share), Lerp(color.g, solid.color.g, share),
                     Lerp(color.b, solid.color.b, share), 1};
            glow = Lerp(glow, solid.glow, share);
            if (share > 0.5f) pattern = solid.pattern;
        }
    }

    // Returns the places of the grid's lines along an axis. They are closer together where small solids are.
    std::vector<float> Lines(int axis) const {
        struct Range {
            float low, high, cell;
        };
        std::vector<Range> ranges;
        float low = 1e9f, high = -1e9f;
        for (const uint16_t part : all_) {
            const Mesh::Box box = forms_[part].Bounds();
            const Vector3 size = glm::abs(solids_[part].size);
            const int sides = solids_[part].sides > 2 ? solids_[part].sides : kSides;
            const float cell = std::min({size.x, size.y, size.z}) * glm::pi<float>() / static_cast<float>(sides);
            ranges.push_back({box.min[axis], box.max[axis], cell});
            if (solids_[part].carves) continue;
            low = std::min(low, box.min[axis] - cell - solids_[part].melt * 0.25f);
            high = std::max(high, box.max[axis] + cell + solids_[part].melt * 0.25f);
        }
        const float least = (high - low) / kMaxLines;
        std::vector<float> lines;
        for (float at = low; at < high;) {
            lines.push_back(at);
            float cell = high - low;
            for (const Range& range : ranges) {
                const float away = std::max({range.low - at, at - range.high, 0.f});
                cell = std::min(cell, range.cell + away * kGrowth);
            }
            at += std::max(cell, least);
        }
        lines.push_back(high);
        return lines;
    }

private:
    // Returns the distance to a surface after this solid has been joined to it or carved out of it, and the solid's
    // share in the colour.
    static std::pair<float, float> Join(float before, float own, const Solid& solid) {
        const float sign = solid.carves ? -1.f : 1.f, a = before * sign, b = own;
        const float soft = std::max(solid.melt, 1e-4f), near = std::max(soft - std::abs(a - b), 0.f) / soft;
        const float joined = std::min(a, b) - near * near * soft * 0.25f, share = near * near * 0.5f;
        return {joined * sign, b < a ? 1 - share : share};
    }

    std::span<const Solid> solids_;
    std::vector<SolidForm> forms_;
    Parts all_;
};

// Turns the surface into triangles: each cell of the grid that it passes through gets one point.
class Surface {
public:
    Surface(Mesh& mesh, const Melt& melt) : mesh_(mesh), melt_(melt) {
        for (int axis = 0; axis < 3; ++axis) {
            lines_[axis] = melt.Lines(axis);
            count_[axis] = static_cast<int>(lines_[axis].size());
        }
        inside_.resize(static_cast<size_t>(count_[0]) * count_[1] * count_[2]);
        points_.resize(inside_.size());
        middle_ = (Place({0, 0, 0}) + Place({count_[0] - 1, count_[1] - 1, count_[2] - 1})) * 0.5f;
        size_ = Place({count_[0] - 1, count_[1] - 1, count_[2] - 1}) - Place({0, 0, 0});
    }

    void Build() {
        ForBlocks([this](Corner first, Corner last) { Measure(first, last); });
        for (const Block& block : blocks_) AddPoints(block);
        for (const Block& block : blocks_) AddFaces(block);
    }

private:
    using Corner = std::array<int, 3>;
    struct Block {
        Corner first, last;
        Melt::Parts parts;
    };

    size_t Index(Corner at) const { return (static_cast<size_t>(at[2]) * count_[1] + at[1]) * count_[0] + at[0]; }
    Vector3 Place(Corner at) const { return {lines_[0][at[0]], lines_[1][at[1]], lines_[2][at[2]]}; }

    template <class Action>
    void ForBlocks(const Action& action) {
        for (int z = 0; z < count_[2]; z += kBlock)
            for (int y = 0; y < count_[1]; y += kBlock)
                for (int x = 0; x < count_[0]; x += kBlock)
                    action({x, y, z}, {std::min(x + kBlock, count_[0] - 1), std::min(y + kBlock, count_[1] - 1),
                                       std::min(z + kBlock, count_[2] - 1)});
    }

    template <class Action>
    static void ForCorners(Corner first, Corner end, const Action& action) {
        for (int z = first[2]; z < end[2]; ++z)
            for (int y = first[1]; y < end[1]; ++y)
                for (int x = first[0]; x < end[0]; ++x) action({x, y, z});
    }

    // Finds out which corners of a block are inside. Most blocks are far from the surface, so one distance is enough.
    void Measure(Corner first, Corner last) {
        const Vector3 middle = (Place(first) + Place(last)) * 0.5f;
        const float radius = glm::distance(Place(first), middle) * kMargin;
        const float distance = melt_.Distance(middle, melt_.All());
        const bool isNear = std::abs(distance) <= radius;
        const Corner end = {last[0] + 1, last[1] + 1, last[2] + 1};
        if (!isNear) return ForCorners(first, end, [&](Corner at) { inside_[Index(at)] = distance < 0; });
        blocks_.push_back({first, last, melt_.Near(middle, radius * 2.5f)});
        const Melt::Parts& parts = blocks_.back().parts;
        ForCorners(first, end, [&](Corner at) { inside_[Index(at)] = melt_.Distance(Place(at), parts) < 0; });
    }

    void AddPoints(const Block& block) {
        ForCorners(block.first, block.last, [&](Corner at) {
            int inside = 0;
            Vector3 sum(0);
            std::array<Vector3, 8> corners;
            std::array<bool, 8> isInside;
            for (int i = 0; i < 8; ++i) {
                const Corner corner = {at[0] + (i & 1), at[1] + (i >> 1 & 1), at[2] + (i >> 2)};
                corners[i] = Place(corner);
                isInside[i] = inside_[Index(corner)];
                inside += isInside[i];
            }
            if (inside == 0 || inside == 8) return;
            int edges = 0;
            for (int i = 0; i < 8; ++i)
                for (const int axis : {1, 2, 4})
                    if (!(i & axis) && isInside[i] != isInside[i | axis]) {
                        sum += (corners[i] + corners[i | axis]) * 0.5f;
                        ++edges;
                    }
            points_[Index(at)] = AddPoint(sum / static_cast<float>(edges), corners[7] - corners[0], block.parts);
        });
    }

    // Adds a point of the surface, near `place` in a cell of this size.
    uint32_t AddPoint(Vector3 place, Vector3 cell, const Melt::Parts& parts) {
        const float step = std::min({cell.x, cell.y, cell.z}) * 0.25f;
        const Vector3 start = place;
        Vector3 normal(0);
        for (const bool isLast : {false, true}) {
            Vector3 slope(0);
            for (const Vector3 way : {Vector3(1, -1, -1), Vector3(-1, -1, 1), Vector3(-1, 1, -1), Vector3(1, 1, 1)})
                slope += way * melt_.Distance(place + way * step, parts);
            const float steepness = glm::length(slope);
            if (steepness < 1e-9f) break;
            normal = slope / steepness;
            if (isLast) break;
            const float away = melt_.Distance(place, parts) * 4 * step / steepness;
            place = glm::clamp(place - normal * away, start - cell * 0.6f, start + cell * 0.6f);
        }
        Color color;
        float glow = 0;
        Pattern pattern = Pattern::Worn;
        melt_.Paint(place, parts, color, glow, pattern);
        const float light = Lerp(LightAt(place, normal), 1, glow);
        mesh_.positions.push_back(place);
        mesh_.normals.push_back(normal);
        mesh_.colors.push_back(color * Color{light, light, light, 1});
        mesh_.glow.push_back(glow);
        mesh_.patterns.push_back(pattern);
        mesh_.uv.push_back(InPattern(place) / PatternMetres(pattern));
        return static_cast<uint32_t>(mesh_.positions.size() - 1);
    }

    // Returns a smaller number than 1 where the surface is hollow.
    float LightAt(Vector3 place, Vector3 normal) const {
        float light = 1;
        for (const float reach : {0.05f, 0.16f}) {
            const float distance = reach * (size_.x + size_.y + size_.z) / 3;
            const float free = melt_.Distance(place + normal * distance, melt_.All()) / distance;
            light -= 0.34f * std::clamp(1 - free, 0.f, 1.f);
        }
        return light;
    }

    // Returns the place in metres. The pattern lies around the mesh from the front to the back on both sides, so it has
    // no seam.
    Vector2 InPattern(Vector3 place) const {
        const Vector3 at = place - middle_;
        const float around = std::atan2(std::abs(at.x), at.z) * (size_.x + size_.z) * 0.25f;
        return {around, at.y};
    }

    void AddFaces(const Block& block) {
        ForCorners(block.first, block.last, [&](Corner at) {
            for (int axis = 0; axis < 3; ++axis) {
                const int u = (axis + 1) % 3, v = (axis + 2) % 3;
                if (at[u] == 0 || at[v] == 0) continue;
                Corner next = at;
                ++next[axis];
                const bool isInside = inside_[Index(at)];
                if (isInside == inside_[Index(next)]) continue;
                Corner beside = at, below = at, across = at;
                --beside[u], --across[u];
                --below[v], --across[v];
                std::array<uint32_t, 4> corners = {points_[Index(across)], points_[Index(below)], points_[Index(at)],
                                                   points_[Index(beside)]};
                if (!isInside) std::swap(corners[1], corners[3]);
                AddQuad(corners);
            }
        });
    }

    void AddQuad(const std::array<uint32_t, 4>& corners) {
        const auto apart = [&](int a, int b) {
            return glm::distance(mesh_.positions[corners[a]], mesh_.positions[corners[b]]);
        };
        const int first = apart(0, 2) <= apart(1, 3) ? 0 : 1;
        const auto corner = [&](int i) { return corners[(first + i) % 4]; };
        mesh_.indices.insert(mesh_.indices.end(), {corner(0), corner(1), corner(2), corner(0), corner(2), corner(3)});
    }

    Mesh& mesh_;
    const Melt& melt_;
    std::array<std::vector<float>, 3> lines_;
    Corner count_{};
    Vector3 middle_{0}, size_{0};
    std::vector<char> inside_;      // whether each corner of the grid lies in the melted solids
    std::vector<uint32_t> points_;  // the index of the mesh's point in each cell of the grid
    std::vector<Block> blocks_;     // those through which the surface passes
};

}  // namespace

void AddMelted(Mesh& mesh, std::span<const Solid> solids) {
    const Melt melt(solids);
    Surface(mesh, melt).Build();
}

}  // namespace engine
