#include "engine/canvas/RoundedPanel.h"

#include "engine/canvas/CardColor.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"

namespace engine {

BIND(RoundedPanel, radius_, frameWidth_, frameColor_, bottomColor_, shadow_, isCut_, texture_, focus_)

namespace {

constexpr float kSoftEdge = 1.2f;   // units over which the edge fades out, to hide the steps between pixels
constexpr float kUnitsPerStep = 3;  // units of a corner's radius for each step of its curve
// 2 - √2: for each unit by which an outline lies further inside, the sides of its cut corners get shorter by this.
constexpr float kCut = 0.586f;
// `kShadowAlpha`: opacity of the shadow at the panel's edge. `kShadowFall`: how far the shadow is moved down, as a
// share of the shadow's width.
constexpr float kShadowAlpha = 0.42f, kShadowFall = 0.35f;

// Builds the mesh of a panel from closed outlines that lie inside one another like rings. Triangles join each outline
// to the previous one.
class Rings {
public:
    // `shown` is the part of the picture that is shown, in shares of the picture.
    Rings(UIMesh& mesh, const Rect& place, float radius, bool isCut, const Rect& shown)
        : mesh_(mesh),
          place_(place),
          shown_(shown),
          halfSize_(std::min(place.width, place.height) / 2),
          radius_(std::clamp(radius, 0.0f, halfSize_)),
          isCut_(isCut),
          steps_(isCut         ? 1
                 : radius_ > 0 ? std::clamp(static_cast<int>(radius_ / kUnitsPerStep), 3, 12)
                               : 0),
          size_(static_cast<uint32_t>(4 * (steps_ + 1))) {}

    void Add(float inset, const auto& colorAt, float fall = 0) {
        const auto first = static_cast<uint32_t>(mesh_.vertices.size());
        inset = std::min(inset, halfSize_);
        const float bend = std::max(radius_ - inset * (isCut_ ? kCut : 1), 0.0f), toCenter = inset + bend;
        for (int corner = 0; corner < 4; ++corner) {
            const bool isRight = corner == 0 || corner == 3, isTop = corner < 2;
            const Vector2 center(isRight ? place_.Right() - toCenter : place_.x + toCenter,
                                 isTop ? place_.Top() - toCenter : place_.y + toCenter);
            for (int step = 0; step <= steps_; ++step) {
                const float part = steps_ > 0 ? static_cast<float>(step) / static_cast<float>(steps_) : 0;
                const float angle = (static_cast<float>(corner) + part) * 90 * kDegrees;
                const Vector2 point = center + bend * Vector2(std::cos(angle), std::sin(angle));
                mesh_.vertices.push_back({{point.x, point.y - fall, 0}, colorAt(point), PictureAt(point)});
            }
        }
        if (first == 0) return;
        for (uint32_t i = 0; i < size_; ++i) {
            const uint32_t next = (i + 1) % size_, outer = first - size_;
            mesh_.AddTriangle(outer + i, outer + next, first + next);
            mesh_.AddTriangle(first + next, first + i, outer + i);
        }
    }

    void FillLast() {
        const auto last = static_cast<uint32_t>(mesh_.vertices.size()) - size_;
        for (uint32_t i = 2; i < size_; ++i) mesh_.AddTriangle(last, last + i - 1, last + i);
    }

private:
    Vector2 PictureAt(Vector2 point) const {
        return {shown_.x + (point.x - place_.x) / place_.width * shown_.width,
                shown_.y + (point.y - place_.y) / place_.height * shown_.height};
    }

    UIMesh& mesh_;
    const Rect place_;
    const Rect shown_;
    const float halfSize_, radius_;
    const bool isCut_;
    const int steps_;  // number of steps in each corner's curve
    const uint32_t size_;
};

void RebuildTexts(SceneObject& object) {
    for (Component* component : object.Components())
        if (auto* text = dynamic_cast<Text*>(component)) text->MeshChanged();
    for (SceneObject* child : object.Children())
        if (child->IsActive()) RebuildTexts(*child);
}

}  // namespace

void RoundedPanel::SetShadow(float width) {
    shadow_ = width;
    MeshChanged();
}

void RoundedPanel::SetTexture(Ref<Texture> texture) {
    texture_ = std::move(texture);
    MeshChanged();
}

void RoundedPanel::MeshChanged() {
    Graphic::MeshChanged();
    // Texts on the panel may need another colour now. Those beside it stand on it, too, if it covers its parent, as the
    // mark of a selected cell does; and so on upwards.
    const Vector2 size = GetRect().Size() * 1.1f;
    SceneObject* covered = &Owner();
    for (auto parent = covered->Parent(); parent && parent->Rect(); parent = parent->Parent()) {
        if (parent->Rect()->Width() > size.x || parent->Rect()->Height() > size.y) break;
        covered = &*parent;
    }
    RebuildTexts(*covered);
}

void RoundedPanel::BuildMesh(UIMesh& mesh) {
    const Rect place = GetRect().LocalRect();
    if (std::min(place.width, place.height) <= 0) return;
    Rect shown{0, 0, 1, 1};
    if (texture_) {
        const auto width = static_cast<float>(texture_->Width()), height = static_cast<float>(texture_->Height());
        const float wider = place.width / place.height / (width / height);
        shown.width = std::min(wider, 1.0f);
        shown.height = std::min(1 / wider, 1.0f);
        shown.x = (1 - shown.width) / 2;
        shown.y = (1 - shown.height) * focus_;
    }
    Rings rings(mesh, place, radius_, isCut_, shown);

    const auto cards = Owner().GetComponentInParents<CardColor>();
    const Color color = cards && cards->usual == color_ ? cards->here : color_;
    const auto fill = [&](Vector2 point) {
        const float height = std::clamp((point.y - place.y) / place.height, 0.0f, 1.0f);
        const auto mix = [&](float bottom) { return bottom + (1 - bottom) * height; };
        return color * Color{mix(bottomColor_.r), mix(bottomColor_.g), mix(bottomColor_.b), mix(bottomColor_.a)};
    };
    const auto frame = [&](Vector2) { return frameColor_; };
    const auto faded = [](const auto& colorAt) { return [&](Vector2 point) { return colorAt(point).WithAlpha(0); }; };

    // A panel without rounded corners gets a hard edge, because it may be a background that has to reach the edge of
    // the screen.
    const float soft = radius_ > 0 ? kSoftEdge : 0;
    const auto shade = [&](float part) {
        return [alpha = part * kShadowAlpha * color_.a](Vector2) { return Color{0, 0, 0, alpha}; };
    };
    if (shadow_ > 0) {
        rings.Add(-shadow_, shade(0), shadow_ * kShadowFall);
        rings.Add(-shadow_ / 2, shade(0.3f), shadow_ * kShadowFall / 2);
        rings.Add(0, shade(1));
    }
    if (frameWidth_ > 0) {
        if (soft > 0 && shadow_ == 0) rings.Add(0, faded(frame));
        rings.Add(soft, frame);
        rings.Add(std::max(frameWidth_, soft), frame);
        rings.Add(frameWidth_ + soft, fill);
    } else {
        if (soft > 0 && shadow_ == 0) rings.Add(0, faded(fill));
        rings.Add(soft, fill);
    }
    rings.FillLast();
}

}  // namespace engine
