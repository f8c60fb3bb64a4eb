#include "alliance/services/AllianceTechUi.h"

#include "alliance/services/AllianceTechCell.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "gds/LeagueTech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"

BIND(AllianceTechUi, Toggles, MemberTexts, TechDescText, RecommendText, RecommendBtn, LoopScroll, Change0Toggle,
     Change1Toggle, Change2Toggle, OpenRecommendUi, OpenHelpDetail)
TEMPLATES(AllianceTechUi, "AllianceTech")

namespace {

constexpr int kTechHelp = 3;

// By the page, and by whether all buildings stand that its technologies need.
constexpr const char* kTexts[][2] = {{"UI.ProductionTechNotBuilt", "UI.ProductionTechAlreadyBuilt"},
                                     {"UI.GraduateSchoolNotBuilt", "UI.GraduateSchoolAlreadyBuilt"},
                                     {"UI.DevelopmentTechNotBuilt", "UI.DevelopmentTechAlreadyBuilt"}};

}  // namespace

void AllianceTechUi::InitUIData(const Values& parameters) {
    const auto model = Model<AllianceModel>();
    model->RegisterDataNotify({this, &AllianceTechUi::Refresh});
    LoopScroll->RegisterHandler({this, &AllianceTechUi::Recommend});
    RecommendBtn->SetActive(model->IsLeader());
    const auto page = static_cast<size_t>(parameters[0].Or(0));
    Toggles[page < Toggles.size() ? page : 0]->SetOn(true);
    Refresh();
    model->GetAllianceBuilding({this, [this, model] { model->GetAllianceTech({this, &AllianceTechUi::Refresh}); }});
}

void AllianceTechUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void AllianceTechUi::OnDestroy() {
    if (const auto model = Model<AllianceModel>()) model->UnRegisterDataNotify({this, &AllianceTechUi::Refresh});
    BaseUI::OnDestroy();
}

void AllianceTechUi::Refresh() {
    RecommendText->SetText(LocalizationMgr::GetTextForKey(isRecommending_ ? "Btn.CancelSet" : "Btn.SetRecommend"));
    for (const auto& tab : Toggles)
        if (tab->IsOn()) tab->RaiseChange(true);
    const int id = Model<AllianceModel>()->GetAllianceTechInfo().recommendTechId;
    const auto recommended = LeagueTechManager::Instance()->GetDataByID(id);
    for (int page = 1; const auto& mark : MemberTexts)
        mark->SetActive(recommended && recommended->GetTable() == page++);
}

void AllianceTechUi::ShowScrollViewUi(int type, bool on) {
    if (!on) return;
    const auto model = Model<AllianceModel>();
    std::vector<AllianceTechEntry> entries;
    bool isComplete = true;
    for (const auto& tech : model->GetLeagueTechsByType(type)) {
        entries.push_back({tech, isRecommending_});
        if (model->IsBuildingMissing(*tech)) isComplete = false;
    }
    TechDescText->SetText(LocalizationMgr::GetTextForKey(kTexts[type - 1][isComplete]));
    FillCells(LoopScroll, entries);
}

void AllianceTechUi::OpenRecommendUi() {
    isRecommending_ = !isRecommending_;
    Refresh();
}

void AllianceTechUi::Recommend(Handle<BaseItemData> cell) {
    Model<AllianceModel>()->RecommendAllianceTech(Cast<AllianceTechCell>(cell)->GetTech());
}

void AllianceTechUi::OpenHelpDetail() { OpenHelp(kTechHelp); }
