#include "app/App.h"
#include "city/bag/BagModel.h"
#include "city/bag/BuffModel.h"
#include "city/bag/TipsBubble.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/screen/City.h"
#include "city/screen/CityEntry.h"
#include "city/screen/OnlineRewardModel.h"
#include "content/AssetManager.h"
#include "core/AudioManager.h"
#include "core/OvrenDebug.h"
#include "core/OvrenUtils.h"
#include "engine/canvas/Image.h"
#include "engine/canvas/UIRect.h"
#include "engine/text/Text.h"
#include "events/activities/ActivityModel.h"
#include "events/pass/WarPassModel.h"
#include "events/shop/ShopModel.h"
#include "events/shop/VipModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/RechargeGift.h"
#include "gds/RechargeGiftEdit.h"
#include "gds/ServerConfig.h"
#include "hero/roster/CanGetHeroTip.h"
#include "hero/roster/HeroModel.h"
#include "msg/shop.h"
#include "net/ModelManager.h"
#include "player/DataBaseService.h"
#include "player/NoticeModel.h"
#include "player/PlayerInfoModel.h"
#include "ui/text/LocalizationMgr.h"
#include "ui/windows/UIManager.h"
#include "world/features/RaderModel.h"

namespace {

enum OnlinePlain { kWaits = 0, kReady = 1, kNoMore = 3 };  // how the supply pad in the city looks
constexpr int kCapsuleLeaves = 4;                          // seconds after a reward has been taken
constexpr int kHeroShard = 4203;                           // the effect of an item
constexpr std::string_view kAlarm = "Karnvelde_UI_00018";

// Nothing when the tables are older than the offer.
std::string PictureOf(const Msg::RechargeGiftInfo& gift) {
    if (gift.IsGmtGift) {
        const auto picture = RechargeGiftEditManager::Instance()->GetDataByID(gift.iconId);
        return picture ? picture->GetIcon() : "";
    }
    auto row = RechargeGiftManager::Instance()->GetDataByID(gift.Id);
    if (!row) row = RechargeGiftManager::Instance()->GetDataByID(gift.RechargeId);
    return row ? row->GetMoneyLevelIcon() : "";
}

// The page of the events, or of the gifts, on which something waits to be taken; 0: the first one will do.
int PageWithGift(ActivityOpenType group) {
    const auto model = Model<ActivityModel>();
    for (const auto& entry : model->GetActivityInfoList())
        if (model->GroupOf(entry->id) == group && model->IsGetRewardsForActivityId(entry->id)) return entry->id;
    return 0;
}

int TimeLeftOfGift() { return Countdown::Until(Model<ShopModel>()->GetExpireRechargeTime()).Left(); }

}  // namespace

void City::InitEntries() {
    AddEventHandler(EventName::Change_RaderData, &City::radarStateUI);
    AddEventHandler(EventName::ChangeBuff, &City::RefreshBuff);
    AddEventHandler(EventName::RefreshOnlineReward, &City::RefreshOnlineReward);
    AddEventHandler(EventName::Notice_Change, &City::NoticeIco);
    AddEventHandler(EventName::ShipGrowthRefresh, &City::RefreshShipGrowth);
    AddEventHandler(EventName::UpdateShopRedPoint, &City::UpdateShopNewTip);
    AddEventHandler(EventName::WarPass_Change, &City::RefreshWarPassNewTips);
    AddEventHandler(EventName::CanGetHeroOrUpStar, &City::ShowCanGetHeroTip);
    AddEventHandler(EventName::UpdateRedPoint, &City::InitActivityTips);
    AddEventHandler(EventName::Show_ActivityTips, &City::ShowActivityTips);
    AddEventHandler(EventName::Hide_ActivityTips, &City::HideActivityTips);
    AddEventHandler(EventName::Show_ActivityWealTips, &City::ShowActivityWealTips);
    AddEventHandler(EventName::Hide_ActivityWealTips, &City::HideActivityWealTips);
}

void City::ShowEntries() {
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
    btnWarPass->Show(Model<WarPassModel>()->GetTimeLeft() > 0);
    RefreshWarPassNewTips();
}

