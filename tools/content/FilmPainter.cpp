#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "FilmLook.h"

namespace {

constexpr float kPictureWidth = 1920;  // in the film's own units
constexpr float kFlickersPerSecond = 11;

using Placement = glm::mat3;  // converts a part's own coordinates to pixels

Placement Place(Vector2 at, float degrees, Vector2 size) {
    const float turn = degrees * kDegrees, cosine = std::cos(turn), sine = std::sin(turn);
    return {cosine * size.x, sine * size.x, 0, -sine * size.y, cosine * size.y, 0, at.x, at.y, 1};
}

Vector2 Through(const Placement& place, Vector2 point) { return Vector2(place * Vector3(point, 1)); }

// Returns a pseudo-random value from 0 to 1 that only depends on `number`.
float Chance(uint32_t number) {
    number = (number ^ 61) ^ (number >> 16);
    number *= 9;
    number ^= number >> 4;
    number *= 0x27D4EB2D;
    number ^= number >> 15;
    return static_cast<float>(number) / 4294967296.0f;
}

uint8_t ToByte(float channel) { return static_cast<uint8_t>(std::clamp(channel, 0.0f, 255.0f) + 0.5f); }

enum class Cover { Hides, AddsLight };  // how a colour changes the pixels behind it

// Paints filled shapes and soft discs over each other.
class Painter {
public:
    Painter(int width, int height, std::vector<uint8_t> ground)
        : width_(width), height_(height), pixels_(std::move(ground)) {
        pixels_.resize(4u * width * height);
        if (FT_Init_FreeType(&shapes_)) throw std::runtime_error("FreeType does not start");
    }
    ~Painter() { FT_Done_FreeType(shapes_); }
    Painter(const Painter&) = delete;

    void Fill(const std::vector<Vector2>& corners, const Placement& place, Color top, Color bottom) {
        Filling filling{this, top, bottom};
        std::vector<FT_Vector> points;
        points.reserve(corners.size());
        for (const Vector2 corner : corners) {
            const Vector2 pixel = Through(place, corner);
            filling.upper = std::min(filling.upper, pixel.y);
            filling.lower = std::max(filling.lower, pixel.y);
            // In 64ths of a pixel, for FreeType.
            points.push_back({std::lround(pixel.x * 64), std::lround(pixel.y * 64)});
        }
        // The types of these fields differ between the releases of FreeType.
        std::vector<std::decay_t<decltype(*FT_Outline::tags)>> kinds(points.size(), FT_CURVE_TAG_ON);
        auto last = static_cast<std::decay_t<decltype(*FT_Outline::contours)>>(points.size() - 1);
        FT_Outline shape{};
        shape.n_contours = 1;
        shape.n_points = static_cast<short>(points.size());
        shape.points = points.data();
        shape.tags = kinds.data();
        shape.contours = &last;
        FT_Raster_Params way{};
        way.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT | FT_RASTER_FLAG_CLIP;
        way.gray_spans = &FillRow;
        way.user = &filling;
        way.clip_box = {0, 0, width_, height_};
        FT_Outline_Render(shapes_, &shape, &way);
    }

    // Adds the light of a disc that fades towards its edge.
    void Glow(const Placement& place, float radius, Color color) {
        const glm::mat2 toPixels = glm::mat2(place) * radius;
        if (std::abs(glm::determinant(toPixels)) < 0.01f) return;
        const glm::mat2 toDisc = glm::inverse(toPixels);
        const Vector2 middle(place[2]);
        const Vector2 reach(std::hypot(toPixels[0].x, toPixels[1].x), std::hypot(toPixels[0].y, toPixels[1].y));
        const int left = std::max(0, static_cast<int>(middle.x - reach.x)), right = End(middle.x + reach.x, width_);
        const int bottom = End(middle.y + reach.y, height_);
        for (int y = std::max(0, static_cast<int>(middle.y - reach.y)); y < bottom; ++y)
            for (int x = left; x < right; ++x) {
                const Vector2 way = toDisc * (Vector2(x + 0.5f, y + 0.5f) - middle);
                const float inside = 1 - glm::dot(way, way);
                if (inside > 0) Blend(x, y, color, inside * inside * color.a, Cover::AddsLight);
            }
    }

    std::vector<uint8_t> TakePixels() { return std::move(pixels_); }

private:
    struct Filling {
        Painter* painter;
        Color top, bottom;
        float upper = 1e9f, lower = -1e9f;
    };

