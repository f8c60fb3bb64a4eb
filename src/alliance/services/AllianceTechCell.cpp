#include "alliance/services/AllianceTechCell.h"

#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueTech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTechCell, Icon, NameText, DescText, TechLevelText, ExpSText, ExpSlider, RecommenTipsObj, RecommenBtn,
     CancleRecommenBtn, NoBuild, OpenDetailUi, RecommendNow)

static constexpr const char* kEffectColor = "73B464";

void AllianceTechCell::ChangeData(int, const Value& item) {
    tech_ = item.As<AllianceModel::Tech>();
    const auto model = Model<AllianceModel>();
    const auto& row = *tech_;
    const Msg::AllianceTech tech = model->GetTechState(row.GetID());
    Icon->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(row.GetIcon(), AssetManager::Atlas_Tech));
    NameText->SetText(LocalizationMgr::GetTextForKey(row.GetLeagueTechName()));
    std::string description = LocalizationMgr::GetTextForKey(row.GetLeagueTechDes());
    if (tech.level > 0)
        description =
            Word("UI.TextAndMore", {description, "+" + OvrenUtils::GetStringWithSpecialColor(
                                                           model->GetTechEffect(tech_, tech.level), kEffectColor)});
    DescText->SetText(description);
    TechLevelText->SetText(OvrenUtils::OutOf(tech.level, row.GetMaxLevel()));

    const bool isComplete = tech.level >= row.GetMaxLevel();
    const int needed = isComplete ? 1 : row.GetNeedResearchPoint().at(tech.level);
    ExpSText->SetText(isComplete ? LocalizationMgr::GetTextForKey("UI.TechMaxed")
                                 : OvrenUtils::OutOf(tech.exp, needed));
    ExpSlider->SetValue(isComplete ? 1 : static_cast<double>(tech.exp) / std::max(needed, 1));
    NoBuild->SetActive(model->IsBuildingMissing(row));

    const bool isRecommended = model->GetAllianceTechInfo().recommendTechId == row.GetID();
    RecommenTipsObj->SetActive(isRecommended);
    RecommenBtn->SetActive(!isRecommended && model->IsIntTechUiInfo);
    CancleRecommenBtn->SetActive(isRecommended && model->IsIntTechUiInfo);
}

void AllianceTechCell::OpenDetailUi() {
    if (!Model<AllianceModel>()->IsIntTechUiInfo)
        UIManager::OpenPopupByName(UIName::UI_AllianceTechResearch_win, {tech_});
}
