/*
 * Turns the text of a flag into pictures and colours, for a flag in a window and for flags on a
 * model in the world. Both ways split the text into ids and look these up with PictureOf and
 * ColorOf. They differ when an id is unknown: InitLogo still shows the parts it finds, whereas
 * PaintFlags needs the sign and both colours or leaves the model alone.
 */
#include "alliance/members/AllianceLogoImageGroup.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/render/MeshRenderer.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"

BIND(AllianceLogoImageGroup, PatternImage, TextureImage)

namespace {

// Gives null if the table has no such id, so callers have to check the result.
Ref<Sprite> PictureOf(int partId) {
    const auto part = LeagueFlagManager::Instance()->GetDataByID(partId);
    return part ? AssetManager::Instance()->LoadSpriteFromAtlas(part->GetValue(), AssetManager::Atlas_Alliance)
                : nullptr;
}

std::optional<Color> ColorOf(int colourId) {
    const auto colour = LeagueColorManagerManager::Instance()->GetDataByID(colourId);
    return colour ? std::optional(OvrenUtils::HexToColor(colour->GetValue())) : std::nullopt;
}

// Picture and colour are set independently; an id without a row leaves that property of the image
// as it was.
void Show(const Handle<Image>& image, int partId, int colourId) {
    if (const auto picture = PictureOf(partId)) image->SetSprite(picture);
    if (const auto color = ColorOf(colourId)) image->SetColor(*color);
}

// Shows a picture on the middle of a model, where the model's material shows its texture.
void Print(MeshRenderer& model, const Sprite& picture) {
    const Rect area = picture.Coordinates();
    // The material's scale and offset are relative to a whole picture, so they are shrunk to the
    // sprite's area within its texture. With an area at x 0.5 of width 0.25, a material scale of 2
    // and an offset of -0.5 become 0.25 * 2 = 0.5 and 0.5 - 0.125 = 0.375. The model's middle,
    // 0.5, then reads 0.5 * 0.5 + 0.375 = 0.625, the middle of the area.
    const Vector2 size(area.width, area.height), scale = size * model.GetMaterial()->TextureScale(),
                                                 offset = size * model.GetMaterial()->TextureOffset();
    model.overrides.Set("_MainTex", picture.texture);
    model.overrides.Set("_MainTex_ST", Vector4(scale, area.x + offset.x, area.y + offset.y));
}

}  // namespace

void AllianceLogoImageGroup::InitLogo(const std::string& logo) {
    const std::vector<int> parts = AllianceModel::SplitLogo(logo);
    // The sign's colour is the last of the four ids, so this one test covers all the indices used
    // below.
    if (parts.size() <= AllianceModel::kPatternColor) return;
    Show(TextureImage, parts[AllianceModel::kBottom], parts[AllianceModel::kBottomColor]);
    Show(PatternImage, parts[AllianceModel::kPattern], parts[AllianceModel::kPatternColor]);
}

void AllianceLogoImageGroup::PaintFlags(const SceneObject& model, const std::string& logo) {
    const std::vector<int> parts = AllianceModel::SplitLogo(logo);
    if (parts.size() <= AllianceModel::kPatternColor) return;
    const auto sign = PictureOf(parts[AllianceModel::kPattern]);
    // A model shows only the background's colour; the id of the background's picture isn't used
    // here.
    const auto ground = ColorOf(parts[AllianceModel::kBottomColor]), ink = ColorOf(parts[AllianceModel::kPatternColor]);
    if (!sign || !ground || !ink) return;
    // Inactive parts are included because a "flagSign" may be hidden until it is switched on
    // below.
    for (const auto& part : model.GetComponentsInChildren<MeshRenderer>(/*inactiveToo=*/true)) {
        const std::string& name = part->Owner().Name();
        if (name == "flagCloth" || name == "roofs") part->color = *ground;
        if (name == "flagStar") part->Owner().SetActive(false);
        if (name != "flagSign") continue;
        part->Owner().SetActive(true);
        part->color = *ink;
        Print(*part, *sign);
    }
}

void AllianceLogoImageGroup::ResetState() { LogoCanvasGroup()->SetAlpha(0.3f); }
void AllianceLogoImageGroup::ShowFlag() { LogoCanvasGroup()->SetAlpha(1); }
// Adds the group on first use, so the layout needn't have one.
Handle<CanvasGroup> AllianceLogoImageGroup::LogoCanvasGroup() { return Owner().GetOrAddComponent<CanvasGroup>(); }
