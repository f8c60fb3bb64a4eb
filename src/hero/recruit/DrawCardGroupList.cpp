#include "hero/recruit/DrawCardGroupList.h"

#include "core/AudioManager.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "core/PlayerPreferenceData.h"
#include "core/SoundPlayLogic.h"
#include "engine/Dice.h"
#include "events/activities/ActivityModel.h"
#include "events/shop/ShopModel.h"
#include "events/tutorial/GuideManager.h"
#include "gds/ActivityTitanAppearance.h"
#include "gds/HeroNew.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/DrawCardGroupItem.h"
#include "hero/recruit/DrawCardMaskUi.h"
#include "hero/recruit/DrawCardResultEffect.h"
#include "hero/recruit/GachaModel.h"
#include "hero/recruit/GachaResaultListUi.h"
#include "hero/recruit/GachaResultItem.h"
#include "hero/recruit/rescue/RescueUI.h"
#include "hero/roster/HeroModel.h"
#include "hero/titan/TitanBaseUIInfo.h"
#include "net/ModelManager.h"
#include "player/PlayerInfoModel.h"
#include "rules/ActivityType.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/widgets/CellName.h"
#include "ui/windows/ModelViewer.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIMaskManager.h"

BIND(DrawCardGroupList, GroupItems, againPanel, DrawCardNode, resultGo, skipGo, LastTimesForHero, LeftTipObjs,
     RightTipObjst, rescueToggle, ResultItems, uiMaskManager, MoreResults, GridActivity, OnClickIgnoreEffect,
     SureResult, SetRescueOpenToggle, TopObjs, ShopButton, headline, OpenShop)

namespace {

constexpr double kLandingTime = 4.8, kFirstHeroDelay = 0.8, kHeroInterval = 0.2, kListComesIn = 1;
constexpr double kFanfareRings = 3;  // seconds after the landing in which a rare hero's fanfare still rings
constexpr double kSkinOfferDelay = 0.5;
constexpr float kCardAtOneMetre = 0.0213f;  // scale of a card one metre before the camera, on a screen of height 1
// Seconds for which touches are blocked once all results are shown. Players who tap to hurry the results would
// otherwise pay for another recruitment by accident.
constexpr double kTimeToSee = 0.8;
constexpr double kLongestWait = 11;  // seconds to wait for the server's response before the pools are shown again

int64_t PowerNow() { return Model<PlayerInfoModel>()->GetPlayerInfo()->FightPower; }

void ShowStage(int resultCount) {
    OvrenEventManager::SendMessage(EventName::Display_Model, MakeRef<DrawCardEffectData>(resultCount));
}

}  // namespace

void DrawCardGroupList::InitUIData(const Values&) {
    UIManager::GetModelObject();  // creates the model viewer if the scene has none
    AddEventHandler(EventName::Refresh_DrawCardResultUI, &DrawCardGroupList::ShowPlacedResults);
    AddEventHandler(EventName::SaveDisplayCameraPos, &DrawCardGroupList::SetCamerPos);
    AddEventHandler(EventName::ModelPosReset, &DrawCardGroupList::RefreshModelPos);
    AddEventHandler(EventName::RefreshOtherHeroForGacha, &DrawCardGroupList::CheckOtherHeroShow);
    // RefreshBuildTips is also sent when the number of free recruitments has changed.
    AddEventHandler(EventName::RefreshBuildTips, &DrawCardGroupList::RefreshPools);
    ShowPools();
    UIManager::GetGuideManager()->ContinueGuide();
    CheckActivity();
}

void DrawCardGroupList::CheckActivity() {
    const auto activities = Model<ActivityModel>()->GetActivityInfosForType(ActivityType::DrawCardSkin);
    OvrenUtils::AddItems(activities, GridActivity, Cells, CellName::ActivityButtonInDrawCardCell);
    SkinIds.clear();
    for (const auto& activity : activities)
        if (const auto row = ActivityTitanAppearanceManager::Instance()->GetDataByID(activity->id))
            SkinIds.push_back(row->GetTitanAppearanceId());
}

void DrawCardGroupList::CheckNewSKinId() {
    if (!Itemdata) return;
    for (const auto& thing : Itemdata->items)
        if (thing->type == GachaResultInfo::kItem && std::ranges::count(SkinIds, thing->id) > 0)
            TitanBaseUIInfo::OfferSkin(thing->id);
}

