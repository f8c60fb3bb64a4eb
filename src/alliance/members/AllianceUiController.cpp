#include "alliance/members/AllianceUiController.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "engine/controls/Toggle.h"
#include "engine/text/Text.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/InfoUiBase.h"

BIND(AllianceUiController, TypesBaseUis, toggls, RedTips, AllianceScore, PlayerScore, allianceScoreText,
     playerScoreText, ChangeAllianceToggle, ChangeWarToggle, ChangeTerritoryToggle, ChangeShopToggle, ChangeTaskToggle)
TEMPLATES(AllianceUiController, "Alliance")

void AllianceUiController::InitUIData(const Values& parameters) {
    const auto model = Model<AllianceModel>();
    model->RegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
    model->RegisterDataNotify({this, &AllianceUiController::RefreshScores});
    Model<PlayerInfoModel>()->RegisterDataNotify({this, &AllianceUiController::RefreshScores});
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
    StopListening();
}

void AllianceUiController::OnDestroy() {
    StopListening();
    BaseUI::OnDestroy();
}

void AllianceUiController::StopListening() {
    if (const auto model = Model<AllianceModel>()) {
        model->UnRegisterTipNotify({this, &AllianceUiController::RefreshRedTips});
        model->UnRegisterDataNotify({this, &AllianceUiController::RefreshScores});
    }
    if (const auto player = Model<PlayerInfoModel>())
        player->UnRegisterDataNotify({this, &AllianceUiController::RefreshScores});
}

// ---- Pages ----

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
    RefreshScores();
}

void AllianceUiController::ShowBaseData(int page) {
    type = page;
    TypesBaseUis[page]->InitUIData(childList);
}

void AllianceUiController::RefreshScores() {
    allianceScoreText->SetText(OvrenUtils::GetStrForNumber(int64_t{Model<AllianceModel>()->GetAllianceInfo()->Score}));
    playerScoreText->SetText(
        OvrenUtils::GetStrForNumber(int64_t{Model<PlayerInfoModel>()->GetPlayerInfo()->allianceScore}));
}

void AllianceUiController::RefreshRedTips() {
    const auto model = Model<AllianceModel>();
    RedTips[AlliancePage::Home]->SetActive(model->IsHadAllianceInfoRed());
    RedTips[AlliancePage::Wars]->SetActive(model->IsHadAllianceWar());
    RedTips[AlliancePage::Tasks]->SetActive(model->CheckTaskRedPoint());
}
