/*
 * Builds the logo's mesh from polygons instead of a picture. BuildMesh lines up the outlines of
 * the letters in units of one letter height, scales them into the rectangle, and then draws in two
 * passes: first all rims, then all edges and fronts. Outwards and Grown derive the rings around an
 * outline from its sides, and Painter turns rings and areas into tinted vertices. All of this
 * relies on outlines that run counter-clockwise.
 */
#include "ui/widgets/GameLogo.h"

#include <glm/geometric.hpp>

#include "engine/Polygon.h"

BIND(GameLogo)

namespace {

using Outline = std::vector<Vector2>;

// The colours of a letter: those of its front at the upper and lower end, and those of edges in the light and in
// shadow.
struct Paint {
    Color top, bottom, bright, dark;
};
constexpr Paint kIce{{0.98f, 0.99f, 1, 1}, {0.43f, 0.73f, 0.93f, 1}, {1, 1, 1, 1}, {0.11f, 0.32f, 0.55f, 1}};
constexpr Paint kGold{{1, 0.93f, 0.63f, 1}, {0.96f, 0.57f, 0.15f, 1}, {1, 0.98f, 0.86f, 1}, {0.59f, 0.25f, 0.06f, 1}};
constexpr Paint kCrystal{{0.8f, 1, 1, 1}, {0.24f, 0.75f, 0.94f, 1}, {1, 1, 1, 1}, {0.08f, 0.35f, 0.67f, 1}};
constexpr Color kRim{0.03f, 0.07f, 0.17f, 1};

// A letter of height 1. Each outline runs counter-clockwise. Small gaps connect the inner areas of letters with the
// outside, because the outlines have no holes.
struct Letter {
    // How far the next letter moves on, before the gap. An outline may reach past it: L has 0.62
    // but extends to 0.64.
    float width;
    std::vector<Outline> outlines;
    // Paint number i belongs to outline number i, so there must be at least as many paints as
    // outlines. The default covers letters of up to two parts.
    std::vector<Paint> paints{kIce, kIce};
};

const Letter& LetterFor(char name) {
    // Built once and kept, so the references and Paint pointers that BuildMesh takes from it stay
    // valid.
    static const std::map<char, Letter> letters = {
        {'K',
         {0.81f,
          {{{0, 0}, {0.22f, 0}, {0.22f, 1}, {0, 1}},
           {{0.275f, 0.5f}, {0.53f, 0}, {0.81f, 0}, {0.5f, 0.5f}, {0.77f, 1}, {0.5f, 1}}}}},
        {'A',
         {0.9f,
          {{{0, 0},
            {0.24f, 0},
            {0.45f, 0.66f},
            {0.539f, 0.38f},
            {0.416f, 0.38f},
            {0.359f, 0.2f},
            {0.596f, 0.2f},
            {0.66f, 0},
            {0.9f, 0},
            {0.57f, 1},
            {0.33f, 1}}}}},
        {'R',
         {0.8f,
          {{{0, 0},
            {0.22f, 0},
            {0.22f, 0.8f},
            {0.5f, 0.8f},
            {0.55f, 0.75f},
            {0.55f, 0.63f},
            {0.5f, 0.58f},
            {0.275f, 0.58f},
            {0.275f, 0.38f},
            {0.36f, 0.38f},
            {0.54f, 0},
            {0.8f, 0},
            {0.615f, 0.39f},
            {0.77f, 0.52f},
            {0.77f, 0.88f},
            {0.65f, 1},
            {0, 1}}}}},
        {'N',
         {0.82f,
          {{{0, 0},
            {0.22f, 0},
            {0.22f, 0.62f},
            {0.58f, 0},
            {0.82f, 0},
            {0.82f, 1},
            {0.6f, 1},
            {0.6f, 0.38f},
            {0.24f, 1},
            {0, 1}}}}},
        // Where the ship came down, a crystal rises.
        {'V',
         {0.96f,
          {{{0.48f, -0.34f}, {0.96f, 1}, {0.71f, 1}, {0.48f, 0.34f}, {0.25f, 1}, {0, 1}},
           {{0.48f, 0.6f}, {0.575f, 0.88f}, {0.48f, 1.3f}, {0.385f, 0.88f}}},
          {kGold, kCrystal}}},
        {'E',
         {0.66f,
          {{{0, 0},
            {0.66f, 0},
            {0.6f, 0.2f},
            {0.22f, 0.2f},
            {0.22f, 0.4f},
            {0.56f, 0.4f},
            {0.5f, 0.6f},
            {0.22f, 0.6f},
            {0.22f, 0.8f},
            {0.6f, 0.8f},
            {0.66f, 1},
            {0, 1}}}}},
        {'L', {0.62f, {{{0, 0}, {0.64f, 0}, {0.58f, 0.2f}, {0.22f, 0.2f}, {0.22f, 1}, {0, 1}}}}},
        {'D',
         {0.8f,
          {{{0, 0},
            {0.22f, 0},
            {0.22f, 0.8f},
            {0.52f, 0.8f},
            {0.58f, 0.74f},
            {0.58f, 0.26f},
            {0.52f, 0.2f},
            {0.275f, 0.2f},
            {0.275f, 0},
            {0.62f, 0},
            {0.8f, 0.18f},
            {0.8f, 0.82f},
            {0.62f, 1},
            {0, 1}}}}},
    };
    // Throws std::out_of_range for a character without an entry, so a new name may need new
    // letters above.
    return letters.at(name);
}

constexpr float kLowest = -0.34f, kHighest = 1.3f;  // the ends of the V and of its crystal
constexpr float kNarrow = 0.86f;                    // factor for the letters' widths
constexpr float kGap = 0.13f, kGapBesideV = 0.07f;  // space behind a letter
// Both are parts of the letter height and grow with the logo, unlike kSoftEdge below.
constexpr float kEdge = 0.05f, kRimWidth = 0.075f;  // widths of the cut edges and of the dark rim
constexpr float kSoftEdge = 1.2f;                   // units over which edges fade, to hide the steps between pixels
// Points up and to the left, as y grows upwards.
const Vector2 kToLight = glm::normalize(Vector2(-0.5f, 0.86f));

Color Mix(Color from, Color to, float part) {
    return {Lerp(from.r, to.r, part), Lerp(from.g, to.g, part), Lerp(from.b, to.b, part), Lerp(from.a, to.a, part)};
}

// Returns the direction out of the outline at the side that begins at this point.
Vector2 Outwards(const Outline& outline, size_t side) {
    // The last side leads back to the first point. Neighbouring points must differ, since a side
    // without length has no direction.
    const Vector2 way = glm::normalize(outline[(side + 1) % outline.size()] - outline[side]);
    // A quarter turn clockwise. The bottom side of a counter-clockwise outline runs along (1, 0),
    // which gives (0, -1), down and out of the letter.
    return {way.y, -way.x};
}

// Returns the outline with all sides moved outwards by `distance`. Sharp corners are shortened.
Outline Grown(const Outline& outline, float distance) {
    constexpr float kSharpest = 0.4f;
    // Works on a copy, because the directions of later sides must come from points that haven't
    // moved. The number and order of points stay the same, which FillRing needs; a negative
    // distance shrinks the outline.
    Outline grown = outline;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vector2 side = Outwards(outline, i);
        const Vector2 middle = glm::normalize(side + Outwards(outline, (i + outline.size() - 1) % outline.size()));
        // A corner must move further than its sides. At a right angle the dot product is 0.71, so
        // the point moves 1.41 times the distance. The limit of 0.4 stops sharp tips at 2.5 times.
        grown[i] += middle * (distance / std::max(glm::dot(middle, side), kSharpest));
    }
    return grown;
}