void DrawCardGroupList::OnResume() {
    OvrenUtils::HideHudRoot(/*isShown=*/false);
    BaseUI::OnResume();
    for (int pool = 0; const auto& panel : GroupItems) Fill(*panel, pool++);
    SetAgainMoreButton();
}

void DrawCardGroupList::OnDisable() {
    if (call_ != CallPhase::Greeting && !resultGo->IsActive()) DropStage();
}

void DrawCardGroupList::OnDestroy() {
    BaseUI::OnDestroy();
    DropStage();
    if (!UIManager::Instance()) return;
    SetTopBar(true);
    OvrenUtils::HideHudRoot(/*isShown=*/true);
}

void DrawCardGroupList::DropStage() {
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect, DrawCardResultEffect::kDrop);
}

// ---- The pools

void DrawCardGroupList::ShowPools() {
    Enter(CallPhase::None);
    SetTopBar(true);
    MoreResults->ClearLoop();
    // At the first call, the player needs none of the rules.
    const bool isFirstCall = Model<PlayerInfoModel>()->GetFTE();
    LastTimesForHero->SetText(GachaModel::IsFamousHeroPromised() && !isFirstCall
                                  ? Word("UI.DrawHeroRemainderTimes", {Model<HeroModel>()->GoldRecruitCount()})
                                  : "");
    ShowDrawCardTips();
    for (const auto* tips : {&LeftTipObjs, &RightTipObjst})
        for (const auto& tip : *tips) tip->SetActive(tip->IsActive() && !isFirstCall);
    Model<GachaModel>()->InitGacha();
    DrawCardNode->SetActive(true);
    resultGo->SetActive(false);
    skipGo->SetActive(false);
    for (int pool = 0; const auto& panel : GroupItems) Fill(*panel, pool++);
    OvrenUtils::HideHudRoot(/*isShown=*/false);
    CheckRescueSwitch();
}

void DrawCardGroupList::RefreshPools() {
    if (IsCalling()) return;
    for (const auto& panel : GroupItems) panel->Refresh();
    againPanel->Refresh();
}

void DrawCardGroupList::ShowPanels() {
    DrawCardNode->SetActive(true);
    for (const auto& panel : GroupItems) panel->Owner().SetActive(true);
}

Handle<BaseItemData> DrawCardGroupList::GetCellObject(const Value& pool) {
    const auto place = static_cast<size_t>(pool.As<int>());
    return place < GroupItems.size() ? GroupItems[place] : nullptr;
}

void DrawCardGroupList::Fill(DrawCardGroupItem& panel, int pool) {
    panel.SetItem(pool, ShopButton);
    panel.ActionStart = {this, &DrawCardGroupList::ShowStart};
    panel.Action = {this, &DrawCardGroupList::ShowResult};
}

// The tutorial gives the first call away, and offers no other one beside the hero who has just come.
void DrawCardGroupList::SetAgainMoreButton() {
    Fill(*againPanel, curCardIndex);
    againPanel->Owner().SetActive(!GuideManager::IsInNewPlayerGuide());
}

void DrawCardGroupList::ShowDrawCardTips() {
    for (const auto* tips : {&LeftTipObjs, &RightTipObjst}) {
        for (const auto& tip : *tips) tip->SetActive(false);
        Dice::PickFrom(*tips)->SetActive(true);
    }
    const auto [hero, level] = GachaModel::NextToAnswer();
    if (hero == 0) return;
    const std::string name = Word(HeroNewManager::Instance()->GetDataByID(hero)->GetHeroName());
    for (const auto& tip : RightTipObjst) tip->SetActive(&tip == &RightTipObjst.front());
    RightTipObjst.front()->GetComponent<Text>()->SetText(Word("UI.NextHeroToAnswer", {name, level}));
}

// The tutorial's call is the player's first one, so there is no choice yet to skip what the player hasn't seen.
void DrawCardGroupList::CheckRescueSwitch() {
    rescueToggle->Owner().SetActive(!Model<PlayerInfoModel>()->GetFTE());
    rescueToggle->SetOn(true);
    DrawCardResultEffect::SetRescueOff(true);
}

void DrawCardGroupList::SetRescueOpenToggle() { DrawCardResultEffect::SetRescueOff(rescueToggle->IsOn()); }

void DrawCardGroupList::OpenShop() { ShopModel::ShowInShop(ServerConfigManager::Instance()->GetGashaponGoldItemId()); }

