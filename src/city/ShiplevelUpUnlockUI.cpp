#include "city/ShiplevelUpUnlockUI.h"

#include "city/BuildingInfoModel.h"
#include "core/PlayerPreferenceData.h"
#include "engine/text/Text.h"
#include "gds/UnlockTable.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/BaseItemData.h"
#include "ui/LocalizationMgr.h"

BIND(ShiplevelUpUnlockUI, levelText, li_unlock)
TEMPLATES(ShiplevelUpUnlockUI, "ShipLevelUp_fulltips")

namespace {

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
}
