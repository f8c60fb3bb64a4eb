#include "alliance/members/AllianceLogoImageGroup.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueColorManager.h"
#include "gds/LeagueFlag.h"

BIND(AllianceLogoImageGroup, PatternImage, TextureImage)

namespace {

void Show(const Handle<Image>& image, int partId, int colourId) {
    if (const auto part = LeagueFlagManager::Instance()->GetDataByID(partId))
        image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(part->GetValue(), AssetManager::Atlas_Alliance));
    if (const auto colour = LeagueColorManagerManager::Instance()->GetDataByID(colourId))
        image->SetColor(OvrenUtils::HexToColor(colour->GetValue()));
}

}  // namespace

void AllianceLogoImageGroup::InitLogo(const std::string& logo) {
    const std::vector<int> parts = AllianceModel::SplitLogo(logo);
    if (parts.size() <= AllianceModel::kPatternColor) return;
    Show(TextureImage, parts[AllianceModel::kBottom], parts[AllianceModel::kBottomColor]);
    Show(PatternImage, parts[AllianceModel::kPattern], parts[AllianceModel::kPatternColor]);
}

void AllianceLogoImageGroup::ResetState() { LogoCanvasGroup()->SetAlpha(0.3f); }
void AllianceLogoImageGroup::ShowFlag() { LogoCanvasGroup()->SetAlpha(1); }
Handle<CanvasGroup> AllianceLogoImageGroup::LogoCanvasGroup() { return Owner().GetOrAddComponent<CanvasGroup>(); }
