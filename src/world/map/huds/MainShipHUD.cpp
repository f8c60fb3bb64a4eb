#include "world/map/huds/MainShipHUD.h"

#include "alliance/members/AllianceModel.h"
#include "city/scene/props/BuildingParts.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "engine/content/SpriteAtlas.h"
#include "gds/LeagueColorManager.h"
#include "world/map/TaggedName.h"
#include "world/map/entities/MainShipEntity.h"

// Levels from which the icon shows a larger city. Those of other players are camps, towns, walled towns and castles,
// the largest one first.
static constexpr int kOwnTown = 5, kOwnCastle = 10, kLarger[] = {16, 8, 4, 1};
// Size of the icon at level 0, what each level adds, the largest size, and the smallest of the player's own city.
static constexpr float kSmallestIcon = 0.85f, kGrowth = 0.03f, kLargestIcon = 1.45f, kOwnIcon = 1.25f;
static constexpr Color kOwnLevel{1, 0.77f, 0.35f, 1}, kOthersLevel{0.62f, 0.7f, 0.78f, 1},
    kNoFlag{0.74f, 0.79f, 0.84f, 1}, kNoDisc{1, 1, 1, 0};
static constexpr int kColors = 1000;  // variants of the picture are numbered by level and by the id of their colour

BIND(MainShipHUD, playerNameText, playerLevText, levelPlate, ownMark, town)

// Returns the id of the colour of the flag's ground, or 0 if `flag` is empty.
static int FlagColorId(const std::string& flag) {
    const std::vector<int> parts = AllianceModel::SplitLogo(flag);
    return parts.size() > AllianceModel::kBottomColor ? parts[AllianceModel::kBottomColor] : 0;
}

static std::optional<Color> ColorOf(int id) {
    const auto row = LeagueColorManagerManager::Instance()->GetDataByID(id);
    return row ? std::optional(OvrenUtils::HexToColor(row->GetValue())) : std::nullopt;
}

std::optional<Color> MainShipHUD::FlagColor(const std::string& flag) { return ColorOf(FlagColorId(flag)); }

// Returns the colour of the roofs on a city's icon: the flag's, but as bright as the map around it.
static Color RoofColor(int id) {
    constexpr float kBrightness = 0.95f;
    const auto color = ColorOf(id);
    if (!color) return kNoFlag;
    const float brightest = std::max({color->r, color->g, color->b, 0.1f});
    const auto brighter = [&](float part) { return part / brightest * kBrightness; };
    return Color{brighter(color->r), brighter(color->g), brighter(color->b), 1};
}

// Gives the model on the icon the parts and the colour of this variant.
static void ArrangeTown(SceneObject& model, int variant) {
    BuildingParts parts;
    parts.Find(model);
    parts.ShowLevel(variant / kColors);
    MainShipEntity::PaintRoofs(model, RoofColor(variant % kColors));
}

Ref<Sprite> MainShipHUD::InFlagColor(const std::string& sprite, const std::string& flag, int level) {
    const auto atlas = AssetManager::Instance()->LoadAtlasForRequest(AssetManager::Atlas_WorldMap);
    return atlas->FindVariant(sprite, &ArrangeTown, level * kColors + FlagColorId(flag));
}

static Ref<Sprite> TownOf(const Msg::WorldNodeData& node) {
    const int level = *std::ranges::find_if(kLarger, [&](int first) { return std::max(node.level, 1) >= first; });
    return MainShipHUD::InFlagColor("map_town", node.allianceFlag, level);
}

// Only the player's own city is shown as a ship, so that it is found at a glance.
static Ref<Sprite> OwnTown(int level) {
    const int size = 1 + (level >= kOwnTown) + (level >= kOwnCastle);
    return AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("map_own_town_{}", size),
                                                         AssetManager::Atlas_WorldMap);
}

void MainShipHUD::UpdateColor(Color color) { BaseHUD::UpdateColor(isStranger_ ? kNoDisc : color); }

void MainShipHUD::UpdateData(const Ref<Msg::WorldNodeData>& node) {
    BaseHUD::UpdateData(node);
    const AllianceRelationState relation = OvrenUtils::GetRelationState(node);
    const bool isOwn = relation == AllianceRelationState::Self;
    ownMark->SetActive(isOwn);
    const float grown = std::min(kSmallestIcon + kGrowth * static_cast<float>(node->level), kLargestIcon);
    EntityIcon()->Owner().SetLocalScale(Vector3(isOwn ? std::max(grown, kOwnIcon) : grown));
    levelPlate->SetColor(isOwn ? kOwnLevel : kOthersLevel);
    town->SetSprite(isOwn ? OwnTown(node->level) : TownOf(*node));
    isStranger_ = relation == AllianceRelationState::None;
    const std::string name = isOwn ? LocalizationMgr::GetTextForKey("UI.MyBase") : node->name;
    playerNameText->SetText(TaggedName(node->allianceShortName, name));
    playerNameText->SetColor(OvrenUtils::ChangeLineColor(node, 1));
    playerLevText->SetText(std::to_string(node->level));
}
