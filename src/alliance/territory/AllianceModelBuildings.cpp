// The part of AllianceModel about the alliance's buildings on the map.
#include "alliance/members/AllianceModel.h"
#include "alliance/members/AllianceUiController.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

void AllianceModel::GetAllianceBuilding(Action arrived) {
    const auto take = [this, arrived](const Ref<Msg::AllianceBuildingInfo>& info) {
        // Stored first, because UpdateTerritorys reads the headquarters and beacons from
        // buildingInfo. `arrived` runs last, so the caller finds both the buildings and the land
        // up to date.
        buildingInfo = info;
        buildingTime_ = OvrenUtils::GetCurrentSeverTime();
        UpdateTerritorys();
        arrived();
    };
    FetchFromServer<Msg::AllianceBuildingInfo>(Msg::GetAllianceBuilding{}, {this, take},
                                               /*isBlock=*/false);
}

// Needs buildingInfo to have arrived. Buildings whose durability is 0 are left out, so the result
// can be empty.
std::vector<Ref<Msg::AllianceBuilding>> AllianceModel::FilterAllianceBuilding() const {
    std::vector<Ref<Msg::AllianceBuilding>> standing;
    for (const auto& [id, building] : buildingInfo->buildings)
        if (building->durability != 0) standing.push_back(building);
    return standing;
}

Ref<Msg::AllianceBuilding> AllianceModel::GetTheAllianceBuilding(int id) const {
    // Find gives a pointer to the map's entry; an unknown id becomes a null reference, which
    // callers have to test.
    const auto* building = buildingInfo->buildings.Find(id);
    return building ? *building : nullptr;
}

Ref<Msg::AllianceTech> AllianceModel::GetAllianceTech(int id) const {
    const auto* tech = allianceTech->tech.Find(id);
    return tech ? *tech : nullptr;
}

void AllianceModel::OpenAllianceController(int page, int childPage) {
    // Drops the tile chosen earlier, so that a building picked in the window isn't placed there by
    // ShowBuidEditor.
    SetSelectMapGrid(nullptr);
    // If the window is already open, only its page is switched and childPage is not used.
    if (UIManager::GetCurrentUIName() == UIName::UI_Alliance)
        Cast<AllianceUiController>(UIManager::GetCurrentUI())->OpenTheToggle(page);
    else
        UIManager::OpenMenuUI(UIName::UI_Alliance, {page, childPage});
}

void AllianceModel::SetAllianceAllScoreImage(const Handle<Image>& image) {
    image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("UI_AllianceContribution", AssetManager::Atlas_UI));
}

void AllianceModel::SetAllianceScoreImage(const Handle<Image>& image) {
    image->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas("UI_UnionIntegral", AssetManager::Atlas_UI));
}
