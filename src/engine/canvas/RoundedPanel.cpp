#include "engine/canvas/RoundedPanel.h"

#include "engine/canvas/UIRect.h"

namespace engine {

BIND(RoundedPanel, radius_, frameWidth_, frameColor_, bottomColor_, shadow_, isCut_)

namespace {

constexpr float kSoftEdge = 1.2f;   // over so many units its edge fades out, which hides the steps of the pixels
constexpr float kUnitsPerStep = 3;  // of a corner's curve
constexpr float kCut = 0.586f;      // by so much of its distance from the edge a straight corner is shorter inside
constexpr float kShadowAlpha = 0.42f, kShadowFall = 0.35f;  // how dark it is at the edge, and how much lower it lies

}  // namespace

void RoundedPanel::SetRadius(float radius) {
    radius_ = radius;
    MeshChanged();
}

void RoundedPanel::SetFrame(float width, Color color) {
    frameWidth_ = width;
    frameColor_ = color;
    MeshChanged();
}

void RoundedPanel::SetBottomColor(Color color) {
    bottomColor_ = color;
    MeshChanged();
}

void RoundedPanel::SetShadow(float width) {
    shadow_ = width;
    MeshChanged();
}

// Rings from the outside to the inside, each at its distance from the edge, and the area within the last.
void RoundedPanel::BuildMesh(UIMesh& mesh) {
    const Rect place = GetRect().LocalRect();
    const float halfSize = std::min(place.width, place.height) / 2;
    if (halfSize <= 0) return;
    const float radius = std::clamp(radius_, 0.0f, halfSize);
    const int steps = isCut_ ? 1 : radius > 0 ? std::clamp(static_cast<int>(radius / kUnitsPerStep), 3, 12) : 0;
    const auto ringSize = static_cast<uint32_t>(4 * (steps + 1));

    const auto addRing = [&](float inset, const auto& colorAt, float fall = 0) {
        const auto first = static_cast<uint32_t>(mesh.vertices.size());
        inset = std::min(inset, halfSize);
        const float bend = std::max(radius - inset * (isCut_ ? kCut : 1), 0.0f), toCenter = inset + bend;
        for (int corner = 0; corner < 4; ++corner) {
            const bool isRight = corner == 0 || corner == 3, isTop = corner < 2;
            const Vector2 center(isRight ? place.Right() - toCenter : place.x + toCenter,
                                 isTop ? place.Top() - toCenter : place.y + toCenter);
            for (int step = 0; step <= steps; ++step) {
                const float part = steps > 0 ? static_cast<float>(step) / static_cast<float>(steps) : 0;
                const float angle = (static_cast<float>(corner) + part) * 90 * kDegrees;
                const Vector2 point = center + bend * Vector2(std::cos(angle), std::sin(angle));
                mesh.vertices.push_back({{point.x, point.y - fall, 0}, colorAt(point), Vector2(0.5f)});
            }
        }
        if (first == 0) return;
        for (uint32_t i = 0; i < ringSize; ++i) {
            const uint32_t next = (i + 1) % ringSize, outer = first - ringSize;
            mesh.AddTriangle(outer + i, outer + next, first + next);
            mesh.AddTriangle(first + next, first + i, outer + i);
        }
    };

    const auto fill = [&](Vector2 point) {
        const float height = std::clamp((point.y - place.y) / place.height, 0.0f, 1.0f);
        const auto mix = [&](float bottom) { return bottom + (1 - bottom) * height; };
        return color_ * Color{mix(bottomColor_.r), mix(bottomColor_.g), mix(bottomColor_.b), mix(bottomColor_.a)};
    };
    const auto frame = [&](Vector2) { return frameColor_.WithAlpha(frameColor_.a * color_.a); };
    const auto faded = [](const auto& colorAt) { return [&](Vector2 point) { return colorAt(point).WithAlpha(0); }; };

    // Without rounded corners it may be a background, which has to reach the very edge of the screen.
    const float soft = radius > 0 ? kSoftEdge : 0;
    const auto shade = [&](float part) {
        return [alpha = part * kShadowAlpha * color_.a](Vector2) { return Color{0, 0, 0, alpha}; };
    };
    if (shadow_ > 0) {
        addRing(-shadow_, shade(0), shadow_ * kShadowFall);
        addRing(-shadow_ / 2, shade(0.3f), shadow_ * kShadowFall / 2);
        addRing(0, shade(1));
    }
    if (frameWidth_ > 0) {
        if (soft > 0 && shadow_ == 0) addRing(0, faded(frame));
        addRing(soft, frame);
        addRing(std::max(frameWidth_, soft), frame);
        addRing(frameWidth_ + soft, fill);
    } else {
        if (soft > 0 && shadow_ == 0) addRing(0, faded(fill));
        addRing(soft, fill);
    }
    const auto last = static_cast<uint32_t>(mesh.vertices.size()) - ringSize;
    for (uint32_t i = 2; i < ringSize; ++i) mesh.AddTriangle(last, last + i - 1, last + i);
}

}  // namespace engine
