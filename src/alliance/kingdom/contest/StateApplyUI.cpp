/*
 * Fills the list of capitals and runs a countdown, first to the start of the war and then to its
 * end. ShowActivity builds the list and picks the phase from the server time. BeginPhase decides
 * which of two methods the repeating timer calls, and InitReadyData moves on to the fighting phase
 * by itself. A row draws what its castle record holds at once, and draws its holder and its
 * applied mark again when the model's events arrive. A tap on a row opens the capital's own window
 * with the castle's id.
 */
#include "alliance/kingdom/contest/StateApplyUI.h"

#include "alliance/kingdom/CastleLooks.h"
#include "alliance/kingdom/PlanetBattleModel.h"
#include "alliance/members/AllianceLogoImageGroup.h"
#include "content/AssetManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Effect.h"
#include "gds/MapBuildingType.h"
#include "net/ModelManager.h"
#include "ui/text/LinkImageText.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/FillCells.h"
#include "ui/widgets/LoopScrollRect.h"
#include "ui/windows/UIManager.h"
#include "world/map/MapGridManager.h"

BIND(StateApplyUI, title, desc, timeTxt, tipsText, scroll)
BIND(StateApplyCell, nameText, bonusText, holderText, holderLogo, posText, icoImage, applyGo)

void StateApplyUI::OnStart() { Model<PlanetBattleModel>()->GetStateApplyInfo(); }

// Keeps the castles that are of the capital kind and whose zone id equals GetMapSize(). The rows
// are filled from the static records before the details are requested, so the list doesn't wait
// for the server.
void StateApplyUI::InitItems() {
    std::vector<Ref<Ovren::GDS::CastleDefense>> capitals;
    for (const auto& [id, castle] : CastleDefenseManager::Instance()->GetAllDataDict())
        if (castle->GetMapBuidlingType() == CastleRules::kCapitalKind &&
            castle->GetServerZoneID() == MapGridManager::GetMapSize())
            capitals.push_back(castle);
    scroll->RegisterHandler({this, &StateApplyUI::ItemSelect});
    FillCells(scroll, capitals);
    for (const auto& capital : capitals) Model<PlanetBattleModel>()->RequestCastleDetailInfo(capital->GetID());
}

void StateApplyUI::ItemSelect(Handle<BaseItemData> cell) {
    UIManager::OpenMenuUI(UIName::UI_StateCapitalDetail, {cell->GetComponent<StateApplyCell>()->CastleData->GetID()});
}

// The list needs no activity, so it is filled even if activityCenter is empty. The check must come
// before BeginPhase, because UpdateTitle and End read activityCenter without a check of their own.
void StateApplyUI::ShowActivity() {
    InitItems();
    if (!activityCenter) return;
    BeginPhase(OvrenUtils::GetCurrentSeverTime() < activityInfo->startTime);
    desc->SetText(Word(activityCenter->GetActivityDesc()));
}

// Cancels both timers first, because ShowActivity may run again and InitReadyData calls this from
// its own tick. Otherwise an old timer would go on and both would write to timeTxt.
void StateApplyUI::BeginPhase(bool IsSign) {
    CancelCall(&StateApplyUI::InitReadyData);
    CancelCall(&StateApplyUI::InitDoingData);
    CallEvery(1.0, IsSign ? &StateApplyUI::InitReadyData : &StateApplyUI::InitDoingData);
    UpdateTitle(IsSign);
}

// The start itself belongs to the fighting phase: with a start time of 1000, a tick at 999 still
// shows the time left, and a tick at 1000 clears the text and swaps the timers.
void StateApplyUI::InitReadyData() {
    if (OvrenUtils::GetCurrentSeverTime() < activityInfo->startTime) return timeTxt->SetText(RemainingTime());
    timeTxt->SetText("");
    BeginPhase(/*IsSign=*/false);
}

// Stops its own timer once the end is reached; the title and the list stay as they are.
void StateApplyUI::InitDoingData() {
    if (OvrenUtils::GetCurrentSeverTime() < End()) return timeTxt->SetText(RemainingTime());
    CancelCall(&StateApplyUI::InitDoingData);
    timeTxt->SetText("");
}

