#pragma once
#include <set>

#include "msg/activity.h"

// The offers of an exchange activity, and whether the player wants a reminder when one of them is affordable.
class ClientExchangeData {
public:
    void InitItemList();
    void InitIsCheck();
    bool GetIsCheck() const;  // returns whether the player has switched the reminder off
    void SetIsCheck(bool isCheck) const;

    bool CheckAllData() const;  // returns whether at least one offer can be traded now
    // Update IsCouldExchange, and return whether it has changed. Check does so only if an offer costs this item. If the
    // player has switched the reminder off, the offers aren't checked.
    bool CheckAll();
    bool Check(int itemId);

    void PlusExchangeData(int exchangeId);  // lowers the number of remaining trades by one
    Ref<Msg::ActExchangeItem> GetExchangeItems(int exchangeId) const;

    Ref<Msg::ActExchangeData> serverData;
    bool IsCheck = true;  // whether the player wants the reminder
    bool IsCouldExchange = false;

private:
    std::set<int> itemIds;  // ids of the items that the offers cost
    std::string IsCheckKey;
};
