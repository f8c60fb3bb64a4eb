#include "city/screen/CityEntries.h"

#include "alliance/members/AllianceModel.h"
#include "app/App.h"
#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/TipsBubble.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/GrowthRoad.h"
#include "city/screen/CityEntry.h"
#include "city/screen/OnlineRewardModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/input/Input.h"
#include "events/activities/ActivityModel.h"
#include "events/pass/WarPassModel.h"
#include "events/shop/ShopModel.h"
#include "events/shop/offers/FirstRechargeButton.h"
#include "events/tasks/TaskModel.h"
#include "gds/RechargeGift.h"
#include "gds/RechargeGiftEdit.h"
#include "gds/ServerConfig.h"
#include "hero/roster/CanGetHeroTip.h"
#include "hero/roster/HeroModel.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "rules/EffectId.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

namespace {

// State of the capsule that brings the timed gifts to the city.
enum OnlinePlain { kWaits = 0, kReady = 1, kNoMore = 3 };
constexpr int kCapsuleLeaves = 4;  // seconds in which the capsule leaves after a gift has been taken

// Returns the name of the offer's picture; empty if the tables don't contain the offer.
std::string PictureOf(const Msg::RechargeGiftInfo& gift) {
    if (gift.IsGmtGift) {
        const auto picture = RechargeGiftEditManager::Instance()->GetDataByID(gift.iconId);
        return picture ? picture->GetIcon() : "";
    }
    auto row = RechargeGiftManager::Instance()->GetDataByID(gift.Id);
    if (!row) row = RechargeGiftManager::Instance()->GetDataByID(gift.RechargeId);
    return row ? row->GetMoneyLevelIcon() : "";
}

// Returns whether a red point may draw the player to gifts, offers and missions.
bool CanPoint() { return !Model<HeroModel>()->IsFirstDay() && !CityEntry::IsQuiet(); }

int TimeLeftOfGift() { return Countdown::Until(Model<ShopModel>()->GetExpireRechargeTime()).Left(); }

}  // namespace

BIND(CityEntries, onlineGo, Activity2, SecHeroNew, Activity4, shipGrowthBtn, btnWarPass, activity, activityWeal, skills,
     shop, alliance, firstPurchase, offersFold, offers, shopNewTips, expeditionTips, CanGetHeroArea, AttackWarnButton,
     ReinforceButton, buffImgs, buffBg, buffMore, buffMoreCount, OpenActivityUI, OpenActivityWealUI, OpenNoticeUI,
     OpenRadarUI, OpenWarPass, OpenBuff, OpenBuffTips, OpenOnlineReward, OpenShipGrowth, FoldOffers)

void CityEntries::OnCreate() {
    OvrenEventManager::RegisterMessage(EventName::Change_RaderData, this, &CityEntries::radarStateUI);
    OvrenEventManager::RegisterMessage(EventName::ChangeBuff, this, &CityEntries::RefreshBuff);
    OvrenEventManager::RegisterMessage(EventName::RefreshOnlineReward, this, &CityEntries::RefreshOnlineReward);
    OvrenEventManager::RegisterMessage(EventName::Notice_Change, this, &CityEntries::NoticeIco);
    OvrenEventManager::RegisterMessage(EventName::ShipUpgradeFinish, this, &CityEntries::ShowEntries);
    OvrenEventManager::RegisterMessage(EventName::Refresh_CityProgress, this, &CityEntries::ShowAlliance);
    OvrenEventManager::RegisterMessage(EventName::ShipGrowthRefresh, this, &CityEntries::RefreshShipGrowth);
    OvrenEventManager::RegisterMessage(EventName::UpdateShopRedPoint, this, &CityEntries::UpdateShopNewTip);
    OvrenEventManager::RegisterMessage(EventName::WarPass_Change, this, &CityEntries::RefreshWarPassNewTips);
    OvrenEventManager::RegisterMessage(EventName::CanGetHeroOrUpStar, this, &CityEntries::ShowCanGetHeroTip);
    OvrenEventManager::RegisterMessage(EventName::UpdateRedPoint, this, &CityEntries::InitActivityTips);
    OvrenEventManager::RegisterMessage(EventName::ReConnect_Login, this, &CityEntries::InitNewTipData);
    OvrenEventManager::RegisterMessage(EventName::Show_ActivityTips, this, &CityEntries::ShowActivityTips);
    OvrenEventManager::RegisterMessage(EventName::Hide_ActivityTips, this, &CityEntries::HideActivityTips);
    OvrenEventManager::RegisterMessage(EventName::Show_ActivityWealTips, this, &CityEntries::ShowActivityWealTips);
    OvrenEventManager::RegisterMessage(EventName::Hide_ActivityWealTips, this, &CityEntries::HideActivityWealTips);
}

