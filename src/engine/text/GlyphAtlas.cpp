#include "engine/text/GlyphAtlas.h"

#include <bit>

#include "engine/Stage.h"
#include "engine/text/Text.h"

namespace engine {

namespace {

constexpr int kFirstSize = 1024, kLargestSize = 4096;
// Heights are rounded up to a multiple of this, so that more pictures fit into the same row.
constexpr int kShelfStep = 4;
constexpr int kGap = 1;  // empty pixels between pictures, so that a glyph doesn't show its neighbour's edge
// Frames. If the texture is full again this soon after unused characters were removed, it has to become larger.
constexpr int64_t kSoon = 60;

// Computes the hash by which the atlas finds the picture of a character again.
class Key {
public:
    void Add(uint64_t value) {  // mixes the value into the hash, as splitmix64 does
        value_ += value + 0x9e3779b97f4a7c15;
        value_ = (value_ ^ (value_ >> 30)) * 0xbf58476d1ce4e5b9;
        value_ = (value_ ^ (value_ >> 27)) * 0x94d049bb133111eb;
        value_ ^= value_ >> 31;
    }
    void Add(float a, float b) { Add(uint64_t(std::bit_cast<uint32_t>(a)) << 32 | std::bit_cast<uint32_t>(b)); }
    uint64_t Value() const { return value_; }

private:
    uint64_t value_ = 0;
};

// Creates a texture of transparent white, so that the edges of the pictures stay bright when they are stretched.
Ref<Texture> MakeTexture(int size) {
    const auto texture = MakeRef<Texture>(size, size);
    const std::span<uint8_t> pixels = texture->Edit();
    for (size_t i = 0; i < pixels.size(); i += 4) pixels[i] = pixels[i + 1] = pixels[i + 2] = 255;
    texture->Apply();
    return texture;
}

uint64_t KeyOf(const FontFile& font, std::span<const PlacedGlyph> glyphs, const GlyphLook& look) {
    Key key;
    const int flags = look.quarter << 2 | int(look.isBold) << 1 | int(look.isSlanted);
    key.Add(uint64_t(font.Id()) << 32 | uint64_t(flags));
    key.Add(look.size, 0);
    for (const PlacedGlyph& glyph : glyphs) {
        key.Add(glyph.index);
        if (glyph.place != Vector2(0)) key.Add(glyph.place.x, glyph.place.y);
    }
    return key.Value();
}

}  // namespace

GlyphAtlas::GlyphAtlas() { Start(kFirstSize); }

GlyphAtlas::Glyph GlyphAtlas::Find(const FontFile& font, std::span<const PlacedGlyph> glyphs, const GlyphLook& look) {
    const uint64_t key = KeyOf(font, glyphs, look);
    if (const auto known = glyphs_.find(key); known != glyphs_.end()) return known->second;
    const Glyph glyph = Add(font.Draw(glyphs, look));
    return glyphs_[key] = glyph;
}

GlyphAtlas::Glyph GlyphAtlas::Add(const GlyphPicture& picture) {
    Glyph glyph;
    glyph.isColored = picture.isColored;
    if (picture.pixels.empty() || picture.width + kGap > kLargestSize || picture.height + kGap > kLargestSize)
        return glyph;
    glyph.left = static_cast<int16_t>(picture.left);
    glyph.top = static_cast<int16_t>(picture.top);
    glyph.width = static_cast<uint16_t>(picture.width);
    glyph.height = static_cast<uint16_t>(picture.height);
    while (!FindPlace(glyph)) {
        const Ref<Texture> full = texture_;
        MakeRoom();
        if (full == texture_) return {};  // the texture has its largest size, and all its characters are in use
    }
    Write(picture, glyph);
    return glyph;
}

bool GlyphAtlas::FindPlace(Glyph& glyph) {
    const int width = glyph.width + kGap;
    const int height = (glyph.height + kGap + kShelfStep - 1) / kShelfStep * kShelfStep;
    Shelf* best = nullptr;
    for (Shelf& shelf : shelves_)
        if (shelf.height >= height && shelf.height <= height * 3 / 2 && shelf.used + width <= texture_->Width() &&
            (!best || shelf.height < best->height))
            best = &shelf;
    if (!best) {
        const int top = shelves_.empty() ? kGap : shelves_.back().top + shelves_.back().height;
        if (top + height > texture_->Height() || width + kGap > texture_->Width()) return false;
        best = &shelves_.emplace_back(Shelf{top, height, kGap});
    }
    glyph.x = static_cast<uint16_t>(best->used);
    glyph.y = static_cast<uint16_t>(best->top);
    best->used += width;
    return true;
}

void GlyphAtlas::MakeRoom() {
    const bool needsAll = Clock::FrameCount() - cleanedInFrame_ < kSoon;
    const int size = texture_->Width();
    // If the texture wasn't emptied a moment ago, starts with an empty one. Only characters that are still shown return
    // to it, and it grows again if necessary.
    if (!needsAll) return Start(std::max(size / 2, kFirstSize));
    if (size == kLargestSize) {
        if (!std::exchange(isFull_, true))
            LogError("there are more different characters on the screen than can be drawn");
        return;
    }

    const Ref<Texture> old = texture_;
    texture_ = MakeTexture(size * 2);
    const size_t row = static_cast<size_t>(size) * 4;
    for (int y = 0; y < size; ++y) std::copy_n(&old->Pixels()[y * row], row, &texture_->Edit()[y * row * 2]);
    textsAreOld_ = true;
}

void GlyphAtlas::Start(int size) {
    texture_ = MakeTexture(size);
    glyphs_.clear();
    shelves_.clear();
    isFull_ = false;
    cleanedInFrame_ = Clock::FrameCount();
    textsAreOld_ = true;
}

void GlyphAtlas::Write(const GlyphPicture& picture, const Glyph& glyph) {
    const std::span<uint8_t> pixels = texture_->Edit();
    for (int y = 0; y < picture.height; ++y) {
        uint8_t* target = &pixels[(static_cast<size_t>(glyph.y + y) * texture_->Width() + glyph.x) * 4];
        const size_t row = static_cast<size_t>(y) * picture.width;
        if (picture.isColored) {
            std::copy_n(&picture.pixels[row * 4], static_cast<size_t>(picture.width) * 4, target);
            continue;
        }
        for (int x = 0; x < picture.width; ++x, target += 4) {
            target[0] = target[1] = target[2] = 255;
            target[3] = picture.pixels[row + x];
        }
    }
    texture_->Apply(glyph.x, glyph.y, glyph.width, glyph.height);
}

void GlyphAtlas::OnPhase(Phase phase) {
    if (phase != Phase::Motion || !std::exchange(textsAreOld_, false)) return;
    Stage::Current().ForEachComponent([](Component& component) {
        if (auto* text = dynamic_cast<Text*>(&component)) text->CharactersMoved();
    });
}

}  // namespace engine
