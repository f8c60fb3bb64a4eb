#include "battle/field/looks/BloodImage.h"

#include "content/AssetManager.h"
#include "engine/canvas/UIRect.h"
#include "engine/controls/Slider.h"
#include "engine/render/Sprite.h"

BIND(BloodImage, pattern)
BIND(GridEffectController, ratio)

void BloodImage::OnCreate() {
    RawImage::OnCreate();
    Owner().Rect()->onResized.Add(this, &BloodImage::RefreshUV);
    if (!pattern.empty()) SetPattern(pattern);
}

void BloodImage::SetPattern(std::string_view name) {
    const auto sprite = AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Boss);
    if (!sprite) return;
    sprite->texture->wrap = Texture::Wrap::Repeat;
    SetTexture(sprite->texture);
}

void BloodImage::RefreshUV() {
    if (const auto parent = Owner().Parent(); parent && !BloodSlider) BloodSlider = parent->GetComponent<Slider>();
    if (BloodSlider) SetUVRect({0, 0, static_cast<float>(BloodSlider->GetValue()), 1});
}

void GridEffectController::OnFrame() {
    const auto image = GetComponent<BloodImage>();
    const Vector3 place = Owner().Position() / ratio;
    image->SetUVRect({place.x, place.z, image->UVRect().width, image->UVRect().height});
}