void CityEntries::ShowEntries() {
    InitNewTipData();
    UpdateShopNewTip();
    ShopGigtIco();
    radarStateUI(Value());
    RefreshBuff();
    RefreshOnlineReward();
    NoticeIco();
    CheckSecDayHero();
    activity->Show(true);
    activityWeal->Show(true);
    skills->Show(true);
    shop->Show(true);
    ShowAlliance();
    firstPurchase->UpdateRechargeState();
    btnWarPass->Show(Model<WarPassModel>()->GetTimeLeft() > 0);
    RefreshWarPassNewTips();
    offers->SetActive(false);
}

void CityEntries::OnLateFrame() {
    RefreshFold();
    if (offers->IsActive() && IsTouchedBeside()) offers->SetActive(false);
}

// Returns whether a finger has just touched the screen outside the unfolded offers and their button.
bool CityEntries::IsTouchedBeside() const {
    const auto touches = Input::Current().Touches();
    if (touches.empty() || touches.front().phase != TouchPhase::Began) return false;
    const auto isOn = [&](const SceneObject& area) {
        return area.Rect()->ContainsScreenPoint(touches.front().position);
    };
    return !isOn(*offers) && !isOn(offersFold->Owner());
}

// Shows the fold while there are offers, with a red point if something waits behind it.
void CityEntries::RefreshFold() {
    bool isOffered = firstPurchase->Owner().IsActive(), isReady = isOffered && firstPurchase->IsGiftWaiting();
    for (const auto& entry : {btnWarPass, Activity2, activityWeal}) {
        if (!entry->Owner().IsActive()) continue;
        isOffered = true;
        isReady = isReady || entry->IsReady();
    }
    offersFold->Show(isOffered && !Model<TaskModel>()->IsDebutOpen());
    offersFold->ShowReady(isReady && !offers->IsActive());
}

// Shows the button as soon as it leads to alliances, and at the latest when a guide explains it.
void CityEntries::ShowAlliance() {
    alliance->Show(true);
    if (AllianceModel::IsHallThere()) alliance->Owner().SetActive(true);
}

// ---- Buttons

void CityEntries::OpenActivityUI() { UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::nromal}); }
void CityEntries::OpenActivityWealUI() { UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal}); }
void CityEntries::OpenNoticeUI() { UIManager::OpenMenuUI(UIName::UI_NoticeInGame_win); }
void CityEntries::OpenWarPass() { UIManager::OpenMenuUI(UIName::UI_WarPass); }
void CityEntries::OpenBuff() { UIManager::OpenMenuUI(UIName::UI_CityBuff); }
void CityEntries::OpenOnlineReward() { UIManager::OpenMenuUI(UIName::UI_OnlineReward_fulltips); }
void CityEntries::OpenShipGrowth() { UIManager::OpenMenuUI(UIName::UI_ShipGrowthUI); }
void CityEntries::FoldOffers() { offers->SetActive(!offers->IsActive()); }

void CityEntries::OpenRadarUI() { UIManager::OpenMenuUI(UIName::UI_Radar); }

void CityEntries::OpenBuffTips(Handle<SceneObject> go) {
    const auto request = ShowItemTipsEntity::At(*go->Rect(), {});
    request->ShowType = ShowType::NoItemIcon;
    request->clickEvent = MaskClickEvent;
    TipsBubble::Show(UIName::UI_HaveBuff_fulltips, request);
}

