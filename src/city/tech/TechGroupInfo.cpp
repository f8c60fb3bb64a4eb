#include "city/tech/TechGroupInfo.h"

#include "city/tech/TechModel.h"
#include "content/AssetManager.h"
#include "engine/canvas/Image.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(TechGroupInfo, icon, groupName, learned, learnedBar, lockGo, researchingGo, Research)
TEMPLATES(TechGroupInfo, "TechGroup_cell")

void TechGroupInfo::ChangeData(int index, const Value& item) {
    mIndex = index;
    type = item.As<int>();
    const auto model = Model<TechModel>();
    const bool isOpen = TechModel::IsGroupOpen(type);
    icon->SetSprite(
        AssetManager::Instance()->LoadSpriteFromAtlas(fmt::format("tech_group_{}", type), AssetManager::Atlas_Tech));
    UIManager::SetImageGray(icon, !isOpen);
    groupName->SetText(TechModel::GetTechGroupName(type));
    lockGo->SetActive(!isOpen);

    int levels = 0, all = 0;
    for (const auto& tech : TechModel::GetTeches(type)) {
        levels += model->GetCurrentTechLevelById(tech->GetID());
        all += TechModel::GetMaxLevel(*tech);
    }
    learned->SetText(fmt::format("{}/{}", levels, all));
    learnedBar->SetValue(static_cast<double>(levels) / std::max(all, 1));
    const auto running = LibiaryTechManager::Instance()->GetDataByID(model->CurrentStudyTechId());
    researchingGo->SetActive(running && running->GetType() == type);
}

void TechGroupInfo::Research() {
    if (TechModel::IsGroupOpen(type)) {
        UIManager::OpenMenuUI(UIName::UI_TechTree, {type});
        return;
    }
    const auto config = ServerConfigManager::Instance();
    if (config->GetBuildingTechLock().at(mIndex) == 1) return UIManager::ShowNoticeByLangueKey("UI.NoOpen");
    UIManager::ShowNoticeByLangueKey("Tips.ResourceBuildingLevelNotEnough",
                                     {config->GetBuildingTechOpenLevel().at(mIndex)});
}
