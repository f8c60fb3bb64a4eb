/*
 * Shows one state capital with the alliances that have applied for it, and lets the player apply.
 * The list is requested on opening and arrives in Refresh. ApplyState sends an application through
 * the model; the event Update_StateApplyResult then makes RefreshScroll fetch the list again and
 * update the button.
 */
#include "alliance/kingdom/contest/StateApplyDetailUiInfo.h"

#include "alliance/kingdom/PlanetBattleModel.h"
#include "core/OvrenUtils.h"
#include "gds/MapBuildingType.h"
#include "net/ModelManager.h"
#include "ui/text/LinkImageText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "world/map/WorldDataManager.h"

BIND(StateApplyDetailUiInfo, titleText, nameText, posText, icoImage, applyButton, applyText, scroll, ApplyState)
BIND(StateCaoitalSignUpCell, allianceNameText, alliancePowerText, allianceRankText)

void StateApplyDetailUiInfo::InitUIData(const Values& parameters) {
    if (parameters.empty()) return;
    stateId = parameters[0].As<int>();
    AddEventHandler(EventName::Update_StateApplyResult, &StateApplyDetailUiInfo::RefreshScroll);
    // Needs stateId, which the request carries; RefreshScroll compares events with it too.
    AskForAlliances();
    const bool hasApplied = Model<PlanetBattleModel>()->IsStateApply(stateId);
    if (hasApplied || Model<ActivityModel>()->IsImperialCity())
        UIManager::SetButtonInteractableWithGray(applyButton, hasApplied);
    else
        // The time for applications is over. The grey button still takes taps, and then shows a notice that says so.
        UIManager::SetButtonInteractable(applyButton, false);
    InitData();
}

void StateApplyDetailUiInfo::InitData() {
    const auto capital = WorldDataManager::Instance()->GetCastleDefense(stateId);
    // If the capital's row or its building type is missing, the name, position and picture stay
    // unset, while the list and the button still work.
    if (!capital || !MapBuildingTypeManager::Instance()->GetDataByID(CastleRules::kCapitalKind)) return;
    titleText->SetText(Word(capital->GetName()));
    CapitalLook{nameText, posText, icoImage}.Show(*capital);
}

void StateApplyDetailUiInfo::ApplyState() {
    // Asked again at each tap, because the time for applications can end while the window is open.
    if (!Model<ActivityModel>()->IsImperialCity()) return UIManager::ShowNoticeByLangueKey("Tips.Activity8SigninEnd");
    Model<PlanetBattleModel>()->ApplyState(stateId);
}

void StateApplyDetailUiInfo::AskForAlliances() {
    Model<PlanetBattleModel>()->GetStateApplyDetail(stateId, {this, &StateApplyDetailUiInfo::Refresh});
}

void StateApplyDetailUiInfo::Refresh(const std::vector<Ref<Msg::AllianceInfo>>& list) {
    // The number of applicants is the length of the answer, so an empty list shows 0.
    applyText->SetText(Word("UI.EnrolmentLeague", {static_cast<int>(list.size())}));
    FillCells(scroll, list);
}

void StateApplyDetailUiInfo::RefreshScroll(const Value& castleId) {
    // The event carries a castle's id, and a result for another capital must not refresh this
    // window.
    if (castleId.As<int>() != stateId) return;
    AskForAlliances();
    UIManager::SetButtonInteractableWithGray(applyButton, Model<PlanetBattleModel>()->IsStateApply(stateId));
}

void StateCaoitalSignUpCell::ChangeData(int, const Value& item) {
    if (!item.Is<Ref<Msg::AllianceInfo>>()) return;
    const auto alliance = item.As<Ref<Msg::AllianceInfo>>();
    allianceNameText->SetText(OvrenUtils::CovrtToALlName(*alliance));
    // The braces turn a narrowing conversion of the power into a compile error.
    alliancePowerText->SetText(OvrenUtils::GetStrForNumber(int64_t{alliance->fightPower}));
    allianceRankText->SetText(std::to_string(alliance->rank));
}