// ---- Buttons

void City::OpenActivityUI() {
    UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::nromal, PageWithGift(ActivityOpenType::nromal)});
}

void City::OpenActivityWealUI() {
    UIManager::OpenMenuUI(UIName::UI_Activity, {ActivityOpenType::weal, PageWithGift(ActivityOpenType::weal)});
}

void City::OpenNoticeUI() { UIManager::OpenMenuUI(UIName::UI_NoticeInGame_win); }
void City::OpenVipUI() { UIManager::OpenMenuUI(UIName::UI_VIP); }
void City::OpenWarPass() { UIManager::OpenMenuUI(UIName::UI_WarPass); }
void City::OpenBuff() { UIManager::OpenMenuUI(UIName::UI_CityBuff); }
void City::OpenOnlineReward() { UIManager::OpenMenuUI(UIName::UI_OnlineReward_fulltips); }
void City::OpenShipGrowth() { UIManager::OpenMenuUI(UIName::UI_ShipGrowthUI); }
void City::OpenChangeServer() { UIManager::OpenMenuUI(UIName::UI_ChangeServer); }

void City::OpenRadarUI() { UIManager::OpenMenuUI(UIName::UI_Radar); }

void City::OnJump() { UIManager::OpenMenuUI(UIName::UI_InputCoordinate); }

void City::OpenBuffTips(Handle<SceneObject> go) {
    const auto request = ShowItemTipsEntity::At(*go->Rect(), {});
    request->ShowType = ShowType::NoItemIcon;
    request->clickEvent = MaskClickEvent;
    TipsBubble::Show(UIName::UI_HaveBuff_fulltips, request);
}

// ---- Who comes, and what helps

// A new march warns again a player who has waved the others aside.
void City::radarStateUI(const Value& isNew) {
    const auto radar = Model<RaderModel>();
    if (isNew) radar->SetIsIgnore(false);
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
    if (AttackWarnButton->IsActive()) AudioManager::PlaySfx(kAlarm);
}

// When there are more than icons, the last one gives its place to their number.
void City::RefreshBuff() {
    const auto running = Model<BuffModel>()->GetAllOpenBuff();
    const size_t shown = running.size() > buffImgs.size() ? buffImgs.size() - 1 : running.size();
    buffBg->SetActive(!running.empty());
    for (size_t i = 0; i < buffImgs.size(); ++i) {
        buffImgs[i]->Owner().SetActive(i < shown);
        if (i < shown) running[i]->SetSprite(buffImgs[i]);
    }
    buffMoreCount->Owner().SetActive(running.size() > shown);
    buffMoreCount->SetText(fmt::format("+{}", running.size() - shown));
}

// ---- What counts down

void City::ShopGigtIco() {
    const auto gift = Model<ShopModel>()->GetCityShowGiftInfo();
    if (!gift || TimeLeftOfGift() < 1) {
        CancelCall(&City::GiftCountDown);
        return Activity2->Show(false);
    }
    const std::string picture = PictureOf(*gift);
    if (picture.empty() && !gift->IsGmtGift) return;
    if (!picture.empty())
        Activity2->SetPicture(
            AssetManager::Instance()->LoadSprite(picture, AssetManager::UISprite_Path_RechargeGiftPath));
    Activity2->Show(true);
    if (!IsCallPending(&City::GiftCountDown)) CallEvery(1, &City::GiftCountDown, 1);
    GiftCountDown();
}

void City::GiftCountDown() {
    const int left = TimeLeftOfGift();
    left < 1 ? ShopGigtIco() : Activity2->ShowText(Word("UI.BtnGiftsName", {OvrenUtils::GetHoursString(left)}));
}

void City::CheckSecDayHero() {
    if (!IsCallPending(&City::ShowSecTime)) CallEvery(1, &City::ShowSecTime, 1);
    ShowSecTime();
}

// It goes on until the gift is taken, of which the push may tell late.
void City::ShowSecTime() {
    const auto gift = Model<HeroModel>()->SecDayReardInfo();
    const bool isOffered = gift && !gift->got;
    SecHeroNew->Show(isOffered);
    if (!isOffered) return CancelCall(&City::ShowSecTime);
    const int left = gift->lefttime;
    SecHeroNew->ShowReady(left <= 0);
    SecHeroNew->ShowText(left > 0 ? OvrenUtils::GetShortTimeString(left) : Word("Btn.Get"));
}