class Painter {
public:
    Painter(UIMesh& mesh, Color tint) : mesh_(mesh), tint_(tint) {}

    // Fills the ring between two outlines. `colorOf` returns the colour of a side.
    void FillRing(const Outline& inner, const Outline& outer, const auto& colorOf, float outerAlpha = 1) {
        // Pairs the points by index, so both outlines must have equally many.
        for (size_t i = 0; i < inner.size(); ++i) {
            const size_t next = (i + 1) % inner.size();
            // An outerAlpha of 0 lets the ring fade out towards its outer side.
            const Color color = colorOf(i), faded = color.WithAlpha(color.a * outerAlpha);
            mesh_.AddQuad(At(inner[i], color), At(inner[next], color), At(outer[next], faded), At(outer[i], faded));
        }
    }
    void Fill(const Outline& outline, const auto& colorAt) {
        // Taken before the points are added, because Triangulate counts from 0 within the outline
        // while the mesh already holds other vertices.
        const auto first = static_cast<uint32_t>(mesh_.vertices.size());
        for (const Vector2 point : outline) mesh_.vertices.push_back(At(point, colorAt(point)));
        for (const uint32_t corner : Triangulate(outline)) mesh_.indices.push_back(first + corner);
    }

private:
    // The tint multiplies each colour, so the colour and alpha of the element affect the whole
    // logo.
    UIVertex At(Vector2 point, Color color) const { return {Vector3(point, 0), color * tint_, Vector2(0.5f)}; }

