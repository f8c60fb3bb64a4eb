#include "city/buildings/ship/ShiplevelUpUnlockUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/scene/BaseBuilding.h"
#include "city/screen/LocalPopHintManager.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "gds/UnlockTable.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/BuildingRules.h"
#include "rules/RecruitRules.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

BIND(ShiplevelUpUnlockUI, levelText, Upgrade, DestroyGame)

namespace {

constexpr float kFlight = 0.5f;  // seconds in which the trail of light reaches the resource
// The cards appear one by one after the ship; in seconds.
constexpr float kShipTime = 0.7f, kCardInterval = 0.13f, kCardTime = 0.3f;
constexpr float kPartTime = 0.9f, kFallTime = 0.7f;  // when the new part of the ship appears, and how long it falls
constexpr Vector3 kPartFalls{0, 5, 0};
constexpr int kFirstMinePlot = 100;
constexpr int kLevelsPerLook = 10;        // at each tenth level, the whole city changes
constexpr Vector3 kShipAngles{16, 0, 0};  // shows the ship a little from above

bool IsOpenedBy(const Ovren::GDS::BuildingType& type, int level) {
    return type.GetUnlockLV() == level || BuildingRules::MostAt(level, type) != BuildingRules::MostAt(level - 1, type);
}

}  // namespace

std::string UnclockType::GetTitle() const {
    switch (Type) {
        case Building: {
            const bool isFirst = BuildingInfoModel::GetBuildingTypeForId(BuildID)->GetUnlockLV() == level;
            return Word(isFirst ? "Tips.NewBuilding" : "Tips.OneMoreBuilding");
        }
        case Mine: return Word("Tips.UnlockResBuilding");
        case Land: {
            const auto area = UnlockTableManager::Instance()->GetDataByID(ShipID);
            return Word("Tips.UnlockNewBlock", {area->GetIncludeLand().size()});
        }
        case Look: return Word("Tips.NewLook");
        case Hero: return Word("Tips.NewHeroAnswers");
    }
    return "";
}

std::string UnclockType::GetName() const {
    switch (Type) {
        case Building:
        case Mine: return Word(BuildingInfoModel::GetBuildingTypeForId(BuildID)->GetName());
        case Look: return Word(fmt::format("CityLook.{}", level));
        case Hero: return Word(HeroNewManager::Instance()->GetDataByID(heroId)->GetHeroName());
        case Land: break;
    }
    return "";
}

std::vector<UnclockType> ShiplevelUpUnlockUI::OpenedBy(int level) {
    std::vector<UnclockType> opened;
    if (level > 0 && level % kLevelsPerLook == 0) opened.push_back({.Type = UnclockType::Look, .level = level});
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict())
        if (IsOpenedBy(*type, level))
            opened.push_back(
                {.Type = type->GetBuildPos().at(0) >= kFirstMinePlot ? UnclockType::Mine : UnclockType::Building,
                 .BuildID = id,
                 .level = level});
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() == level) opened.push_back({.Type = UnclockType::Land, .ShipID = id});
    for (const auto& [id, hero] : HeroNewManager::Instance()->GetAllDataDict())
        if (level > 1 && Model<HeroModel>()->GetUnownHeroDataForId(id) && RecruitRules::FirstLevelOf(id) == level)
            opened.push_back({.Type = UnclockType::Hero, .heroId = id});
    return opened;
}

void ShiplevelUpUnlockUI::MarkSeen(int level) {
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::SaveBuildingLevel + std::to_string(BuildType::Ship),
                                        level);
}

void ShiplevelUpUnlockUI::InitUIData(const Values& parameters) {
    level = parameters[0].As<int>();
    levelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {level}));
    ShowShip();
    CityUpgradeShow(level);
}

// Shows the ship as it looks at this level. It turns slowly. What this level has added to it drops into its place.
void ShiplevelUpUnlockUI::ShowShip() const {
    const int form = std::min((level - 1) / 10, 2) + 1;  // each form has more houses around the ship
    UIManager::ShowWorldModel(fmt::format("Ship_City_{}_rot", form), AssetManager::Art_ShipModel_Path, 2);
    const auto ship = UIManager::GetWorldModelObject()->GetComponentInChildren<BaseBuilding>();
    ship->ShowPartsOf(level);
    if (const auto part = ship->Owner().FindChild(fmt::format("level{}", level))) {
        part->SetLocalScale(Vector3(0));
        part->SetLocalPosition(kPartFalls);
        Tweener::Scale(part, 1, kCardTime).SetDelay(kPartTime);
        Tweener::MoveLocal(part, Vector3(0), kFallTime).SetDelay(kPartTime).SetEase(Ease::OutBounce);
    }
    UIManager::GetWorldModelObject()->SetLocalAngles(kShipAngles);
    // The ship is seen from farther away once it has its wings, and again when its tower has come and has grown.
    const Vector3 camera = level < 10   ? Vector3(0, 1.4f, -120)
                           : level < 20 ? Vector3(0, 6, -126)
                           : level < 30 ? Vector3(0, 9.3f, -158)
                                        : Vector3(0, 15, -208);
    UIManager::ResetModelCamera(camera.x, camera.y, camera.z, 20);
}

void ShiplevelUpUnlockUI::CityUpgradeShow(int shipLevel) {
    const auto cell = AssetManager::Instance()->LoadPrefab("ShipLevelUpUnlock_cell");
    for (int index = 0; const UnclockType& opened : OpenedBy(shipLevel)) {
        const auto card = cell->Instantiate(Upgrade);
        card->GetComponent<BaseItemData>()->SetItem(index, opened);
        card->SetLocalScale(Vector3(0));
        Tweener::Scale(card, 1, kCardTime).SetDelay(kShipTime + kCardInterval * index++).SetEase(Ease::OutBack);
    }
    if (Upgrade->Children().empty()) CloseImmediate(false);
}

void ShiplevelUpUnlockUI::DestroyGame() {
    FlyToNewResource();
    CloseGame();
}

void ShiplevelUpUnlockUI::CloseGame() {
    CloseImmediate(false);
    if (const auto hints = LocalPopHintManager::Instance()) hints->RefreshTips();
}

// Marks the level as seen, in whatever way the window closes. Otherwise the window would reappear and the level's guide
// would never start.
void ShiplevelUpUnlockUI::OnExit() {
    if (!Upgrade->Children().empty()) {
        Model<PlayerInfoModel>()->IsStartGuideByBuilding(BuildType::Ship, level);
        MarkSeen(level);
    }
    UIManager::DestroyWorldModel();
    BaseUI::OnExit();
}

// Lets a trail of light fly to the resource that this level introduces, if any.
void ShiplevelUpUnlockUI::FlyToNewResource() const {
    const auto& opens = ServerConfigManager::Instance()->GetResOpenLevel();
    const UIManager& places = *UIManager::Instance();
    const std::pair<ResourcesType::Id, Vector3> laterOnes[] = {{ResourcesType::Adamantium, places.AdamantiumPosition},
                                                               {ResourcesType::Psychic, places.PsychicPosition}};
    for (const auto& [type, place] : laterOnes) {
        if (opens.at(type) != level) continue;
        const auto effect = AssetManager::Instance()->LoadPrefab("ef_UI_Trail_Spots", AssetManager::Art_UIEffect_Path);
        if (!effect) return;
        const auto trail = effect->Instantiate(UIManager::GetGuideRoot());
        trail->SetPosition(Owner().Position());
        Tweener::Move(trail, place, kFlight);
        return trail->DestroyAfter(kFlight);
    }
}
