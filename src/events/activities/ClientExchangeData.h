#pragma once
#include <set>

#include "msg/activity.h"

// The offers of one exchange activity, and whether the player wants to hear that he can afford one.
class ClientExchangeData {
public:
    void InitItemList();
    void InitIsCheck();
    bool GetIsCheck() const;  // the device remembers that the mark is off
    void SetIsCheck(bool isCheck) const;

    bool CheckAllData() const;  // some offer can be traded now
    // These look again, and tell whether IsCouldExchange has changed.
    bool CheckAll();
    bool Check(int itemId);

    void PlusExchangeData(int exchangeId);  // one trade less is left
    Ref<Msg::ActExchangeItem> GetExchangeItems(int exchangeId) const;

    Ref<Msg::ActExchangeData> serverData;
    bool IsCheck = true;  // the reminder mark
    bool IsCouldExchange = false;

private:
    std::set<int> itemIds;  // what any offer costs
    std::string IsCheckKey;
};