void City::RefreshOnlineReward() {
    CancelCall(&City::RefreshOnlineRewardTime);
    const bool isInCity = App::GetGameMode() != GameMode::World, isOpen = Model<OnlineRewardModel>()->CheckOpen();
    onlineGo->Show(isInCity && isOpen);
    if (!isInCity) return;
    if (!isOpen) return OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kNoMore);
    CallEvery(1, &City::RefreshOnlineRewardTime, 1);
    RefreshOnlineRewardTime();
}

void City::RefreshOnlineRewardTime() {
    const auto model = Model<OnlineRewardModel>();
    const auto left = static_cast<int>(model->GetTimeLeft());
    onlineGo->ShowText(left > 0 ? OvrenUtils::GetHoursString(left) : Word("Btn.Get"));
    onlineGo->ShowReady(left <= 0);
    if (left <= 0) {
        CancelCall(&City::RefreshOnlineRewardTime);
        OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kReady);
    } else if (model->GetDuringTime() - left >= kCapsuleLeaves) {
        OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kWaits);
    }
}

// ---- Red points

void City::NoticeIco() {
    const bool isNew = Model<NoticeModel>()->CheckRedPoint();
    Activity4->Show(isNew);
    Activity4->ShowReady(isNew);
    OvrenEventManager::SendMessage(EventName::RefreshBuildTips,
                                   Model<BuildingInfoModel>()->GetBlockIdByType(BuildType::EventSquare));
}

void City::InitActivityTips() {
    activity->ShowReady(Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::nromal));
    activityWeal->ShowReady(Model<ActivityModel>()->IsShowActivityTips(ActivityOpenType::weal));
}

void City::InitNewTipData() {
    InitActivityTips();
    InitCanBuildJobNum();
    InitVipTips();
    InitExpeditionTips();
    RefreshShipGrowth();
}

void City::ShowActivityTips() { activity->ShowReady(true); }
void City::HideActivityTips() { activity->ShowReady(false); }
void City::ShowActivityWealTips() { activityWeal->ShowReady(true); }
void City::HideActivityWealTips() { activityWeal->ShowReady(false); }
void City::InitVipTips() { vipNewTips->SetActive(Model<VipModel>()->IsGiftWaiting()); }
void City::RefreshWarPassNewTips() { btnWarPass->ShowReady(Model<WarPassModel>()->CheckRedPoint()); }
void City::UpdateShopNewTip() { shopNewTips->SetActive(Model<ShopModel>()->IsShowRedPoint()); }

// Stamina that is full does not grow any further.
void City::InitExpeditionTips() {
    const auto stamina = Model<PlayerInfoModel>()->GetStrengthData();
    const bool isRested = stamina && stamina->curStrength > 0 && stamina->curStrength >= stamina->maxStrength;
    expeditionTips->SetActive(isRested || Model<HeroModel>()->IsShowCanHeroArchaeology() > 0);
}

void City::RefreshShipGrowth() {
    shipGrowthBtn->Show(ServerConfigManager::Instance()->GetWarshipGrowthSwitch());
    shipGrowthBtn->ShowReady(Model<TaskModel>()->CheckGrowthRedPoint());
}

void City::ShowCanGetHeroTip(const Value& item) {
    if (!item.Is<BagModel::Item>()) return;
    const int id = item.As<BagModel::Item>()->id;
    const auto row = ItemNewManager::Instance()->GetDataByID(id);
    if (!row) return OvrenDebug::LogWarning(fmt::format("itemNew id not contain:{}", id));
    const int effect = BagModel::GetItemEffectId(*row);
    if (effect == kHeroShard) CanGetHeroArea->ShowTip(BagModel::GetItemEffectValue(*row));
    if (effect == kHeroShard || effect == BagModel::HeroItem)
        OvrenEventManager::SendMessage(EventName::Refresh_ItemAwardSum);
}
