/*
 * Draws a repeating texture through the UV rectangle of a RawImage: the width of the rectangle
 * sets the number of repetitions, and its origin shifts the pattern. SetPattern takes the texture
 * from a shared cache, RefreshUV takes the width from a slider, and GridEffectController moves the
 * origin along with its object.
 */
#include "battle/field/looks/BloodImage.h"

#include "content/AssetManager.h"
#include "engine/Engine.h"
#include "engine/render/CutOut.h"

BIND(BloodImage, pattern)
BIND(GridEffectController, ratio)

void BloodImage::OnCreate() {
    RawImage::OnCreate();
    Owner().Rect()->onResized.Add(this, &BloodImage::RefreshUV);
    if (!pattern.empty()) SetPattern(pattern);
}

// Cache of the patterns that health bars share; key: name of the sprite.
struct BattlePatterns : Module {
    std::map<std::string, Ref<Texture>, std::less<>> byName;
};

void BloodImage::SetPattern(std::string_view name) {
    Ref<Texture>& cut = Engine::Get<BattlePatterns>().byName[std::string(name)];
    // If the sprite can't be loaded, the entry stays empty and the next call tries again.
    if (!cut)
        if (const auto sprite = AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Boss)) {
            cut = CutOut(*sprite);  // a part of an atlas can't repeat, so it is cut out
            cut->wrap = Texture::Wrap::Repeat;
            cut->Apply();
        }
    SetTexture(cut);
}

void BloodImage::RefreshUV() {
    // Looks only at the direct parent, and keeps the slider once it is found.
    if (const auto parent = Owner().Parent(); parent && !BloodSlider) BloodSlider = parent->GetComponent<Slider>();
    if (BloodSlider) SetUVRect({0, 0, static_cast<float>(BloodSlider->GetValue()), 1});
}

void GridEffectController::OnFrame() {
    const auto image = GetComponent<BloodImage>();
    // With a `ratio` of 10, an object at x = 25 starts 2.5 repetitions into the pattern.
    const Vector3 place = Owner().Position() / ratio;
    image->SetUVRect({place.x, place.z, image->UVRect().width, image->UVRect().height});
}
