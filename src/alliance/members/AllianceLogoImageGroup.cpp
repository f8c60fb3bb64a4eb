#include "alliance/members/AllianceLogoImageGroup.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"

BIND(AllianceLogoImageGroup, PatternImage, TextureImage)
TEMPLATES(AllianceLogoImageGroup, "AllianceLogo")

namespace {

void Show(const Handle<Image>& image, int partId, int colourId) {
    if (const auto part = LeagueFlagManager::Instance()->GetDataByID(partId))
        image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(part->GetValue(), AssetManager::Atlas_Alliance));
    if (const auto colour = LeagueColorManagerManager::Instance()->GetDataByID(colourId))
        image->SetColor(OvrenUtils::HexToColor(colour->GetValue()));
}

}  // namespace

void AllianceLogoImageGroup::InitLogo(const std::string& logo) {
    int sign = 0, ground = 0, groundColour = 0, signColour = 0;
    if (std::sscanf(logo.c_str(), "%d_%d_%d_%d", &sign, &ground, &groundColour, &signColour) != 4) return;
    Show(TextureImage, ground, groundColour);
    Show(PatternImage, sign, signColour);
}
