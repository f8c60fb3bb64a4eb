#include "city/tech/TechReearchingUi.h"

#include "city/buildings/BuildingInfoModel.h"
#include "city/tech/TechRecommendInfo.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Slider.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"

BIND(TechReearchingUi, TechGroupInfoInfos, CurrentUpdateObj, CurrentInfos, CdText, SpeedUpText, TimeSlider,
     RecommendObj, NoTipsObj, TechRecommendInfos, SpeddUp)
TEMPLATES(TechReearchingUi, "TechlabResearching")

void TechReearchingUi::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_TechItem, &TechReearchingUi::Init);
    RegisterHandler();
    CurrentInfos->handlerItemData = {this, &TechReearchingUi::SelectTechType};
    for (const auto& cell : TechRecommendInfos) cell->handlerItemData = CurrentInfos->handlerItemData;
    Init();
}

void TechReearchingUi::OnResume() {
    BaseUI::OnResume();
    Init();
}

void TechReearchingUi::Init() {
    std::vector<int> groups(TechGroupInfoInfos.size());
    for (int group = 1; int& each : groups) each = group++;
    FillCells(TechGroupInfoInfos, groups);

    const auto model = Model<TechModel>();
    const auto running = LibiaryTechManager::Instance()->GetDataByID(model->CurrentStudyTechId());
    const auto next = running ? std::vector<TechModel::Tech>() : model->GetCanUpgrade();
    CurrentUpdateObj->SetActive(bool(running));
    RecommendObj->SetActive(!next.empty());
    NoTipsObj->SetActive(!running && next.empty());
    FillCells(TechRecommendInfos, next);
    CancelCall(&TechReearchingUi::ShowCd);
    if (!running) return;
    CurrentInfos->ChangeData(0, running);
    ShowCd();
    CallEvery(1, &TechReearchingUi::ShowCd, 1);
}

void TechReearchingUi::SelectTechType(Handle<BaseItemData> cell) {
    const auto tech = Cast<TechRecommendInfo>(cell)->GetTech();
    UIManager::OpenMenuUI(UIName::UI_TechTree, {tech->GetType(), tech->GetID()});
}

void TechReearchingUi::ShowCd() {
    const auto job =
        Model<JobModel>()->GetJobOperationByBlockId(Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::Library));
    const int64_t left = job ? job->EndTime() - OvrenUtils::GetCurrentSeverTime() : 0;
    if (left <= 0) return CancelCall(&TechReearchingUi::ShowCd);  // the result is on its way
    CdText->SetText(OvrenUtils::GetHoursString(static_cast<int>(left)));
    TimeSlider->SetValue(1 - static_cast<double>(left) / std::max({1, job->preNeedTime, job->needTime}));
    SpeedUpText->SetText(TechModel::GetSpeedUpName());
}

void TechReearchingUi::SpeddUp() { TechModel::SpeedUpResearch(); }

// The tile that leads to the technology.
Handle<BaseItemData> TechReearchingUi::GetCellObject(const Value& technology) {
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(technology.As<int>());
    const auto index = static_cast<size_t>(tech ? tech->GetType() - 1 : -1);
    return index < TechGroupInfoInfos.size() ? TechGroupInfoInfos[index] : nullptr;
}
