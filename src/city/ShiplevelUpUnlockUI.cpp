#include "city/ShiplevelUpUnlockUI.h"

#include "city/BuildingInfoModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/text/Text.h"
#include "gds/UnlockTable.h"
#include "net/ModelManager.h"
#include "ui/BaseItemData.h"
#include "ui/LocalizationMgr.h"
#include "ui/UIManager.h"

BIND(ShiplevelUpUnlockUI, levelText, li_unlock)
TEMPLATES(ShiplevelUpUnlockUI, "ShipLevelUp_fulltips")

namespace {

std::string SeenLevel() { return PlayerPreferenceData::SaveBuildingLevel + std::to_string(BuildType::Ship); }

bool IsOpenedBy(const Ovren::GDS::BuildingType& type, int level) {
    const auto& limits = type.GetNumLimit();
    const auto limitAt = [&](int ship) {
        return ship >= 1 && ship <= static_cast<int>(limits.size()) ? limits[ship - 1] : 0;
    };
    return type.GetUnlockLV() == level || limitAt(level) != limitAt(level - 1);
}

}  // namespace

std::vector<UnclockType> ShiplevelUpUnlockUI::OpenedBy(int level) {
    std::vector<UnclockType> opened;
    for (const auto& [id, type] : BuildingTypeManager::Instance()->GetAllDataDict())
        if (IsOpenedBy(*type, level)) opened.push_back({.BuildID = id});
    for (const auto& [id, area] : UnlockTableManager::Instance()->GetAllDataDict())
        if (area->GetUnlockLevel() == level) opened.push_back({.ShipID = id});
    return opened;
}

void ShiplevelUpUnlockUI::ShowNewLevel() {
    if (!Model<BuildingInfoModel>()->IsUpdateBuilding(BuildType::Ship)) return;
    const int level = Model<BuildingInfoModel>()->GetShipLevel();
    if (OpenedBy(level).empty())
        PlayerPreferenceData::SaveIntToPref(SeenLevel(), level);
    else
        UIManager::OpenMenuUI(UIName::UI_ShipLevelUp_fulltips, {level});
}

void ShiplevelUpUnlockUI::InitUIData(const Values& parameters) {
    level = parameters[0].As<int>();
    levelText->SetText(LocalizationMgr::GetTextForKey("UI.Level", {level}));
    FillCells(li_unlock, OpenedBy(level));
}

void ShiplevelUpUnlockUI::CloseUI() {
    BaseUI::CloseUI();
    if (IsLeaving()) PlayerPreferenceData::SaveIntToPref(SeenLevel(), level);
}
