#include "app/ServerRecords.h"
#include "city/buildings/BuildingInfoModel.h"
#include "city/buildings/GrowthRoad.h"
#include "city/screen/City.h"
#include "city/screen/CityEntry.h"
#include "city/screen/OnlineRewardModel.h"
#include "content/AssetManager.h"
#include "core/OvrenUtils.h"
#include "events/shop/ShopModel.h"
#include "events/tasks/TaskModel.h"
#include "gds/ItemNew.h"
#include "gds/RechargeGift.h"
#include "gds/RechargeGiftEdit.h"
#include "gds/ServerConfig.h"
#include "hero/recruit/SecondDayModel.h"
#include "hero/roster/CanGetHeroTip.h"
#include "msg/bag.h"
#include "msg/shop.h"
#include "msg/task.h"
#include "net/ModelManager.h"
#include "player/NoticeModel.h"
#include "ui/text/LocalizationMgr.h"

namespace {

enum OnlinePlain { kWaits = 0, kReady = 1, kNoMore = 3 };  // how the supply pad in the city looks
constexpr int kHeroShard = 4203;                           // the effect of an item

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

}  // namespace

void City::InitEntries() {
    AddEventHandler(EventName::RefreshOnlineReward, &City::RefreshOnlineReward);
    AddEventHandler(EventName::Notice_Change, &City::NoticeIco);
    AddEventHandler(EventName::ShipGrowthRefresh, &City::RefreshShipGrowth);
    AddEventHandler(EventName::CanGetHeroOrUpStar, &City::ShowCanGetHeroTip);
    const auto show = [this](EventName event, const Handle<CityEntry>& entry, bool isReady) {
        AddEventHandler(event, {this, [entry, isReady](const Value&) { entry->ShowReady(isReady); }});
    };
    show(EventName::Show_ActivityTips, activity, true);
    show(EventName::Hide_ActivityTips, activity, false);
    show(EventName::Show_ActivityWealTips, activityWeal, true);
    show(EventName::Hide_ActivityWealTips, activityWeal, false);
}

void City::ShowEntries() {
    RefreshOnlineReward();
    NoticeIco();
    RefreshShipGrowth();
    activity->Show(true);
    activityWeal->Show(true);
    const auto pass = Model<WarPassModel>();
    const auto season = pass ? pass->Get<Msg::PlayerWarPassInfo>() : nullptr;
    btnWarPass->Show(season && season->LeftSec > 0);
}

// ---- Once a second

void City::ShopGigtIco() {
    const auto shop = Model<ShopModel>();
    const auto gift = shop ? shop->GetCityShowGiftInfo() : nullptr;
    Activity2->Show(bool(gift));
    if (!gift) return;
    if (const std::string picture = PictureOf(*gift); !picture.empty())
        Activity2->SetPicture(
            AssetManager::Instance()->LoadSprite(picture, AssetManager::UISprite_Path_RechargeGiftPath));
    const int64_t left = shop->GetExpireRechargeTime() - OvrenUtils::GetCurrentSeverTime();
    Activity2->ShowText(OvrenUtils::GetShortTimeString(static_cast<int>(left)));
}

void City::CheckSecDayHero() {
    const auto model = Model<SecondDayModel>();
    SecHeroNew->Show(model && model->IsOffered());
    if (!model) return;
    const int64_t left = model->GetTimeLeft();
    SecHeroNew->ShowReady(left <= 0);
    SecHeroNew->ShowText(left > 0 ? OvrenUtils::GetShortTimeString(static_cast<int>(left))
                                  : LocalizationMgr::GetTextForKey("Btn.Get"));
}

// ---- When they change

void City::NoticeIco() {
    const auto notices = Model<NoticeModel>();
    const bool isNew = notices && notices->CheckRedPoint();
    Activity4->Show(isNew);
    Activity4->ShowReady(isNew);
}

void City::RefreshShipGrowth() {
    shipGrowthBtn->Show(ServerConfigManager::Instance()->GetWarshipGrowthSwitch());
    if (!Model<TaskModel>()) return;
    const auto& steps = WarshipGrowthRewardManager::Instance()->GetAllDataDict();
    shipGrowthBtn->ShowReady(std::ranges::any_of(
        steps, [](const auto& step) { return GrowthRoad::StateOf(*step.second) == GrowthRoad::State::Waiting; }));
}

void City::RefreshOnlineReward() {
    const auto model = Model<OnlineRewardModel>();
    const bool isOpen = model && model->CheckOpen();
    onlineGo->Show(isOpen);
    CancelCall(&City::RefreshOnlineRewardTime);
    if (!isOpen) return OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, kNoMore);
    RefreshOnlineRewardTime();
    if (model->GetTimeLeft() > 0) CallEvery(1, &City::RefreshOnlineRewardTime, 1);
}

void City::RefreshOnlineRewardTime() {
    const auto model = Model<OnlineRewardModel>();
    if (!model) return CancelCall(&City::RefreshOnlineRewardTime);  // the player is leaving
    const int64_t left = model->GetTimeLeft();
    onlineGo->ShowText(left > 0 ? OvrenUtils::GetShortTimeString(static_cast<int>(left))
                                : LocalizationMgr::GetTextForKey("Btn.Get"));
    onlineGo->ShowReady(left <= 0);
    OvrenEventManager::SendMessage(EventName::ChangeOnlinePlain, left > 0 ? kWaits : kReady);
    if (left <= 0) CancelCall(&City::RefreshOnlineRewardTime);
}

void City::ShowCanGetHeroTip(const Value& item) {
    if (!item.Is<Ref<Msg::BagInfo>>()) return;
    const auto row = ItemNewManager::Instance()->GetDataByID(item.As<Ref<Msg::BagInfo>>()->id);
    if (row && !row->GetEffect().empty() && row->GetEffect()[0].size() > 1 && row->GetEffect()[0][0] == kHeroShard)
        CanGetHeroArea->ShowTip(row->GetEffect()[0][1]);
}