// ---- The radar's warning, and the active buffs

// Updates the warnings about approaching marches, and sounds the alarm for one that hasn't been announced yet. If
// `newMarch` has just appeared, shows the warnings even if the player has dismissed earlier ones.
void CityEntries::radarStateUI(const Value& newMarch) {
    const auto radar = Model<RaderModel>();
    if (newMarch) radar->SetIsIgnore(false);
    bool isAttacked = false, isHelped = false;
    for (const auto& [id, march] : radar->GetRadarModelData()) {
        switch (static_cast<RaderType>(march->raderType)) {
            case RaderType::Attack:
            case RaderType::Detect:
            case RaderType::Mass: isAttacked = true; break;
            case RaderType::Transport:
            case RaderType::Support: isHelped = true; break;
            default: isAttacked = isHelped = false;
        }
    }
    AttackWarnButton->SetActive(isAttacked && !radar->GetIsIgnore());
    ReinforceButton->SetActive(isHelped && !radar->GetIsIgnore());
    if (const auto march = radar->TakeNews())
        AudioManager::PlaySfx(!RaderModel::IsHostile(*march)                            ? "march_returns"
                              : march->raderType == static_cast<int>(RaderType::Detect) ? AudioManager::BtnWarningSound
                                                                                        : AudioManager::Alarm);
}

// Shows the running buffs. If there are more buffs than icons, the last icon is replaced by the number of remaining
// buffs.
void CityEntries::RefreshBuff() {
    const auto running = Model<BuffModel>()->GetAllOpenBuff();
    const size_t shown = running.size() > buffImgs.size() ? buffImgs.size() - 1 : running.size();
    buffBg->SetActive(!running.empty());
    for (size_t i = 0; i < buffImgs.size(); ++i) {
        buffImgs[i]->Owner().SetActive(i < shown);
        if (i < shown) running[i]->SetSprite(buffImgs[i]);
    }
    buffMore->SetActive(running.size() > shown);
    buffMoreCount->SetText(std::to_string(running.size() - shown));
}

Vector3 CityEntries::GetBuffPosition() const { return buffImgs.front()->Owner().Position(); }

// ---- Entries with a countdown

void CityEntries::ShopGigtIco() {
    const auto gift = Model<ShopModel>()->GetCityShowGiftInfo();
    if (!gift || TimeLeftOfGift() < 1) {
        CancelCall(&CityEntries::GiftCountDown);
        return Activity2->Show(false);
    }
    const std::string picture = PictureOf(*gift);
    if (picture.empty() && !gift->IsGmtGift) return;
    if (!picture.empty())
        Activity2->SetPicture(
            AssetManager::Instance()->LoadSprite(picture, AssetManager::UISprite_Path_RechargeGiftPath));
    Activity2->Show(true);
    if (!IsCallPending(&CityEntries::GiftCountDown)) CallEvery(1, &CityEntries::GiftCountDown, 1);
    GiftCountDown();
}

void CityEntries::GiftCountDown() {
    const int left = TimeLeftOfGift();
    left < 1 ? ShopGigtIco() : Activity2->ShowText(Word("UI.BtnGiftsName", {OvrenUtils::GetHoursString(left)}));
}

void CityEntries::CheckSecDayHero() {
    if (!IsCallPending(&CityEntries::ShowSecTime)) CallEvery(1, &CityEntries::ShowSecTime, 1);
    ShowSecTime();
}

// Shows whether a new player can collect the free hero of the second day. The time left is shown in the window only:
// one countdown beside this entry is enough. Called every second, also when the time is over: the entry disappears only
// after the server has reported that the hero was collected.
void CityEntries::ShowSecTime() {
    const auto gift = Model<HeroModel>()->SecDayReardInfo();
    const bool isOffered = gift && !gift->got;
    SecHeroNew->Show(isOffered);
    if (!isOffered) return CancelCall(&CityEntries::ShowSecTime);
    SecHeroNew->ShowReady(gift->lefttime <= 0);
}

