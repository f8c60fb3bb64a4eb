#pragma once
#include "engine/OrderedMap.h"
#include "msg/bag.h"
#include "net/BaseModel.h"

// The items that the player holds.
class BagModel : public BaseModel {
public:
    // The record of an item, with a count of 0 when he has none; never nothing.
    Ref<Msg::BagInfo> GetBagInfoForId(int id) const;

    void InitAddServerMsgHandler() override;

private:
    void ReceiveBagData(const Ref<Msg::BagList>& list);
    void ReceiveUpdateBagInfo(const Ref<Msg::BagInfo>& info);

    OrderedMap<int, Ref<Msg::BagInfo>> BagInfos;
};
