#include "battle/field/looks/BloodImage.h"

#include "content/AssetManager.h"
#include "engine/Engine.h"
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

// A sprite shares its sheet with others, and only a whole texture can repeat.
static Ref<Texture> CutOut(const Sprite& sprite) {
    const Texture& sheet = *sprite.texture;
    const int width = static_cast<int>(sprite.area.width), height = static_cast<int>(sprite.area.height);
    const int left = static_cast<int>(sprite.area.x), top = sheet.Height() - static_cast<int>(sprite.area.Top());
    const int pixel = sheet.PixelSize();
    const auto pattern = MakeRef<Texture>(width, height, sheet.PixelFormat());
    for (int row = 0; row < height; ++row)
        std::ranges::copy(sheet.Pixels().subspan(((top + row) * sheet.Width() + left) * pixel, width * pixel),
                          pattern->Edit().begin() + row * width * pixel);
    pattern->wrap = Texture::Wrap::Repeat;
    pattern->Apply();
    return pattern;
}

// All bars of a colour show the same one.
struct BattlePatterns : Module {
    std::map<std::string, Ref<Texture>, std::less<>> byName;
};

void BloodImage::SetPattern(std::string_view name) {
    Ref<Texture>& cut = Engine::Get<BattlePatterns>().byName[std::string(name)];
    if (!cut)
        if (const auto sprite = AssetManager::Instance()->LoadSprite(name, AssetManager::UISprite_Path_Boss))
            cut = CutOut(*sprite);
    SetTexture(cut);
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
