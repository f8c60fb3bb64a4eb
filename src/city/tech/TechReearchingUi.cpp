#include "city/tech/TechReearchingUi.h"

#include "city/tech/TechGroupInfo.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "net/ModelManager.h"
#include "ui/windows/UIManager.h"

BIND(TechReearchingUi, TechGroupInfoInfos, CurrentUpdateObj, CurrentInfos, CdText, SpeedUpText, TimeSlider,
     RecommendObj, NoTipsObj, TechRecommendInfos)

void TechReearchingUi::InitUIData(const Values&) {
    AddEventHandler(EventName::Refresh_TechItem, &TechReearchingUi::Init);
    Init();
}

void TechReearchingUi::OnResume() {
    BaseUI::OnResume();
    Init();
}

void TechReearchingUi::Init() {
    ShowGroups();
    const auto model = Model<TechModel>();
    model->CalculationCanUpgrade();
    const auto running = model->GetStudyTimeLeft() > 0
                             ? LibiaryTechManager::Instance()->GetDataByID(model->CurrentStudyTechId())
                             : nullptr;
    CurrentUpdateObj->SetActive(bool(running));
    CancelCall(&TechReearchingUi::ShowCd);
    if (!running) return Recommend(model->GetCanUpgrade());

    times = std::max(1, model->GetNextLevelTime(*running));
    CurrentInfos->Init(running->GetID(), &SelectTechType);
    RecommendObj->SetActive(false);
    NoTipsObj->Owner().SetActive(false);
    ShowCd();
    CallEvery(1, &TechReearchingUi::ShowCd, 1);
}

void TechReearchingUi::ShowGroups() {
    const int level = TechModel::GetLibraryLevel();
    if (level < 1) return OvrenDebug::LogError("BuildType.Library is not building");
    for (int i = 0; i < std::ssize(TechGroupInfoInfos); ++i)
        TechGroupInfoInfos[i]->Init(i + 1, i, level, &SelectTechType);
}

void TechReearchingUi::Recommend(const std::vector<int>& next) {
    RecommendObj->SetActive(!next.empty());
    NoTipsObj->Owner().SetActive(next.empty());
    NoTipsObj->SetText(Word(Model<TechModel>()->IsAllResearched() ? "UI.TechMaxed" : "UI.NothingToResearch"));
    for (size_t i = 0; i < TechRecommendInfos.size(); ++i) {
        TechRecommendInfos[i]->Owner().SetActive(i < next.size());
        if (i < next.size()) TechRecommendInfos[i]->Init(next[i], &SelectTechType);
    }
}

void TechReearchingUi::SelectTechType(int group, int id) { UIManager::OpenMenuUI(UIName::UI_TechTree, {group, id}); }

void TechReearchingUi::ShowCd() {
    const int left = Model<TechModel>()->GetStudyTimeLeft();
    if (left < 1) return Init();
    CdText->SetText(OvrenUtils::GetHoursString(left));
    TimeSlider->SetValue(1 - static_cast<double>(left) / times);
    SpeedUpText->SetText(Model<TechModel>()->GetSpeedUpName());
}

// Returns the tile of the group that contains the technology.
Handle<BaseItemData> TechReearchingUi::GetCellObject(const Value& technology) {
    const auto tech = LibiaryTechManager::Instance()->GetDataByID(technology.As<int>());
    const auto index = static_cast<size_t>(tech ? tech->GetType() - 1 : -1);
    return index < TechGroupInfoInfos.size() ? TechGroupInfoInfos[index] : nullptr;
}
