#include "world/map/huds/MainShipHUD.h"

#include "alliance/members/AllianceModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueColorManager.h"
#include "world/map/TaggedName.h"

static constexpr int kTown = 5, kCastle = 10;  // levels from which the icon shows a larger city
// Size of the icon at level 0, what each level adds, the largest size, and the smallest of the player's own city.
static constexpr float kSmallestIcon = 0.68f, kGrowth = 0.05f, kLargestIcon = 1.3f, kOwnIcon = 1.15f;
static constexpr Color kOwnLevel{1, 0.77f, 0.35f, 1}, kOthersLevel{0.62f, 0.7f, 0.78f, 1},
    kNoFlag{0.74f, 0.79f, 0.84f, 1};

BIND(MainShipHUD, playerNameText, playerLevText, levelPlate, ownMark, town)

std::optional<Color> MainShipHUD::FlagColor(const std::string& flag) {
    const std::vector<int> parts = AllianceModel::SplitLogo(flag);
    if (parts.size() <= AllianceModel::kBottomColor) return std::nullopt;
    const auto row = LeagueColorManagerManager::Instance()->GetDataByID(parts[AllianceModel::kBottomColor]);
    return row ? std::optional(OvrenUtils::HexToColor(row->GetValue())) : std::nullopt;
}

// Returns the colour of a city's icon: the flag's, but as bright as the map around it. Cities without an alliance are
// grey, because white would stand out most.
static Color IconColor(const std::string& flag) {
    constexpr float kBrightness = 0.92f;
    const auto color = MainShipHUD::FlagColor(flag);
    if (!color) return kNoFlag;
    const float brightest = std::max({color->r, color->g, color->b, 0.1f});
    const auto brighter = [&](float part) { return part / brightest * kBrightness; };
    return Color{brighter(color->r), brighter(color->g), brighter(color->b), 1};
}

void MainShipHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    const AllianceRelationState relation = OvrenUtils::GetRelationState(node);
    const bool isOwn = relation == AllianceRelationState::Self;
    ownMark->SetActive(isOwn);
    const float grown = std::min(kSmallestIcon + kGrowth * static_cast<float>(node->level), kLargestIcon);
    EntityIcon()->Owner().SetLocalScale(Vector3(isOwn ? std::max(grown, kOwnIcon) : grown));
    levelPlate->SetColor(isOwn ? kOwnLevel : kOthersLevel);
    const int size = 1 + (node->level >= kTown) + (node->level >= kCastle);
    town->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("map_town_{}", size), AssetManager::Atlas_WorldMap));
    flagColor_ = relation == AllianceRelationState::None ? std::optional(IconColor(node->allianceFlag)) : std::nullopt;
    const std::string name = isOwn ? LocalizationMgr::GetTextForKey("UI.MyBase") : node->name;
    playerNameText->SetText(TaggedName(node->allianceShortName, name));
    playerNameText->SetColor(OvrenUtils::ChangeLineColor(node, 1));
    playerLevText->SetText(std::to_string(node->level));
}
