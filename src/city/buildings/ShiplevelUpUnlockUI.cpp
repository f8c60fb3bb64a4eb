/*
 * Announces a new ship level and lists what it opens. OpenedBy works this out from the building
 * and land tables, and other screens of the growth road use it too. Leaving the window stores the
 * level as seen, continues the guide and, for certain levels, sends a trail of light to a
 * resource.
 */
#include "city/buildings/ShiplevelUpUnlockUI.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/ResourceModel.h"
#include "content/AssetManager.h"
#include "core/PlayerPreferenceData.h"
#include "engine/content/Template.h"
#include "engine/motion/Tweener.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "gds/UnlockTable.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/BaseItemData.h"
#include "ui/windows/UIManager.h"

BIND(ShiplevelUpUnlockUI, levelText, li_unlock)
TEMPLATES(ShiplevelUpUnlockUI, "ShipLevelUp_fulltips")

namespace {

constexpr float kFlight = 0.8f, kFading = 1;  // seconds

bool IsOpenedBy(const Ovren::GDS::BuildingType& type, int level) {
    const auto& limits = type.GetNumLimit();
    // Levels start at 1 but the list at 0, and a level outside the list counts as limit 0. With
    // limits 1, 1, 2, level 1 opens the type (0 to 1), level 2 doesn't, and level 3 does (1 to 2).
    const auto limitAt = [&](int ship) {
        return ship >= 1 && ship <= static_cast<int>(limits.size()) ? limits[ship - 1] : 0;
    };
    return type.GetUnlockLV() == level || limitAt(level) != limitAt(level - 1);
}

}  // namespace

std::vector<UnclockType> ShiplevelUpUnlockUI::OpenedBy(int level) {
    std::vector<UnclockType> opened;
    // Buildings are added before areas of land, so they come first in the list.
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict())
        if (IsOpenedBy(*type, level)) opened.push_back({.BuildID = id});
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() == level) opened.push_back({.ShipID = id});
    return opened;
}

// The key joins a common prefix with the number of the ship's building type, so the level is kept
// for that type alone.
void ShiplevelUpUnlockUI::MarkSeen(int level) {
    PlayerPreferenceData::SaveIntToPref(PlayerPreferenceData::SaveBuildingLevel + std::to_string(BuildType::Ship),
                                        level);
}

void ShiplevelUpUnlockUI::InitUIData(const Values& parameters) {
    level = parameters[0].As<int>();
    levelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {level}));
    FillCells(li_unlock, OpenedBy(level));
}

void ShiplevelUpUnlockUI::OnExit() {
    MarkSeen(level);
    BaseUI::OnExit();
    Model<PlayerInfoModel>()->IsStartGuideByBuilding(BuildType::Ship, level);
    DestroyGame();
}

// A trail of light leads to the resource that the player meets with this level.
void ShiplevelUpUnlockUI::DestroyGame() const {
    // Holds the opening level for each resource, indexed by the number of its type.
    const auto& opens = ServerConfigManager::Instance()->GetResOpenLevel();
    const UIManager& places = *UIManager::Instance();
    const std::pair<ResourcesType, Vector3> laterOnes[] = {{ResourcesType::Adamantium, places.AdamantiumPosition},
                                                           {ResourcesType::Psychic, places.PsychicPosition}};
    for (const auto& [type, place] : laterOnes) {
        if (opens.at(static_cast<int>(type)) != level) continue;
        const auto effect = AssetManager::Instance()->LoadPrefab("ef_UI_Trail_Spots", AssetManager::Art_UIEffect_Path);
        if (!effect) return;
        // The trail hangs under the guide root rather than under this window, so it doesn't depend
        // on the window's own object while it flies.
        const auto trail = effect->Instantiate(UIManager::GetGuideRoot());
        trail->SetPosition(Owner().Position());
        Tweener::Move(trail, place, kFlight);
        // The trail lives for 0.8 + 1 = 1.8 seconds, which leaves a second to fade after arrival.
        // Returning here means that at most one trail starts.
        return trail->DestroyAfter(kFlight + kFading);
    }
}