void CityEntries::RefreshOnlineReward() {
    CancelCall(&CityEntries::RefreshOnlineRewardTime);
    const bool isInCity = App::GetGameMode() != GameMode::World, isOpen = Model<OnlineRewardModel>()->CheckOpen();
    onlineGo->Show(isInCity && isOpen);
    if (!isInCity) return;
    if (!isOpen) return OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kNoMore);
    CallEvery(1, &CityEntries::RefreshOnlineRewardTime, 1);
    RefreshOnlineRewardTime();
}

void CityEntries::RefreshOnlineRewardTime() {
    const auto model = Model<OnlineRewardModel>();
    const auto left = static_cast<int>(model->GetTimeLeft());
    onlineGo->ShowText(left > 0 ? OvrenUtils::GetHoursString(left) : Word("Btn.Get"));
    onlineGo->ShowReady(left <= 0);
    if (left <= 0) {
        CancelCall(&CityEntries::RefreshOnlineRewardTime);
        OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kReady);
    } else if (model->GetDuringTime() - left >= kCapsuleLeaves) {
        OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kWaits);
    }
}

// ---- Red points

void CityEntries::NoticeIco() {
    const bool isNew = Model<NoticeModel>()->CheckRedPoint();
    Activity4->Show(isNew);
    OvrenEventManager::SendMessage(EventName::RefreshBuildTips,
                                   Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::EventSquare));
}

void CityEntries::InitActivityTips() {
    const bool isReady = Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::nromal);
    activity->ShowReady(isReady && !CityEntry::IsQuiet());
    activityWeal->ShowReady(CanPoint() && Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::weal));
}

void CityEntries::InitNewTipData() {
    InitActivityTips();
    InitExpeditionTips();
    RefreshShipGrowth();
}

void CityEntries::ShowActivityTips() { activity->ShowReady(!CityEntry::IsQuiet()); }
void CityEntries::HideActivityTips() { activity->ShowReady(false); }
void CityEntries::ShowActivityWealTips() { activityWeal->ShowReady(CanPoint()); }
void CityEntries::HideActivityWealTips() { activityWeal->ShowReady(false); }
void CityEntries::RefreshWarPassNewTips() { btnWarPass->ShowReady(Model<WarPassModel>()->CheckRedPoint()); }
void CityEntries::UpdateShopNewTip() { shopNewTips->SetActive(CanPoint() && Model<ShopModel>()->IsShowRedPoint()); }

// Shows the red point if stamina is full, because it then grows no further, or if heroes can explore.
void CityEntries::InitExpeditionTips() {
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    const bool isRested = stamina && stamina->curStrength > 0 && stamina->curStrength >= stamina->maxStrength;
    expeditionTips->SetActive(CanPoint() && (isRested || Model<HeroModel>()->IsShowCanHeroArchaeology() > 0));
}

void CityEntries::RefreshShipGrowth() {
    // In a large city, the entry is only shown while a reward waits. The buttons around the main ship lead there, too.
    constexpr int kOnlyRewards = 12;
    const bool isReady = Model<TaskModel>()->CheckGrowthRedPoint();
    const bool isOpen = ServerConfigManager::Instance()->GetWarshipGrowthSwitch() && !GrowthRoad::IsOver();
    shipGrowthBtn->Show(isOpen && (isReady || !CityEntry::HasComeWith(kOnlyRewards)));
    shipGrowthBtn->ShowReady(CanPoint() && isReady);
}

void CityEntries::ShowCanGetHeroTip(const Value& item) {
    if (!item.Is<BagModel::Item>()) return;
    const int id = item.As<BagModel::Item>()->id;
    const auto row = ItemNewManager::Instance()->GetDataByID(id);
    if (!row) return OvrenDebug::LogWarning(fmt::format("itemNew id not contain:{}", id));
    const int effect = BagModel::GetItemEffectId(*row);
    if (effect == ItemEffectId::HeroShard) CanGetHeroArea->ShowTip(BagModel::GetItemEffectValue(*row));
    if (effect == ItemEffectId::HeroShard || effect == ItemEffectId::HeroItem)
        OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}
