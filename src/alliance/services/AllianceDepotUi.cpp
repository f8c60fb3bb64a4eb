#include "alliance/services/AllianceDepotUi.h"

#include "alliance/members/AllianceModel.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "gds/ServerConfig.h"
#include "net/ModelManager.h"
#include "rules/ResourcesType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/widgets/SelectTab.h"
#include "ui/windows/UIManager.h"

BIND(AllianceDepotUi, TitleText, DescText, CdText, Toggles, MemberTexts, PlaceButton, LoopScroll, noTaxes,
     ChangeMoenyToggle, ChangeR1, ChangeR2, ChangeR3, ChangeR4, SetOutNow, OpenSettingNow, ShowHelp)
BIND(AllianceDepotItem, DesText, TimeText)
BIND(AllianceDepotSettingUi, Toggles, PlaceButton, ChangeR0, ChangeR1, ChangeR2, ChangeR3, ChangeR4, SetOutNow)

namespace {

constexpr int kDepotHelp = 7;

int DepotPause() { return Model<AllianceModel>()->DepotPause().Left(); }
std::string DepotPauseText() { return Word("UI.ResourceWarehouseInCd", {OvrenUtils::GetHoursString(DepotPause())}); }

bool MayHandOut() { return Model<AllianceModel>()->IsLeader(); }

void HandOutAndClose(const std::vector<int>& types, BaseUI& window) {
    if (!MayHandOut()) return UIManager::ShowNoticeByLangueKey("ErrorCode_NoRight");
    if (DepotPause() > 0) return UIManager::ShowNotice(DepotPauseText());
    Model<AllianceModel>()->SetOutResourceNow(types, {&window, [&window] { window.CloseImmediate(false); }});
}

void SetChosen(std::vector<int>& chosen, int entry, bool on) {
    if (!on)
        std::erase(chosen, entry);
    else if (std::ranges::count(chosen, entry) == 0)
        chosen.push_back(entry);
}

}  // namespace

// ---- The depot ----

void AllianceDepotUi::InitUIData(const Values&) {
    CdText->SetText("");
    Ask();
    Model<AllianceModel>()->Follow({this, &AllianceDepotUi::Ask});
}

void AllianceDepotUi::Ask() { Model<AllianceModel>()->GetAllianceWarehouse({this, &AllianceDepotUi::Refresh}); }

void AllianceDepotUi::Refresh() {
    const Msg::AllianceWarehouseInfo& depot = *Model<AllianceModel>()->GetWarehouseInfo();
    const int leastResources = ServerConfigManager::Instance()->GetAllianceAwardResources();
    const int leastMoney = ServerConfigManager::Instance()->GetAllianceAwardDiamonds();
    TitleText->SetText(Word("UI.AllianceDepotLogTax", {depot.taxRate / 100}));
    DescText->SetText(Word("UI.ResourceWarehouse", {leastResources, leastMoney}));
    for (int type = 1; type < std::ssize(Toggles); ++type) ShowStock(type, type, leastResources);
    ShowStock(0, ResourcesType::Money, leastMoney);
    noTaxes->SetActive(depot.records.empty());
    FillCells(LoopScroll, depot.records);
    UIManager::SetButtonInteractable(PlaceButton, MayHandOut() && (DepotPause() == 0 || SelectInts.empty()));
    CancelCall(&AllianceDepotUi::ShowCd);
    if (DepotPause() > 0) CallEvery(1, &AllianceDepotUi::ShowCd, 1);
    CdText->SetText(DepotPause() > 0 ? DepotPauseText() : "");
}

// Shows how much of a resource the depot holds. When the amount reaches `least`, from which the resource can be handed
// out, its toggle is switched on; after that, the player's own choice stays.
void AllianceDepotUi::ShowStock(int slot, int type, int least) {
    const int amount = Model<AllianceModel>()->GetWarehouseRes(type);
    MemberTexts[slot]->SetText(OvrenUtils::GetSymbolForNumber(int64_t{amount}));
    Toggles[slot]->SetInteractable(amount >= least);
    if (amount < least) {
        Toggles[slot]->SetOn(false);
        offered_.erase(type);
    } else if (offered_.insert(type).second) {
        SelectTab(*Toggles[slot]);
    }
}

void AllianceDepotUi::ChangeMoenyToggle(bool on) { ShowScrollViewUi(ResourcesType::Money, on); }
void AllianceDepotUi::ShowScrollViewUi(int type, bool on) { SetChosen(SelectInts, type, on); }

void AllianceDepotUi::ShowCd() {
    if (DepotPause() > 0) return CdText->SetText(DepotPauseText());
    CdText->SetText("");
    UIManager::SetButtonInteractable(PlaceButton, MayHandOut());
    CancelCall(&AllianceDepotUi::ShowCd);
}

void AllianceDepotUi::SetOutNow() { HandOutAndClose(SelectInts, *this); }
void AllianceDepotUi::OpenSettingNow() {
    UIManager::OpenPopupByName(UIName::UI_AllianceDepotSetting_win, {SelectInts});
}
void AllianceDepotUi::ShowHelp() { OpenHelp(kDepotHelp); }

void AllianceDepotItem::ChangeData(int, const Value& item) {
    const auto paid = item.As<Ref<Msg::WarehouseRecord>>();
    DesText->SetText(Word("UI.PaymentTax", {paid->allianceShortName, paid->name,
                                            AllianceModel::GetWarehouseResName(paid->itemId), paid->count}));
    TimeText->SetText(OvrenUtils::GetDataTimeString(paid->time));
}

// ---- The ranks that get a share of the depot ----

void AllianceDepotSettingUi::InitUIData(const Values& parameters) {
    SelectInts = PlayerPreferenceData::GetAllianceWarehousePosInts();
    if (parameters[0].Is<std::vector<int>>()) ResourceInts = parameters[0].As<std::vector<int>>();
    for (int position = 0; const auto& toggle : Toggles) toggle->SetOn(std::ranges::count(SelectInts, position++) > 0);
    CallEvery(1, &AllianceDepotSettingUi::ShowCdTime);
}

void AllianceDepotSettingUi::ShowScrollViewUi(int position, bool on) { SetChosen(SelectInts, position, on); }
void AllianceDepotSettingUi::ShowCdTime() {
    UIManager::SetButtonInteractable(PlaceButton, MayHandOut() && DepotPause() < 1);
}

void AllianceDepotSettingUi::SetOutNow() {
    PlayerPreferenceData::SetAllianceWarehousePosInts(SelectInts);
    HandOutAndClose(ResourceInts, *this);
}

void AllianceDepotSettingUi::CloseUI() {
    PlayerPreferenceData::SetAllianceWarehousePosInts(SelectInts);
    BaseUI::CloseUI();
}
