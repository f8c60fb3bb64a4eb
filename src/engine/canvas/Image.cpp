#include "engine/canvas/Image.h"

#include "engine/canvas/Mirror.h"
#include "engine/canvas/UIRect.h"

namespace engine {

BIND(Image, sprite_, overrideSprite_, type_, keepAspect_, center_, fillAmount_, fill_, fillStart_, clockwise_,
     SetSprite)

namespace {

// Maximum number of tiles along one axis. A picture that needs more is stretched instead: a tiny picture on a large
// area would need too many triangles.
constexpr int kMaxTiles = 100;

// A section of the picture along one axis: where it is drawn, and which part of the texture it shows.
struct Span {
    float from, to;
    float uvFrom, uvTo;
    bool isBorder;
};

struct SpanSource {
    float start, size;      // position and size of the area to fill, along the axis
    float uvStart, uvSize;  // place of the sprite in its texture, from 0 to 1
    float naturalSize;      // size of the sprite in canvas units
    float borderBefore, borderAfter;
};

// Divides a sliced or tiled picture along one axis: the borders at both ends keep their width, and the middle between
// them is stretched or repeated.
std::vector<Span> Divide(const SpanSource& source, bool repeats) {
    const float borders = source.borderBefore + source.borderAfter;
    const float shrink = borders > source.size && borders > 0 ? source.size / borders : 1;
    const float before = source.borderBefore * shrink, after = source.borderAfter * shrink;
    const float uvPerUnit = source.naturalSize > 0 ? source.uvSize / source.naturalSize : 0;
    const float uvMiddle = source.uvStart + source.borderBefore * uvPerUnit;
    const float uvAfter = source.uvStart + source.uvSize - source.borderAfter * uvPerUnit;
    const float middle = source.start + before, end = source.start + source.size;

    std::vector<Span> spans;
    if (before > 0) spans.push_back({source.start, middle, source.uvStart, uvMiddle, true});
    const float room = end - after - middle, tile = source.naturalSize - borders;
    const int tiles = repeats && tile > 0 ? static_cast<int>(std::ceil(room / tile - 0.001f)) : 1;
    if (tiles > 1 && tiles <= kMaxTiles) {
        for (int i = 0; i < tiles; ++i) {
            const float from = middle + tile * static_cast<float>(i),
                        part = std::min((end - after - from) / tile, 1.0f);
            spans.push_back({from, from + tile * part, uvMiddle, uvMiddle + (uvAfter - uvMiddle) * part, false});
        }
    } else if (room > 0) {
        const float part = repeats && tile > 0 ? std::min(room / tile, 1.0f) : 1;
        spans.push_back({middle, end - after, uvMiddle, uvMiddle + (uvAfter - uvMiddle) * part, false});
    }
    if (after > 0) spans.push_back({end - after, end, uvAfter, source.uvStart + source.uvSize, true});
    return spans;
}

Vector2 PointIn(const Rect& rect, Vector2 part) {
    return {rect.x + rect.width * part.x, rect.y + rect.height * part.y};
}

// The visible part of a picture that is filled like a clock: the area of a unit square over which a hand sweeps while
// it turns around `center`.
struct Sweep {
    Vector2 center;
    float start, angle;  // degrees; a negative `angle` turns clockwise

