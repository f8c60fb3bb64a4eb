// The part of AllianceModel about presents that all members of the alliance get.
#include "alliance/members/AllianceModel.h"
#include "city/bag/ItemInfoEntity.h"
#include "core/OvrenEventManager.h"
#include "core/OvrenUtils.h"
#include "gds/Drop.h"
#include "gds/LeagueGift.h"
#include "net/ServerRequests.h"
#include "ui/windows/UIManager.h"

void AllianceModel::AskGiftList() {
    FetchFromServer<Msg::AllianceGiftListResult>(Msg::AllianceGiftList{}, {this, &AllianceModel::InitGifts});
}

// Rebuilds both lists from the server's answer, so local changes made since the last answer are
// replaced.
void AllianceModel::InitGifts(const Ref<Msg::AllianceGiftListResult>& list) {
    GiftCanGetInfos.clear();
    GiftOutTimeInfos.clear();
    for (const Gift& gift : list->gifts) {
        // Splits by server time; a present that ends in this very second still goes to the open
        // ones.
        Gifts& gifts = gift->endTime < OvrenUtils::GetCurrentSeverTime() ? GiftOutTimeInfos : GiftCanGetInfos;
        // Skips a present whose id is already in the same list, so that it gets one cell.
        if (std::ranges::none_of(gifts, [&](const Gift& known) { return known->giftId == gift->giftId; }))
            gifts.push_back(gift);
    }
    HasOpenGifts() ? AddAllianceRedPoint(AllianceRedPointType::Gifts)
                   : RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
    // Stored before the event, whose handlers read the new list.
    GiftListResult = list;
    OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
}

// Returns the presents by end time, the latest first. So expired presents come last.
AllianceModel::Gifts AllianceModel::GetGifts() const {
    Gifts gifts = GiftCanGetInfos;
    gifts.insert(gifts.end(), GiftOutTimeInfos.begin(), GiftOutTimeInfos.end());
    // The negated time puts the latest end first: ends 100 and 200 become -100 and -200, so 200
    // leads. Equal ends are ordered by cid.
    std::ranges::stable_sort(gifts, {}, [](const Gift& gift) { return std::pair(-gift->endTime, gift->cid); });
    return gifts;
}

// ---- Opening presents ----

// Shows the items from opened presents. If the server has refused to open them, shows the reason instead and returns
// false.
bool AllianceModel::ShowDrops(const Msg::UpdateItemData& received) {
    // Only positive codes count as a refusal.
    if (received.errorCode > 0) {
        OvrenUtils::ErrorCodeShow(received.errorCode);
        return false;
    }
    std::vector<Ref<ItemInfoEntity>> items;
    for (const auto& item : received.items) items.push_back(ItemInfoEntity::Of(item->id, item->count));
    UIManager::OpenRewardsTips(items);
    return true;
}

// Opens one present. After success it is erased by id before `done` and the event, so that a
// redraw no longer finds it. After a refusal the list stays as it is, and neither `done` nor the
// event follows.
void AllianceModel::GetAllianceGift(const std::string& id, Action done) {
    const auto take = [this, id, done](const Ref<Msg::UpdateItemData>& received) {
        if (ShowDrops(*received)) {
            std::erase_if(GiftCanGetInfos, [&](const Gift& gift) { return gift->giftId == id; });
            done();
            OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
        }
        RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
    };
    SendUnlessPending<Ref<Msg::UpdateItemData>>(Msg::GetAllianceGift{.giftId = id}, {this, take});
}

void AllianceModel::GetAllGift(Action done) {
    const auto take = [this, done](const Ref<Msg::UpdateItemData>& received) {
        if (ShowDrops(*received)) {
            GiftCanGetInfos.clear();
            done();
            OvrenEventManager::SendMessage(EventName::AllianceGift_Update);
        }
        RemoveAllianceRedPoint(AllianceRedPointType::Gifts);
        // Asks again after success and refusal alike; InitGifts then sets the red point by what
        // the server still lists.
        AskGiftList();
    };
    SendUnlessPending<Ref<Msg::UpdateItemData>>(Msg::GetAllianceGiftAll{}, {this, take});
}

// Expired presents are not erased here. The list is fetched again whether the server agrees or
// refuses, and InitGifts replaces the old one.
void AllianceModel::ClearOutIime(Action done) {
    const auto cleared = [this, done] {
        done();
        AskGiftList();
    };
    SendOrder(Msg::ClearAllianceGift{}, {this, cleared}, {this, &AllianceModel::AskGiftList});
}

// Returns all possible contents of a present, with equal items merged.
std::vector<Ref<ItemInfoEntity>> AllianceModel::GetGiftContents(int gift) {
    std::vector<Ref<ItemInfoEntity>> contents;
    const auto row = LeagueGiftManager::Instance()->GetDataByID(gift);
    if (!row) return contents;
    // Several rows can belong to one drop group, so the search goes through the whole table
    // instead of stopping at the first match.
    for (const auto& [id, drop] : DropManager::Instance()->GetAllDataDict()) {
        if (drop->GetDropGroup() != row->GetDropGroupID()) continue;
        const auto &items = drop->GetDropIds(), &counts = drop->GetDropNums();
        // Ids and counts are paired by position. If the lists differ in length, the surplus is
        // ignored: 3 ids with 2 counts give 2 pairs.
        for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) {
            auto entry = std::find_if(contents.begin(), contents.end(),
                                      [&](const auto& known) { return known->id == items[i]; });
            // insert may move the vector's storage, so `entry` takes the iterator it returns. The
            // count is then added to a new or a known entry alike: id 5 with 2 and later with 3
            // stays one entry.
            if (entry == contents.end()) entry = contents.insert(entry, MakeRef(ItemInfoEntity{.id = items[i]}));
            (*entry)->count += counts[i];
        }
    }
    return contents;
}
