// Presents that everybody in the alliance gets.
#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/LeagueGift.h"
#include "gds/LeagueGiftLevel.h"
#include "net/AskServer.h"
#include "protocol/RouteName.h"
#include "ui/windows/UIManager.h"

void AllianceModel::AskGiftList() {
    AskServerFor<Msg::AllianceGiftListResult>(
        RouteName::AllianceGiftList, Msg::AllianceGiftList{},
        {this, [this](const Ref<Msg::AllianceGiftListResult>& list) { InitGifts(*list); }});
}

void AllianceModel::InitGifts(const Msg::AllianceGiftListResult& list) {
    GiftCanGetInfos.clear();
    GiftOutTimeInfos.clear();
    giftExp_ = list.exp;
    for (const Gift& gift : list.gifts)
        (gift->endTime < OvrenUtils::GetCurrentSeverTime() ? GiftOutTimeInfos : GiftCanGetInfos).push_back(gift);
    for (Gifts* gifts : {&GiftCanGetInfos, &GiftOutTimeInfos})
        std::stable_sort(gifts->begin(), gifts->end(), [](const Gift& a, const Gift& b) {
            return std::pair(-a->endTime, a->cid) < std::pair(-b->endTime, b->cid);
        });
    if (GiftCanGetInfos.empty())
        RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
    else
        AddAllianceRedPoint(AllianceRedPointType::Gifts);
    OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
}

// ---- Opening them ----

// An answer with what has been in them, or why they stay closed.
void AllianceModel::ShowDrops(const Msg::UpdateItemData& received) {
    RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
    if (received.errorCode > 0) return OvrenUtils::ErrorCodeShow(received.errorCode);
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : received.items)
        items.push_back(MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = item->id, .count = item->count}));
    UIManager::OpenRewardsTips(items);
}

void AllianceModel::GetAllianceGift(const std::string& id) {
    const auto take = [this, id](const Ref<Msg::UpdateItemData>& received) {
        ShowDrops(*received);
        if (received->errorCode > 0) return;
        std::erase_if(GiftCanGetInfos, [&](const Gift& gift) { return gift->giftId == id; });
        OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
    };
    AskServerFor<Msg::UpdateItemData>(RouteName::GetAllianceGift, Msg::GetAllianceGift{.giftId = id}, {this, take});
}

void AllianceModel::GetAllGift() {
    const auto take = [this](const Ref<Msg::UpdateItemData>& received) {
        ShowDrops(*received);
        AskGiftList();
    };
    AskServerFor<Msg::UpdateItemData>(RouteName::GetAllianceGiftAll, Msg::GetAllianceGiftAll{}, {this, take});
}

void AllianceModel::ClearOutIime() {
    const Action look{this, &AllianceModel::AskGiftList};
    AskServer(RouteName::ClearAllianceGift, Msg::ClearAllianceGift{}, look, look);
}

void AllianceModel::GetLevelGift() {
    const auto level = LeagueGiftLevelManager::Instance()->GetDataByID(allianceInfo->giftLv);
    AskServer(RouteName::GetAllianceGiftLvlReward, Msg::GetAllianceGiftLvlReward{},
              {this, [level] {
                   if (level) UIManager::OpenRewardsTips(GetGiftContents(level->GetGiftId()));
                   OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
               }});
}

// All that can be in it, equal items together.
std::vector<Ref<ItemInfoEntity>> AllianceModel::GetGiftContents(int gift) {
    std::vector<Ref<ItemInfoEntity>> contents;
    const auto row = LeagueGiftManager::Instance()->GetDataByID(gift);
    if (!row) return contents;
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != row->GetDropGroupID()) continue;
        const auto &items = drop->GetDropIds(), &counts = drop->GetDropNums();
        for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) {
            auto entry = std::find_if(contents.begin(), contents.end(),
                                      [&](const auto& known) { return known->id == items[i]; });
            if (entry == contents.end())
                entry = contents.insert(entry, MakeRef<ItemInfoEntity>(ItemInfoEntity{.id = items[i]}));
            (*entry)->count += counts[i];
        }
    }
    return contents;
}
