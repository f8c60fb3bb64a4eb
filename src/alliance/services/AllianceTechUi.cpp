#include "alliance/services/AllianceTechUi.h"

#include "alliance/members/AllianceUiController.h"
#include "alliance/services/AllianceTechCell.h"
#include "core/OvrenUtils.h"
#include "gds/LeagueBuilding.h"
#include "gds/LeagueTech.h"
#include "net/ModelManager.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(AllianceTechUi, Toggles, MemberTexts, TechDescText, RecommendText, RecommendBtn, LoopScroll, PlaceButton,
     OpenBuildUi, Change0Toggle, Change1Toggle, Change2Toggle, OpenRecommendUi)

namespace {

constexpr const char* kNotBuilt[] = {"UI.ProductionTechNotBuilt", "UI.GraduateSchoolNotBuilt",
                                     "UI.DevelopmentTechNotBuilt"};
constexpr const char* kBuilt[] = {"UI.ProductionTechAlreadyBuilt", "UI.GraduateSchoolAlreadyBuilt",
                                  "UI.DevelopmentTechAlreadyBuilt"};

}  // namespace

void AllianceTechUi::InitUIData(const Values& parameters) {
    const auto model = Model<AllianceModel>();
    LoopScroll->RegisterHandler({this, &AllianceTechUi::OnClickItem});
    const int page = parameters[0].Or(0);
    posType = page >= 0 && page < std::ssize(Toggles) ? page : 0;
    RecommendBtn->SetActive(model->IsLeader());
    ShowMode();
    StateTogglTips();
    model->GetAllianceBuilding({this, [this, model] { model->GetAllianceTech({this, &AllianceTechUi::Refresh}); }});
    model->Follow({this, &AllianceTechUi::AskAgain});
}

// Fetches the buildings and technologies again: other members may have donated, and a building that strengthens
// technologies may have been destroyed.
void AllianceTechUi::AskAgain() {
    const auto model = Model<AllianceModel>();
    model->GetAllianceBuilding({this, [this, model] { model->GetAllianceTech({this, &AllianceTechUi::ShowChanges}); }});
}

// Updates the rows in place: sorting them again would move them under the player's finger.
void AllianceTechUi::ShowChanges() {
    LoopScroll->RefreshCellsInPlaying();
    StateTogglTips();
    ShowBuilding();
}

void AllianceTechUi::OnResume() {
    BaseUI::OnResume();
    Refresh();
}

void AllianceTechUi::OnExit() {
    BaseUI::OnExit();
    Model<AllianceModel>()->IsIntTechUiInfo = false;
}

void AllianceTechUi::OnDestroy() {
    if (const auto model = Model<AllianceModel>()) model->IsIntTechUiInfo = false;
    BaseUI::OnDestroy();
}

void AllianceTechUi::Refresh() {
    SelectTab(*Toggles[posType]);
    StateTogglTips();
}

void AllianceTechUi::ShowScrollViewUi(int type, bool on) {
    if (!on) return;
    posType = type - 1;
    const auto model = Model<AllianceModel>();
    std::vector<AllianceModel::Tech> techs = model->GetLeagueTechsByType(type);
    ShowBuilding();
    const int recommended = model->GetAllianceTechInfo().recommendTechId;
    std::ranges::stable_partition(techs, [=](const auto& tech) { return tech->GetID() == recommended; });
    if (std::exchange(shownType_, type) != type) LoopScroll->ClearCells();
    FillCells(LoopScroll, techs);
}

// ---- The building that strengthens a page's technologies ----

std::string AllianceTechUi::GetNoKeyBytype(int page) {
    return page >= 0 && page < std::ssize(kNotBuilt) ? kNotBuilt[page] : "";
}
std::string AllianceTechUi::GetAlreadyKeyBytype(int page) {
    return page >= 0 && page < std::ssize(kBuilt) ? kBuilt[page] : "";
}

std::string AllianceTechUi::NameOfPreBuilding(const Ovren::GDS::LeagueTech& tech) {
    const auto row = LeagueBuildingManager::Instance()->GetDataByID(tech.GetPreBuilding());
    return row ? Word(row->GetLeagueBuildingName()) : "";
}

void AllianceTechUi::ShowBuilding() {
    const auto model = Model<AllianceModel>();
    const auto& techs = model->GetLeagueTechsByType(posType + 1);
    if (techs.empty()) return;
    const auto& first = *techs.front();
    const auto building = model->GetTheAllianceBuilding(first.GetPreBuilding());
    buName = NameOfPreBuilding(first);
    recovery_ = building ? Countdown::Until(model->GetBuildingTime() + building->reTime) : Countdown();
    UIManager::SetButtonInteractable(PlaceButton, recovery_.IsOver());
    CancelCall(&AllianceTechUi::ShowCd);
    if (recovery_.IsOver())
        return TechDescText->SetText(
            Word(model->IsBuildingMissing(first) ? GetNoKeyBytype(posType) : GetAlreadyKeyBytype(posType), {buName}));
    ShowCd();
    CallEvery(1, &AllianceTechUi::ShowCd, 1);
}

// Counts down until the destroyed building that strengthens this page's technologies can be placed again. When the time
// is up, the server has removed the building from its list, so the list is fetched again.
void AllianceTechUi::ShowCd() {
    TechDescText->SetText(
        Word("UI.GraduateSchoolDestory", {buName, OvrenUtils::GetHoursString(recovery_.Left(), /*showZero=*/true)}));
    if (!recovery_.IsPast()) return;
    CancelCall(&AllianceTechUi::ShowCd);
    Model<AllianceModel>()->GetAllianceBuilding({this, &AllianceTechUi::Refresh});
}

void AllianceTechUi::OpenBuildUi() {
    CloseImmediate(false);
    Model<AllianceModel>()->OpenAllianceController(AlliancePage::Territory, 0);
}

// ---- Recommending a technology ----

void AllianceTechUi::OpenRecommendUi() {
    bool& isRecommending = Model<AllianceModel>()->IsIntTechUiInfo;
    isRecommending = !isRecommending;
    ShowMode();
    ShowScrollViewUi(posType + 1, true);
}

void AllianceTechUi::ShowMode() {
    const bool isRecommending = Model<AllianceModel>()->IsIntTechUiInfo;
    RecommendText->SetText(Word(isRecommending ? "Btn.CancelSet" : "Btn.SetRecommend"));
    PlaceButton->Owner().SetActive(!isRecommending);
}

void AllianceTechUi::OnClickItem(Handle<BaseItemData> cell) {
    Model<AllianceModel>()->RecommendAllianceTech(Cast<AllianceTechCell>(cell)->GetTech(),
                                                  {this, &AllianceTechUi::ShowChanges});
}

void AllianceTechUi::StateTogglTips() {
    const int id = Model<AllianceModel>()->GetAllianceTechInfo().recommendTechId;
    const auto recommended = LeagueTechManager::Instance()->GetDataByID(id);
    for (int page = 1; const auto& mark : MemberTexts)
        mark->SetActive(recommended && recommended->GetTable() == page++);
}