    Vector2 PointAt(float degrees) const {
        const Vector2 direction(std::cos(degrees * kDegrees), std::sin(degrees * kDegrees));
        const Vector2 reach(direction.x > 0 ? 1 - center.x : center.x, direction.y > 0 ? 1 - center.y : center.y);
        return center + direction * reach / std::max(std::abs(direction.x), std::abs(direction.y));
    }
    // Returns the outline of the swept area without `center`: both ends, and the square's corners between them.
    std::vector<Vector2> Outline() const {
        std::vector<Vector2> points{PointAt(start)};
        const float turn = angle < 0 ? -1.0f : 1.0f;
        // The corners of the square are reached at 45, 135, 225 and 315 degrees, wherever `center` lies; see PointAt.
        const float sinceCorner = turn * start - 45;
        float swept = 90 * (std::floor(sinceCorner / 90) + 1) - sinceCorner;
        for (; swept < std::abs(angle); swept += 90) points.push_back(PointAt(start + turn * swept));
        points.push_back(PointAt(start + angle));
        return points;
    }
};

}  // namespace

// ---- Settings ----

void Image::SetSprite(Ref<Sprite> sprite) {
    if (sprite_ == sprite) return;
    sprite_ = std::move(sprite);
    LayoutChanged();
}

void Image::SetOverrideSprite(Ref<Sprite> sprite) {
    if (overrideSprite_ == sprite) return;
    overrideSprite_ = std::move(sprite);
    LayoutChanged();
}

void Image::SetType(Type type) {
    type_ = type;
    LayoutChanged();
}

void Image::SetKeepsAspect(bool keeps) {
    keepAspect_ = keeps;
    MeshChanged();
}

void Image::SetHasCenter(bool center) {
    center_ = center;
    MeshChanged();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (fillAmount_ == amount) return;
    fillAmount_ = amount;
    MeshChanged();
}

void Image::SetFill(Fill fill, Side start, bool clockwise) {
    fill_ = fill;
    fillStart_ = start;
    clockwise_ = clockwise;
    MeshChanged();
}

void Image::SetNaturalSize() {
    if (const auto sprite = ShownSprite()) GetRect().SetSize(sprite->NaturalSize());
}

Ref<Texture> Image::GetTexture() const {
    const auto& sprite = ShownSprite();
    return sprite ? sprite->texture : nullptr;
}

Vector2 Image::PreferredSize() {
    const auto& sprite = ShownSprite();
    if (!sprite) return Vector2(0);
    if (type_ == Type::Simple || type_ == Type::Filled) return sprite->NaturalSize();
    return Vector2(sprite->border.x + sprite->border.z, sprite->border.y + sprite->border.w) / sprite->pixelsPerUnit;
}

// ---- Mesh ----

void Image::BuildMesh(UIMesh& mesh) {
    const auto& sprite = ShownSprite();
    const bool hasPicture = sprite && sprite->texture;
    if (hasPicture && (type_ == Type::Sliced || type_ == Type::Tiled)) return BuildPieces(mesh, *sprite);
    const Rect place = hasPicture ? PlaceOf(*sprite) : GetRect().LocalRect();
    const Rect uv = hasPicture ? sprite->Coordinates() : Rect{0, 0, 1, 1};
    if (type_ == Type::Filled && fillAmount_ < 1)
        BuildFilled(mesh, place, uv);
    else
        mesh.AddQuad(place, uv, color_);
}

Rect Image::PlaceOf(const Sprite& sprite) const {
    Rect place = GetRect().LocalRect();
    const Vector2 natural = sprite.NaturalSize();
    if (!keepAspect_ || natural.x <= 0 || natural.y <= 0) return place;
    const float scale = std::min(place.width / natural.x, place.height / natural.y);
    const Vector2 size = natural * scale, free = Vector2(place.width, place.height) - size;
    const Vector2 start = Vector2(place.x, place.y) + free * GetRect().Pivot();
    return {start.x, start.y, size.x, size.y};
}

void Image::BuildPieces(UIMesh& mesh, const Sprite& sprite) const {
    const Rect place = GetRect().LocalRect(), uv = sprite.Coordinates();
    const Vector2 natural = sprite.NaturalSize();
    const Vector4 border = sprite.border / sprite.pixelsPerUnit;
    const bool repeats = type_ == Type::Tiled;
    const auto columns = Divide({place.x, place.width, uv.x, uv.width, natural.x, border.x, border.z}, repeats);
    const auto rows = Divide({place.y, place.height, uv.y, uv.height, natural.y, border.y, border.w}, repeats);
    for (const Span& row : rows)
        for (const Span& column : columns) {
            if (!center_ && !row.isBorder && !column.isBorder) continue;
            mesh.AddQuad({column.from, row.from, column.to - column.from, row.to - row.from},
                         {column.uvFrom, row.uvFrom, column.uvTo - column.uvFrom, row.uvTo - row.uvFrom}, color_);
        }
}

void Image::BuildFilled(UIMesh& mesh, const Rect& place, const Rect& uv) const {
    if (fillAmount_ <= 0) return;
    if (fill_ == Fill::Horizontal || fill_ == Fill::Vertical) {
        const bool isHorizontal = fill_ == Fill::Horizontal;
        const Vector2 size = isHorizontal ? Vector2(fillAmount_, 1) : Vector2(1, fillAmount_);
        const bool isMirrored = isHorizontal && Mirror::Holds(GetRect());
        const bool fromEnd = (fillStart_ == (isHorizontal ? Side::Right : Side::Top)) != isMirrored;
        const Vector2 start = fromEnd ? Vector2(1) - size : Vector2(0);
        const auto cut = [&](const Rect& rect) {
            const Vector2 from = PointIn(rect, start);
            return Rect{from.x, from.y, rect.width * size.x, rect.height * size.y};
        };
        return mesh.AddQuad(cut(place), cut(uv), color_);
    }

    // kSides and kCorners are in the order left, bottom, right, top: the middle of each side, and the corner after it,
    // counter-clockwise.
    static constexpr std::array<Vector2, 4> kSides{{{0, 0.5f}, {0.5f, 0}, {1, 0.5f}, {0.5f, 1}}};
    static constexpr std::array<Vector2, 4> kCorners{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
    const auto side = static_cast<size_t>(fillStart_);
    const float quarter = 90 * static_cast<float>(side);
    Sweep sweep{Vector2(0.5f), 180 + quarter, 360};
    if (fill_ == Fill::Half) sweep = {kSides[side], quarter - 90, 180};
    if (fill_ == Fill::Quarter) sweep = {kCorners[side], quarter, 90};
    if (clockwise_) sweep = {sweep.center, sweep.start + sweep.angle, -sweep.angle};
    sweep.angle *= fillAmount_;

    const auto add = [&](Vector2 part) {
        mesh.vertices.push_back({Vector3(PointIn(place, part), 0), color_, PointIn(uv, part)});
    };
    add(sweep.center);
    for (const Vector2 point : sweep.Outline()) add(point);
    for (uint32_t i = 2; i < mesh.vertices.size(); ++i) mesh.AddTriangle(0, i - 1, i);
}

}  // namespace engine