    static int End(float last, int most) { return std::min(most, static_cast<int>(std::max(last, 0.0f)) + 1); }

    static void FillRow(int y, int count, const FT_Span* spans, void* user) {
        const auto& [painter, top, bottom, upper, lower] = *static_cast<Filling*>(user);
        const float down = (static_cast<float>(y) + 0.5f - upper) / std::max(lower - upper, 1.0f);
        const Color color{Lerp(top.r, bottom.r, down), Lerp(top.g, bottom.g, down), Lerp(top.b, bottom.b, down),
                          Lerp(top.a, bottom.a, down)};
        for (const FT_Span& span : std::span(spans, static_cast<size_t>(count)))
            for (int x = span.x; x < span.x + span.len; ++x)
                painter->Blend(x, y, color, color.a * static_cast<float>(span.coverage) / 255, Cover::Hides);
    }

    void Blend(int x, int y, const Color& color, float part, Cover cover) {
        uint8_t* pixel = &pixels_[4 * (static_cast<size_t>(y) * width_ + x)];
        const float rest = cover == Cover::AddsLight ? 1 : 1 - part;
        pixel[0] = ToByte(pixel[0] * rest + color.r * 255 * part);
        pixel[1] = ToByte(pixel[1] * rest + color.g * 255 * part);
        pixel[2] = ToByte(pixel[2] * rest + color.b * 255 * part);
        pixel[3] = 255;
    }

    FT_Library shapes_ = nullptr;
    int width_, height_;
    std::vector<uint8_t> pixels_;
};

// The values that a part takes over from the group around it.
struct Surroundings {
    Placement place;
    float time = 0, end = 0;  // seconds since it began, and when it ends
    float opacity = 1;
};

// Calculates where each part of the film is at a moment, and paints it.
class Projection {
public:
    explicit Projection(Painter& painter) : painter_(painter) {}

    void Show(const FilmPart& part, const Surroundings& around) {
        const float life = (part.until > 0 ? part.until : around.end) - part.from, age = around.time - part.from;
        if (age < 0 || age >= life) return;
        for (int number = 0; number < part.times; ++number)
            ShowOne(part, number, {around.place, age, life, around.opacity});
    }

private:
    // Paints one of the part's copies. `now.time` counts from the beginning of the part.
    void ShowOne(const FilmPart& part, int number, Surroundings now) {
        const auto chance = [&](uint32_t what) {
            return Chance(static_cast<uint32_t>(number) * 31 + what + static_cast<uint32_t>(part.times) * 1009);
        };
        const auto done = static_cast<float>(engine::Eased(part.ease, now.time / now.end));
        const Vector2 at = part.at + part.move * done + part.scatter * (Vector2(chance(1), chance(2)) - 0.5f);
        const Vector2 size = part.size * std::pow(part.grow, done) * (1 - part.vary * chance(3));
        now.place = now.place * Place(at, part.angle, size);
        if (part.out > 0) now.opacity *= std::min(1.0f, (now.end - now.time) / part.out);
        if (part.flicker > 0)
            now.opacity *= 1 - part.flicker * chance(4 + static_cast<uint32_t>(now.time * kFlickersPerSecond) * 7919);
        if (part.in > 0) now.opacity *= std::min(1.0f, now.time / part.in);
        Draw(part, now);
    }

    void Draw(const FilmPart& part, const Surroundings& now) {
        if (now.opacity <= 0) return;
        const Color seen{1, 1, 1, now.opacity};
        if (part.kind == FilmPart::Kind::Shape && !part.points.empty())
            painter_.Fill(part.points, now.place, part.color * seen, part.bottomColor * seen);
        if (part.kind == FilmPart::Kind::Light) painter_.Glow(now.place, part.radius, part.color * seen);
        for (const FilmPart& inner : part.parts) Show(inner, now);
    }

    Painter& painter_;
};

}  // namespace

std::vector<uint8_t> PaintFilm(const FilmLook& film, float time, int width, int height, std::vector<uint8_t> ground) {
    Painter painter(width, height, std::move(ground));
    const float scale = static_cast<float>(width) / kPictureWidth;
    const Vector2 middle(static_cast<float>(width) / 2, static_cast<float>(height) / 2);
    Projection(painter).Show(film.whole, {Place(middle, 0, {scale, -scale}), time, film.length});
    return painter.TakePixels();
}
