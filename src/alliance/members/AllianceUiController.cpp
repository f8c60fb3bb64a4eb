#include "alliance/members/AllianceUiController.h"

#include "alliance/members/AllianceModel.h"
#include "net/ModelManager.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/InfoUiBase.h"

BIND(AllianceUiController, TypesBaseUis, toggls, RedTips, AllianceScore, PlayerScore, ChangeAllianceToggle,
     ChangeWarToggle, ChangeTerritoryToggle, ChangeShopToggle, ChangeTaskToggle)

void AllianceUiController::InitUIData(const Values& parameters) {
    Model<AllianceModel>()->RegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
    for (const auto& tip : RedTips) tip->SetActive(false);
    if (parameters.size() > 1) childList = parameters;
    OpenTheToggle(parameters[0].Or(0));
    childList.clear();
    AllianceModel::RefreshTaskMessage();
    AllianceModel::RefreshSupplyMessage();
}

void AllianceUiController::OnResume() {
    BaseUI::OnResume();
    OpenTheToggle(type);
}

void AllianceUiController::OnExit() {
    BaseUI::OnExit();
    if (const auto model = Model<AllianceModel>())
        model->UnRegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
}

// ---- Pages and their tabs ----

void AllianceUiController::OpenTheToggle(int page) {
    type = page >= 0 && page < std::ssize(toggls) ? page : AlliancePage::Home;
    for (int place = 0; const auto& other : TypesBaseUis) other->Owner().SetActive(place++ == type);
    SelectTab(*toggls[type]);
    RefreshRedTips();
}

void AllianceUiController::ChangeAllianceToggle(bool on) { ChangePage(AlliancePage::Home, on); }
void AllianceUiController::ChangeTerritoryToggle(bool on) { ChangePage(AlliancePage::Territory, on); }
void AllianceUiController::ChangeShopToggle(bool on) { ChangePage(AlliancePage::Shop, on); }

void AllianceUiController::ChangeWarToggle(bool on) {
    if (on) {
        Model<AllianceModel>()->RemoveAllianceRedPoint(AllianceRedPointType::Attacks);
        Model<AllianceModel>()->RemoveAllianceRedPoint(AllianceRedPointType::Defences);
    }
    ChangePage(AlliancePage::Wars, on);
}

void AllianceUiController::ChangeTaskToggle(bool on) {
    if (on) AllianceModel::RefreshSupplyMessage();
    ChangePage(AlliancePage::Tasks, on);
}

void AllianceUiController::ChangePage(int page, bool on) {
    toggls[page]->SetInteractable(!on);
    if (!on) return TypesBaseUis[page]->Hide();
    ShowBaseData(page);
    const bool spends = page == AlliancePage::Territory || page == AlliancePage::Shop;
    AllianceScore->SetActive(spends);
    PlayerScore->SetActive(spends);
}

void AllianceUiController::ShowBaseData(int page) {
    type = page;
    TypesBaseUis[page]->InitUIData(childList);
}

void AllianceUiController::RefreshRedTips() {
    const auto model = Model<AllianceModel>();
    RedTips[AlliancePage::Home]->SetActive(model->IsHadAllianceInfoRed());
    RedTips[AlliancePage::Wars]->SetActive(model->IsHadAllianceWar());
    RedTips[AlliancePage::Tasks]->SetActive(model->CheckTaskRedPoint());
}