void DrawCardGroupList::SetTopBar(bool isShow) {
    if (TopObjs)  // TopObjs may be destroyed before the window
        TopObjs->SetActive(isShow && !GuideManager::IsInNewPlayerGuide());
    if (const auto top = UIManager::GetTopRoot()) top->SetActive(isShow);
}

void DrawCardGroupList::SureResult() {
    if (call_ == CallPhase::Over && GuideManager::IsInNewPlayerGuide()) return CloseUI();
    OvrenEventManager::SendMessage(EventName::Destory_Model);
    ShowPools();
    OvrenEventManager::SendMessage(EventName::ShowModelViewCamera);
}

// ---- From the request to its response

void DrawCardGroupList::Enter(CallPhase phase) {
    call_ = phase;
    callSince_ = Clock::GameTime();
}

bool DrawCardGroupList::IsCalling() const {
    return (call_ != CallPhase::None && call_ != CallPhase::Over) || hold_ || SceneObject::FindComponent<RescueUI>();
}

void DrawCardGroupList::OnFrame() {
    const double passed = Clock::GameTime() - callSince_;
    if (call_ == CallPhase::Sent && passed >= kLongestWait) SureResult();
    if (call_ == CallPhase::Answered && passed >= kLandingTime) ShowInfo();
}

void DrawCardGroupList::ShowStart(int resultCount) {
    Enter(CallPhase::Sent);
    powerNeedShow = PowerNow();
    Itemdata = nullptr;
    SetTopBar(false);
    DrawCardNode->SetActive(false);
    resultGo->SetActive(false);
    ShowStage(resultCount);
}

void DrawCardGroupList::ShowResult(const Ref<Msg::UpdateItemData>& answer, int pool) {
    Itemdata = answer->errorCode == 0 ? answer : nullptr;
    if (!Itemdata) return SureResult();
    curCardIndex = pool;
    DrawCardNode->SetActive(false);  // if the response has taken longer than kLongestWait, the pools are visible again
    ShowStage(static_cast<int>(answer->items.size()));
    // The capsule lands only for heroes who will be introduced. For items it would take too long, because players
    // recruit dozens of times a week.
    const bool bringsHero = std::ranges::any_of(answer->items, [](const auto& thing) {
        const GachaResultInfo info(thing);
        return info.ResulHeroData && (!info.isHadHero || info.IsFamous());
    });
    if (!DrawCardResultEffect::IsRescueOff() || !bringsHero) return ShowInfo();
    Enter(CallPhase::Answered);
    AudioManager::PlaySfx("recruitment");
    AudioManager::PauseMusic(kLandingTime + kFanfareRings);
    UIManager::GetDisplayModel()->GetSingleModelObject()->GetComponent<DrawCardResultEffect>()->Announce(answer->items);
    skipGo->SetActive(true);
}

void DrawCardGroupList::ShowInfo() {
    Enter(CallPhase::OnStage);
    skipGo->SetActive(false);
    // If another window has covered this one meanwhile, the scene with the results was removed and has to be shown
    // again.
    if (!UIManager::GetDisplayModel()->GetSingleModelObject()) ShowStage(static_cast<int>(Itemdata->items.size()));
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect, Itemdata);
}

void DrawCardGroupList::OnClickIgnoreEffect() {
    if (call_ != CallPhase::Answered) return;
    for (const auto name : {"recruitment", "famous_hero_comes"})
        if (const auto sound = AudioManager::GetSoundPlayLogicByName(name)) sound->StopNow();
    OvrenEventManager::SendMessage(EventName::Refresh_DrawCardResultEffect, DrawCardResultEffect::kClear);
    ShowInfo();
}

// ---- The results

bool DrawCardGroupList::HasMany() const { return Itemdata && Itemdata->items.size() > DrawCardResultEffect::kPlaces; }

void DrawCardGroupList::ShowPlacedResults(const Value& screenPoints) {
    if (HasMany())
        Model<GachaModel>()->GetReultGroupList(Itemdata->items);
    else
        ShowItemCards(screenPoints.As<std::vector<Vector3>>());
    SetTopBar(true);
    if (Model<HeroModel>()->GetResultInfoCount() > 0) {
        Enter(CallPhase::Greeting);
        HeroIndex = 0;
        HasMany() ? ShowNewHeroAfter(kFirstHeroDelay) : ShowNewHero();
    } else {
        Enter(CallPhase::Over);
        HasMany() ? ShowMoreResults() : HoldTouches(kTimeToSee);
        ShowPowerUp();
    }
}

