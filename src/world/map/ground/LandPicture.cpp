#include "world/map/ground/LandPicture.h"

#include "world/map/ground/Landscape.h"

BIND(LandPicture)

namespace {

constexpr int kPixels = 256, kRowsEachFrame = 4;

// The colours of shaders/WorldGround.glsl
constexpr Vector3 kMoss{0.3f, 0.54f, 0.4f}, kMeadow{0.48f, 0.64f, 0.31f}, kHeath{0.59f, 0.51f, 0.57f},
    kSteppe{0.76f, 0.64f, 0.38f}, kAsh{0.19f, 0.17f, 0.21f}, kWater{0.33f, 0.62f, 0.72f};
// Half the width of the transition between two regions, in units of warmth and dryness.
constexpr float kBorder = 0.06f;
// Share of the small patches in the regions. With all of them, and with rivers, the whole land would be a mottle.
constexpr float kPatches = 0.25f;
// Depth of the lakes in units of `aboveWater`. Only the sea is deeper. Lakes aren't painted: they would be mere specks.
constexpr float kDeepest = 2.4f;

Vector3 ColorOf(const Landscape::Spot& spot) {
    if (spot.inBlackLand > 0) return kAsh;
    const float warm = glm::smoothstep(-kBorder, kBorder, Lerp(spot.warmthAround, spot.warmth, kPatches));
    const float dry = glm::smoothstep(-kBorder, kBorder, Lerp(spot.drynessAround, spot.dryness, kPatches));
    const Vector3 ground = glm::mix(glm::mix(kMoss, kMeadow, warm), glm::mix(kHeath, kSteppe, warm), dry);
    return glm::mix(kWater, ground * (1.15f * spot.light), glm::smoothstep(-kDeepest - 1, -kDeepest, spot.aboveWater));
}

}  // namespace

void LandPicture::OnCreate() {
    instance_ = this;
    picture_ = MakeRef<Texture>(kPixels, kPixels);
    picture_->hasSmallerCopies = true;
}

void LandPicture::OnFrame() { PaintRows(kRowsEachFrame); }

const Ref<Texture>& LandPicture::Get() {
    PaintRows(kPixels);
    return picture_;
}

void LandPicture::PaintRows(int count) {
    if (painted_ == kPixels) return;
    const Landscape land;
    constexpr float kStep = static_cast<float>(kTiles) / kPixels;
    uint8_t* pixel = &picture_->Edit()[static_cast<size_t>(painted_) * kPixels * picture_->PixelSize()];
    for (const int end = std::min(painted_ + count, kPixels); painted_ < end; ++painted_)
        for (int column = 0; column < kPixels; ++column, pixel += picture_->PixelSize()) {
            const Vector2 place = Vector2(column, kPixels - 1 - painted_) + 0.5f;
            const Vector3 color = glm::clamp(ColorOf(land.At(place * kStep)), 0.f, 1.f) * 255.f;
            for (int part = 0; part < 3; ++part) pixel[part] = static_cast<uint8_t>(color[part]);
            pixel[3] = 255;
        }
    if (painted_ == kPixels) picture_->Apply();
}