    UIMesh& mesh_;
    Color tint_;
};

}  // namespace

void GameLogo::BuildMesh(UIMesh& mesh) {
    struct Piece {
        Outline outline;
        const Paint* paint;
    };
    std::vector<Piece> pieces;
    float width = 0;
    constexpr std::string_view kName = "KARNVELDE";
    for (size_t i = 0; i < kName.size(); ++i) {
        const Letter& letter = LetterFor(kName[i]);
        for (size_t part = 0; part < letter.outlines.size(); ++part) {
            pieces.push_back({letter.outlines[part], &letter.paints[part]});
            // Shifts first and narrows afterwards, so `width` stays in unnarrowed units until the
            // loop has ended.
            for (Vector2& point : pieces.back().outline) point.x = (point.x + width) * kNarrow;
        }
        // Applies to the V itself and to the letter before it, so both gaps around the V are the
        // smaller ones. Behind the last letter, substr gives an empty view, which is allowed.
        const bool isBesideV = kName[i] == 'V' || kName.substr(i + 1).starts_with('V');
        width += letter.width + (i + 1 == kName.size() ? 0 : isBesideV ? kGapBesideV : kGap);
    }
    // For this name, 7.95 * 0.86 = 6.84 letter heights.
    width *= kNarrow;

    const Rect room = GetRect().LocalRect();
    // The tighter direction decides, with room for the rim on both sides. In 700 x 200 units, the
    // width allows about 100 and the height about 112, so a letter becomes about 100 units high.
    const float scale =
        std::min(room.width / (width + 2 * kRimWidth), room.height / (kHighest - kLowest + 2 * kRimWidth));
    // Centres the whole span from the tip of the V to that of the crystal, so the baseline lies
    // 0.48 letter heights below the centre.
    const Vector2 origin = room.Center() - Vector2(width, kHighest + kLowest) * (scale / 2);
    for (Piece& piece : pieces)
        for (Vector2& point : piece.outline) point = origin + point * scale;

    Painter painter(mesh, GetColor());
    const auto rim = [](auto) { return kRim; };
    // The rims need a pass of their own: they are wider than half a gap, so they overlap, and a
    // later rim would cover the front of the letter before it.
    for (const Piece& piece : pieces) {
        const Outline edge = Grown(piece.outline, kRimWidth * scale);
        painter.FillRing(edge, Grown(piece.outline, kRimWidth * scale + kSoftEdge), rim, 0);
        painter.FillRing(piece.outline, edge, rim);
    }
    for (const auto& [outline, paint] : pieces) {
        const Outline front = Grown(outline, -kEdge * scale);
        const auto edge = [&](size_t side) {
            // Maps the dot product from -1..1 to 0..1. An upper side gets about 0.93 and is
            // bright, a right side 0.25, and a lower side 0.07.
            return Mix(paint->dark, paint->bright, glm::dot(Outwards(outline, side), kToLight) / 2 + 0.5f);
        };
        painter.FillRing(outline, Grown(outline, kSoftEdge), edge, 0);
        painter.FillRing(front, outline, edge);
        painter.Fill(front, [&](Vector2 point) {
            // Measured from the baseline over one letter height, not per outline, so the gradient
            // runs level through all letters.
            return Mix(paint->bottom, paint->top, InverseLerp(origin.y, origin.y + scale, point.y));
        });
    }
}