// Shows a card over each result in the scene that is an item. Heroes get no card.
void DrawCardGroupList::ShowItemCards(const std::vector<Vector3>& screenPoints) {
    SetAgainMoreButton();
    resultGo->SetActive(true);
    headline->SetActive(Itemdata->items.size() != 1 || !GachaResultInfo(Itemdata->items[0]).ResulHeroData);
    uiMaskManager->SetCallBack({this, &DrawCardGroupList::ClickInfo});
    uiMaskManager->GetMaskManager()->ClearAllClickArea();
    const auto stage = UIManager::GetDisplayModel()->GetSingleModelObject()->GetComponent<DrawCardResultEffect>();
    for (int slot = 0; slot < std::ssize(ResultItems); ++slot) {
        const auto info = stage->GetResultIn(slot);
        GachaResultItem& card = *ResultItems[slot];
        card.Owner().SetActive(info && !info->ResulHeroData);
        if (!card.Owner().IsActive()) continue;
        card.InitData(info, /*IsShowEffect=*/false);
        card.Owner().SetLocalPosition(TransformUIPosition(screenPoints.at(slot)));
        // The card is as large as the picture in the scene. The third number is the distance from the camera.
        card.Owner().SetLocalScale(Vector3(kCardAtOneMetre * resultGo->Rect()->Size().y / screenPoints.at(slot).z));
        card.SetMask(uiMaskManager->GetMaskManager());
    }
}

void DrawCardGroupList::ClickInfo(Handle<UIRect> area) {
    if (const auto button = area->GetComponent<Button>()) button->Click();
}

Vector3 DrawCardGroupList::TransformUIPosition(Vector3 screenPoint) const {
    return Vector3(resultGo->Rect()->ScreenToLocal(Vector2(screenPoint)).value_or(Vector2(0)), 0);
}

void DrawCardGroupList::ShowPowerUp() {
    const int64_t before = std::exchange(powerNeedShow, 0);
    if (before < 1 || PowerNow() <= before) return;
    PlayerPreferenceData::CheckNeedShowValueUp(PowerNow(), PlayerPreferenceData::UserPower);
    UIManager::ShowPowerTips(PowerNow() - before);
}

void DrawCardGroupList::ShowNewHeroAfter(double seconds) {
    hold_.emplace();
    CallAfter(seconds, &DrawCardGroupList::ShowNewHero);
}

void DrawCardGroupList::ShowNewHero() {
    const auto info = Model<HeroModel>()->GetResultInfoByIndex(HeroIndex++);
    const bool isShown = info && UIManager::OpenMenuUI(UIName::UI_GetHeroShow, {info->ResulHeroData, info});
    ResetRaycasts();
    if (!isShown) EndGreeting();
}

// Called when the window that introduces a hero has closed. If that was part of a recruitment, introduces the next new
// hero, or ends the introductions after the last one.
void DrawCardGroupList::CheckOtherHeroShow() {
    const auto heroes = Model<HeroModel>();
    if (call_ != CallPhase::Greeting || !heroes) return;
    HeroIndex < heroes->GetResultInfoCount() ? ShowNewHeroAfter(kHeroInterval) : EndGreeting();
}

void DrawCardGroupList::EndGreeting() {
    Enter(CallPhase::Over);
    ShowPowerUp();
    // The tutorial's only call brings one hero, who has just been introduced.
    if (Model<PlayerInfoModel>()->GetFTE()) return CloseImmediate(/*closeNow=*/false);
    if (HasMany()) return ShowMoreResults();
    HoldTouches(kTimeToSee);
    CheckNewSKinId();
}

void DrawCardGroupList::ShowMoreResults() {
    HoldTouches(kListComesIn);
    MoreResults->InitUiData(*Itemdata);
    CallAfter(kSkinOfferDelay, &DrawCardGroupList::CheckNewSKinId);
}

void DrawCardGroupList::HoldTouches(double seconds) {
    hold_.emplace();
    CallAfter(seconds, &DrawCardGroupList::ResetRaycasts);
}

void DrawCardGroupList::ResetRaycasts() { hold_.reset(); }
void DrawCardGroupList::SetCamerPos(const Value& position) { pos = position.As<Vector3>(); }

void DrawCardGroupList::RefreshModelPos() {
    OvrenEventManager::SendMessage(EventName::Destory_Model, resultGo->IsActive() ? Value(pos) : Value());
}
