#pragma once

// The offers of an exchange activity, and whether the player wants a reminder when one of them is affordable.
class ClientExchangeData {
public:
    void InitItemList();
    void InitIsCheck();
    bool GetIsCheck() const;  // returns whether the player has switched the reminder off
    void SetIsCheck(bool isCheck) const;

    bool CheckAllData() const;  // returns whether the player can trade at least one offer now
    // Returns whether an offer that is open to the player gives one of these items, whatever it costs.
    bool IsOffering(const std::vector<int32_t>& itemIds) const;
    // `CheckAll()` and `Check()` update IsCouldExchange, which says whether the player can trade any offer, and return
    // whether it has changed. `Check()` does so only if an offer costs the item with this id. If the player has
    // switched the reminder off, both do nothing and return false.
    bool CheckAll();
    bool Check(int itemId);

    void PlusExchangeData(int exchangeId);  // takes one off the offer's remaining trades
    Ref<Msg::ActExchangeItem> GetExchangeItems(int exchangeId) const;

    Ref<Msg::ActExchangeData> serverData;
    bool IsCheck = true;  // whether the player wants to be reminded when an offer is affordable
    bool IsCouldExchange = false;

private:
    std::set<int> itemIds;  // ids of the items that the offers cost
    std::string IsCheckKey;
};