// Counts whole days from the start, so a start time of 1000 and a GetLastDay() of 3 give 1000 + 3
// * kDay.
int64_t StateApplyUI::End() const {
    return activityInfo->startTime + activityCenter->GetLastDay() * ActivityModel::kDay;
}

void StateApplyUI::UpdateTitle(bool IsSign) {
    const std::string name = Word(activityCenter->GetActivityTitle());
    title->SetText(IsSign ? name : Word("Title.ActivityTimeFight", {name}));
    tipsText->SetText(IsSign ? Word("UI.Activitytext", {activityInfo->startTime}) : Word("UI.Activity8Ongoing"));
}

// ---- Capitals in the list

void CapitalLook::Show(const Ovren::GDS::CastleDefense& capital) const {
    const Msg::WPoint tile = CastleLooks::TileOf(capital);
    const std::string place = OvrenUtils::GetPos({std::to_string(tile.x), std::to_string(tile.y)});
    nameText->SetText(Word(capital.GetName()));
    posText->SetText(Word("UI.LeagueCoordinate", {OvrenUtils::GetLinkRegexText("AItem", place)}));
    OvrenUtils::QuickMoveLinke(posText, tile);
    icoImage->SetSprite(AssetManager::Instance()->LoadSpriteFromAtlas(capital.GetIcon(), AssetManager::Atlas_UI));
}

// Update_StateApplyResult hands over a castle id, so Refresh can skip the rows of other capitals.
// The other two handlers take no id and read the row's state from the model again.
void StateApplyCell::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Update_StateApplyResult, this, &StateApplyCell::Refresh);
    OvrenEventManager::RegisterMessage(EventName::Update_StateApplyInfo, this, &StateApplyCell::RefreshApply);
    OvrenEventManager::RegisterMessage(EventName::Update_CastleDetail, this, &StateApplyCell::ShowHolder);
}

void StateApplyCell::ChangeData(int, const Value& item) {
    CastleData = item.Maybe<Ref<Ovren::GDS::CastleDefense>>();
    // CapitalLook is a temporary filled by position, so these handles must keep the order of the
    // struct's fields.
    if (CastleData && MapBuildingTypeManager::Instance()->GetDataByID(CastleData->GetMapBuidlingType()))
        CapitalLook{nameText, posText, icoImage}.Show(*CastleData);
    ShowBonus();
    ShowHolder();
    RefreshApply();
}

// Shows just the first effect of the capital. The text is cleared before the early returns, so a
// reused row doesn't keep the bonus of another capital. An entry {7, 20} means effect 7 with the
// value 20, which is formatted by the effect's type and gets a plus sign.
void StateApplyCell::ShowBonus() {
    bonusText->SetText("");
    if (!CastleData || CastleData->GetOccupationalEffect().empty()) return;
    const auto& bonus = CastleData->GetOccupationalEffect().front();
    const auto effect = EffectManager::Instance()->GetDataByID(bonus.at(0));
    if (!effect) return;
    const std::string value =
        OvrenUtils::GetEffectDataForType(bonus.at(1), static_cast<EffectDataType>(effect->GetType()));
    bonusText->SetText(Word("UI.TextAndMore", {Word(effect->GetName()), "+" + value}));
}

// Tells three cases apart: without details the text is blank, with an allianceId of 0 the capital
// is shown as free, and otherwise the logo and the names of the alliance appear.
void StateApplyCell::ShowHolder() {
    const auto detail = CastleData ? Model<PlanetBattleModel>()->GetCastleDetail(CastleData->GetID()) : nullptr;
    const bool isHeld = detail && detail->allianceId != 0;
    holderLogo->Owner().SetActive(isHeld);
    if (!isHeld) return holderText->SetText(detail ? Word("UI.CapitalIsFree") : "");
    holderLogo->InitLogo(detail->allianceLogo);
    holderText->SetText(
        Word("UI.OccupationAlliance", {OvrenUtils::CovrtToALlName(detail->allianceShortName, detail->allianceName)}));
}

void StateApplyCell::Refresh(const Value& castleId) {
    if (CastleData && CastleData->GetID() == castleId.As<int>()) RefreshApply();
}

void StateApplyCell::RefreshApply() {
    applyGo->SetActive(CastleData && Model<PlanetBattleModel>()->IsStateApply(CastleData->GetID()));
}
