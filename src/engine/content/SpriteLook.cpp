#include "engine/content/SpriteLook.h"

#include "engine/text/Font.h"

namespace engine {

BIND(SpriteLook, glyph, glyphSize, color, portrait, portraitPart, portraitTurn, portraitPaint, portraitMood,
     portraitHolds, frame, top, bottom, line, lineWidth, radius, badge, badgeColor, corner, width, height, border)

namespace {

constexpr const char* kIconFont = "Material Design Icons";
// Some characters exist as a letter and as an emoji. Followed by this invisible character, they are shown as an emoji.
constexpr const char* kInColors = "\uFE0F";
constexpr float kSheen = 0.14f;  // share of white in a sprite's frame along its upper edge
constexpr Color kCornerColor{1, 1, 1, 1};
constexpr Color kShadow{0, 0, 0, 0.45f};

// Radius of a badge and size of the glyph in it, as shares of the sprite's height.
constexpr float kBadgeRadius = 0.23f, kBadgeGlyph = 0.32f;
constexpr Color kBadgeGround{0.06f, 0.1f, 0.16f, 0.92f}, kBadgeLine{0.55f, 0.68f, 0.8f, 1};

using Outline = std::vector<Vector2>;  // corners of a frame, as shares of the sprite's width and height; y downwards

Outline OutlineOf(SpriteLook::Frame frame) {
    switch (frame) {
        case SpriteLook::Frame::Cut: return {{0.14f, 0}, {1, 0}, {1, 0.86f}, {0.86f, 1}, {0, 1}, {0, 0.14f}};
        case SpriteLook::Frame::Hexagon:
            return {{0.5f, 0}, {0.95f, 0.25f}, {0.95f, 0.75f}, {0.5f, 1}, {0.05f, 0.75f}, {0.05f, 0.25f}};
        case SpriteLook::Frame::Diamond: return {{0.5f, 0}, {1, 0.5f}, {0.5f, 1}, {0, 0.5f}};
        case SpriteLook::Frame::Shield:
            return {{0.5f, 0}, {0.94f, 0.12f}, {0.92f, 0.6f}, {0.74f, 0.84f},
                    {0.5f, 1}, {0.26f, 0.84f}, {0.08f, 0.6f}, {0.06f, 0.12f}};
        default: return {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    }
}

// Returns the distance from a point to the polygon's edge, in pixels; negative inside.
float DistanceTo(const Outline& corners, Vector2 point) {
    float nearest = 1e9f;
    bool isInside = false;
    for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
        const Vector2 edge = corners[j] - corners[i], way = point - corners[i];
        const Vector2 gap = way - edge * std::clamp(glm::dot(way, edge) / glm::dot(edge, edge), 0.0f, 1.0f);
        nearest = std::min(nearest, glm::dot(gap, gap));
        if ((corners[i].y > point.y) != (corners[j].y > point.y) &&
            point.x < edge.x * (point.y - corners[i].y) / edge.y + corners[i].x)
            isInside = !isInside;
    }
    return std::sqrt(nearest) * (isInside ? -1.0f : 1.0f);
}

Color Mix(Color from, Color to, float part) {
    const auto mix = [part](float a, float b) { return a + (b - a) * part; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}

// The pixels of a sprite that is being drawn, and the functions that paint on them.
class Painting {
public:
    Painting(int width, int height) : width_(width), height_(height), colors_(width * height, Color{0, 0, 0, 0}) {}

    // Lays a colour over a pixel; `cover` is the share of the pixel that it covers, 0 to 1.
    void Paint(int x, int y, Color color, float cover) {
        if (cover <= 0 || x < 0 || y < 0 || x >= width_ || y >= height_) return;
        Color& below = colors_[y * width_ + x];
        const float alpha = color.a * std::min(cover, 1.0f);
        if (alpha <= 0) return;
        if (alpha >= 1 || below.a <= 0) {
            below = {color.r, color.g, color.b, alpha};
            return;
        }
        const float rest = below.a * (1 - alpha);
        const float whole = alpha + rest;
        below = {(color.r * alpha + below.r * rest) / whole, (color.g * alpha + below.g * rest) / whole,
                 (color.b * alpha + below.b * rest) / whole, whole};
    }

    void PaintFrame(const SpriteLook& look) {
        const Vector2 size(width_, height_);
        const float margin = 1, radius = look.frame == SpriteLook::Frame::Circle ? 0 : look.radius;
        Outline corners = OutlineOf(look.frame);
        // Moves the corners inwards by the radius. All points at the distance `radius` around the smaller polygon then
        // form an outline with rounded corners.
        for (Vector2& corner : corners) corner = margin + radius + corner * (size - 2 * (margin + radius));
        for (int y = 0; y < height_; ++y)
            for (int x = 0; x < width_; ++x) {
                const Vector2 point(x + 0.5f, y + 0.5f);
                const float distance = look.frame == SpriteLook::Frame::Circle
                                           ? glm::length(point - size / 2.0f) - std::min(size.x, size.y) / 2 + margin
                                           : DistanceTo(corners, point) - radius;
                if (distance > 1) continue;
                const float down = point.y / size.y;
                Color fill = Mix(look.top, look.bottom, down);
                fill = Mix(fill, Color{1, 1, 1, fill.a}, kSheen * std::max(0.0f, 1 - 3 * down));
                Paint(x, y, fill, 0.5f - distance);
                if (look.lineWidth > 0)
                    Paint(x, y, look.line, std::min(0.5f - distance, distance + look.lineWidth + 0.5f));
            }
    }

    void PaintDisc(Vector2 middle, float radius, Color color) {
        for (int y = 0; y < height_; ++y)
            for (int x = 0; x < width_; ++x)
                Paint(x, y, color, radius - glm::length(Vector2(x + 0.5f, y + 0.5f) - middle));
    }

    // Paints a glyph centred on a point, with a soft shadow below it.
    void PaintGlyph(const GlyphPicture& glyph, Vector2 middle, Color color) {
        const int left = static_cast<int>(std::lround(middle.x - glyph.width / 2.0f));
        const int top = static_cast<int>(std::lround(middle.y - glyph.height / 2.0f));
        const int drop = std::max(1, height_ / 48);
        const auto forEach = [&](const auto& paint) {
            for (int y = 0; y < glyph.height; ++y)
                for (int x = 0; x < glyph.width; ++x)
                    paint(left + x, top + y, &glyph.pixels[(y * glyph.width + x) * (glyph.isColored ? 4 : 1)], y);
        };
        forEach([&](int x, int y, const uint8_t* pixel, int) {
            Paint(x, y + drop, kShadow, pixel[glyph.isColored ? 3 : 0] / 255.0f);
        });
        forEach([&](int x, int y, const uint8_t* pixel, int row) {
            if (glyph.isColored)
                Paint(x, y, {pixel[0] / 255.0f, pixel[1] / 255.0f, pixel[2] / 255.0f, 1}, pixel[3] / 255.0f);
            else  // a glyph of one colour gets darker towards the bottom, so that it doesn't look flat
                Paint(x, y, Mix(color, color * Color{0.72f, 0.72f, 0.76f, 1}, static_cast<float>(row) / glyph.height),
                      pixel[0] / 255.0f);
        });
    }

    // Paints the portrait into the middle of the picture, in its full height; with `isCutToFrame`, not outside the
    // frame. The portrait has more pixels than the picture, so several of them are averaged for each pixel.
    void PaintPortrait(const GlyphPicture& portrait, bool isCutToFrame) {
        const int fineness = portrait.height / height_, width = portrait.width / fineness;
        const int left = (width_ - width) / 2;
        for (int y = 0; y < height_; ++y)
            for (int x = std::max(left, 0); x < std::min(left + width, width_); ++x) {
                Vector4 sum(0);  // sum of the portrait's pixels, whose colours are already multiplied by their opacity
                for (int i = 0; i < fineness * fineness; ++i) {
                    const int row = y * fineness + i / fineness, column = (x - left) * fineness + i % fineness;
                    const uint8_t* pixel = &portrait.pixels[(row * portrait.width + column) * 4];
                    sum += Vector4(pixel[0], pixel[1], pixel[2], pixel[3]);
                }
                if (sum.a <= 0) continue;
                const float alpha = sum.a / static_cast<float>(255 * fineness * fineness);
                const Vector4 color = sum / sum.a;
                Paint(x, y, {color.r, color.g, color.b, 1}, isCutToFrame ? alpha * colors_[y * width_ + x].a : alpha);
            }
    }

    std::vector<uint8_t> Bytes() const {
        std::vector<uint8_t> bytes;
        bytes.reserve(colors_.size() * 4);
        for (const Color& color : colors_)
            for (const float channel : {color.r, color.g, color.b, color.a})
                bytes.push_back(static_cast<uint8_t>(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f));
        return bytes;
    }

private:
    int width_, height_;
    std::vector<Color> colors_;
};

GlyphPicture DrawGlyph(const std::string& glyph, float pixels) {
    GlyphPicture icon = Font::Find(kIconFont).DrawNamed(glyph, pixels);
    if (!icon.pixels.empty()) return icon;
    const bool isLetter = glyph.size() == 1;
    return Font::Find().Draw(isLetter ? glyph : glyph + kInColors, pixels);
}

void PaintBadge(Painting& painting, const SpriteLook& look) {
    const auto height = static_cast<float>(look.height);
    const float size = height * (look.portrait.empty() ? 1 : 0.72f);  // smaller on a portrait, to leave the face free
    const float radius = size * kBadgeRadius;
    const Vector2 middle(radius, height - radius);
    painting.PaintDisc(middle, radius, kBadgeLine);
    painting.PaintDisc(middle, radius - std::max(1.0f, size / 50), kBadgeGround);
    painting.PaintGlyph(DrawGlyph(look.badge, size * kBadgeGlyph), middle, look.badgeColor);
}

// Paints the corner's text: a line of plain letters that ends in the lower right corner.
void PaintCorner(Painting& painting, const SpriteLook& look) {
    const Font& font = Font::Find();
    const float size = static_cast<float>(look.height) * 0.26f;
    float right = static_cast<float>(look.width) * 0.9f;
    for (size_t i = look.corner.size(); i-- > 0;) {
        const GlyphPicture letter = font.Draw(look.corner.substr(i, 1), size);
        const auto width = static_cast<float>(letter.width), height = static_cast<float>(letter.height);
        const Vector2 middle(right - width / 2, static_cast<float>(look.height) * 0.92f - height / 2);
        // A single letter gets a dark disc behind it, because a portrait can be as light as the letter.
        if (look.corner.size() == 1) painting.PaintDisc(middle, size * 0.55f, kBadgeGround);
        painting.PaintGlyph(letter, middle, kCornerColor);
        right -= static_cast<float>(
            font.Advance(static_cast<char16_t>(look.corner[i]), static_cast<int>(size), FontStyle::Bold));
    }
}

}  // namespace

bool IsGlyph(const std::string& glyph) {
    const bool isWord = glyph.size() > 1 && static_cast<unsigned char>(glyph[0]) < 0x80;
    return !isWord || Font::Find(kIconFont).HasNamed(glyph);
}

std::vector<uint8_t> DrawSprite(const SpriteLook& look, const GlyphPicture* portrait) {
    Painting painting(look.width, look.height);
    if (look.frame != SpriteLook::Frame::None) painting.PaintFrame(look);
    const Vector2 size(look.width, look.height);
    if (portrait)
        painting.PaintPortrait(*portrait, look.frame != SpriteLook::Frame::None);
    else if (!look.glyph.empty())
        painting.PaintGlyph(DrawGlyph(look.glyph, size.y * look.glyphSize), size / 2.0f, look.color);
    if (!look.badge.empty()) PaintBadge(painting, look);
    if (!look.corner.empty()) PaintCorner(painting, look);
    return painting.Bytes();
}

}  // namespace engine
